using System.Text.Json;
using Nimbrel.DBManagerSystem;
using Nimbrel.Engine;

namespace Vantoria.AssetBuilder;

/// <summary>Builds the empty database that is copied for each player's legacy save.</summary>
public sealed class OlderStoreStep() : Step("Nimbrel/SaveGame")
{
    private static readonly string[] Statements =
    [
        """
        CREATE TABLE UserResource (
            id INTEGER PRIMARY KEY AUTOINCREMENT, category TEXT COLLATE NOCASE, resource_id TEXT COLLATE NOCASE,
            amount REAL, data_json TEXT, flags TEXT, wait_delete INTEGER, sync_status INTEGER)
        """,
        // The game reads the highest id of "UserResource" from this row, so the row must exist from the start.
        "INSERT INTO sqlite_sequence VALUES ('UserResource', 0)",
        "CREATE TABLE UserData (id TEXT COLLATE NOCASE PRIMARY KEY, data_json TEXT, wait_delete INTEGER, sync_status INTEGER)",
        """
        CREATE TABLE UserEventDate (
            date TEXT, event_name TEXT, event_parameter TEXT, amount REAL, sync_status INTEGER,
            PRIMARY KEY (date, event_name, event_parameter))
        """,
        """
        CREATE TABLE UserEventTotal (
            event_name TEXT, event_parameter TEXT, amount REAL, sync_status INTEGER,
            PRIMARY KEY (event_name, event_parameter))
        """,
    ];

    protected override IEnumerable<string> Inputs(string source) => [SettingFile(source)];

    protected override void Build(string source, string into)
    {
        using var database = new SqliteConnection(Path.Combine(into, "SaveGameDB.db"), ReadPassword(SettingFile(source)));
        foreach (var statement in Statements) database.Run(statement);
    }

    private static string SettingFile(string source) => Path.Combine(source, "Settings", "Save.json");

    private static string ReadPassword(string file)
    {
        try
        {
            return JsonElement.Parse(File.ReadAllText(file), JsonText.DataFile).Require("setupPassword").GetString()!;
        }
        catch (JsonException error)
        {
            throw new AssetException(file, error.Explain());
        }
    }
}
