using System.Text.Json.Serialization;
using Nimbrel.DataTableSystem.SqliteTableSystem;
using Nimbrel.DBManagerSystem;

namespace Nimbrel.LocalizationSystem;

/// <summary>Loads the texts of a language, one group at a time.</summary>
[JsonDerivedType(typeof(LocalizationTextProviderSO), "texts")]
[JsonDerivedType(typeof(LocalizationTextProviderSqlite), "database")]
public abstract class LocalizationTextProvider
{
    /// <summary>Returns a new map from key to text. A text is null if it is missing in this language.</summary>
    public abstract Dictionary<string, string?> LoadData(LocalizationLanguage language, LocalizationGroup group);
}

/// <summary>Texts that are stored directly in the localisation settings.</summary>
public sealed class LocalizationTextProviderSO : LocalizationTextProvider
{
    public List<LocalizationTextGroup> listGroup = [];

    public override Dictionary<string, string?> LoadData(LocalizationLanguage language, LocalizationGroup group)
    {
        var rows = listGroup.Find(x => x.groupId == group.id)?.listRow ?? [];
        return rows.ToDictionary(row => row.key, row => (string?)(row.listColumn.Find(cell => cell.languageId == language.id)?.text ?? ""));
    }
}

public sealed class LocalizationTextGroup
{
    public int groupId;
    public List<LocalizationTextRow> listRow = [];
}

public sealed class LocalizationTextRow
{
    public string key = "";
    public List<LocalizationTextCell> listColumn = [];
}

public sealed class LocalizationTextCell
{
    public string languageId = "";
    public string text = "";
}

/// <summary>Texts from a database with a table for each group and a column for each language.</summary>
public sealed class LocalizationTextProviderSqlite : LocalizationTextProvider
{
    public override Dictionary<string, string?> LoadData(LocalizationLanguage language, LocalizationGroup group) =>
        LoadData(language, group, LocalizationProviderSqliteDB.DBManager);

    internal static Dictionary<string, string?> LoadData(LocalizationLanguage language, LocalizationGroup group, DBManager database)
    {
        var column = language.id.ToLowerInvariant();
        var texts = new Dictionary<string, string?>();
        ResultTable table;
        try
        {
            // Use brackets, because SQLite would read an unknown name in double quotes as a string.
            table = database.GetData($"SELECT key, [{column}] FROM [{TextDatabase.GetTableName(group.name)}]");
        }
        catch (SqliteException error)
        {
            // A missing table or column is allowed. A corrupt file is an error.
            if (error.IsUnreadable) Log.Error($"Cannot read the \"{group.name}\" texts, so they are missing: {error.Message}");
            return texts;
        }
        foreach (var row in table.Rows)
        {
            if (row.GetStringNullable("key") is { Length: > 0 } key) texts.Add(key, row.GetStringNullable(column));
            else Log.Error("Có key bị empty!");
        }
        return texts;
    }
}
