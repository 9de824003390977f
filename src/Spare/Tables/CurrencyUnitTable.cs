using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>The money of those who speak a language.</summary>
public sealed class CurrencyUnitRow
{
    public string LanguageId { get; init; } = "";
    public string CurrencyUnit { get; init; } = "";
}

/// <summary>The sign of each language's money.</summary>
public sealed class CurrencyUnitTable : SoTable<CurrencyUnitTable, CurrencyUnitRow>
{
    protected internal override string InstancePath => "Database/Currency Unit Table";

    public static CurrencyUnitRow? GetRowByLanguageId(string languageId) => Rows.Find(row => row.LanguageId == languageId);

    /// <summary>Empty for an unknown language.</summary>
    public static string GetCurrencyUnit(string languageId)
    {
        if (GetRowByLanguageId(languageId) is { } row) return row.CurrencyUnit;
        Log.Error("Language id does not exist in the database: " + languageId);
        return "";
    }
}
