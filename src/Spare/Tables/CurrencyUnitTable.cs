using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Currency symbol for one language.</summary>
public sealed class CurrencyUnitRow
{
    public string LanguageId { get; init; } = "";
    public string CurrencyUnit { get; init; } = "";
}

/// <summary>Table of currency symbols by language.</summary>
public sealed class CurrencyUnitTable : SoTable<CurrencyUnitTable, CurrencyUnitRow>
{
    protected internal override string InstancePath => "Database/Currency Unit Table";

    public static CurrencyUnitRow? GetRowByLanguageId(string languageId) => Rows.Find(row => row.LanguageId == languageId);

    /// <summary>Returns the currency symbol for a language, or an empty string if the language is unknown.</summary>
    public static string GetCurrencyUnit(string languageId)
    {
        if (GetRowByLanguageId(languageId) is { } row) return row.CurrencyUnit;
        Log.Error("Language id does not exist in the database: " + languageId);
        return "";
    }
}
