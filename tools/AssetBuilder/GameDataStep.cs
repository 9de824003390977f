using System.Text.Json;
using Nimbrel.DBManagerSystem;
using Nimbrel.Engine;

namespace Vantoria.AssetBuilder;

/// <summary>Builds GameData.db, with a table for each JSON file that contains a list.</summary>
public sealed class GameDataStep() : Step("Nimbrel/Database")
{
    private const string Setting = "GameDataDBSetting.json";

    protected override void Build(string source, string into)
    {
        var folder = Path.Combine(source, Name);
        // Like every other step, this one builds nothing if there are no source files.
        if (!Directory.Exists(folder)) return;
        var setting = Read(Path.Combine(folder, Setting));
        File.Copy(Path.Combine(folder, Setting), Path.Combine(into, Setting));
        using var database = new SqliteConnection(
            Path.Combine(into, "GameData.db"), SqliteConnection.CreateRawKey(setting.Require("passwordToSetup").GetString()!));
        foreach (var file in Directory.GetFiles(folder).Order(StringComparer.Ordinal))
            if (Read(file) is { ValueKind: JsonValueKind.Array } rows) AddTable(database, Path.GetFileNameWithoutExtension(file), rows);
    }

    private static void AddTable(SqliteConnection database, string name, JsonElement rows)
    {
        string[] columns = [.. rows.EnumerateArray().SelectMany(row => row.EnumerateObject()).Select(cell => cell.Name).Distinct()];
        database.Run($"CREATE TABLE [{name}] ({string.Join(", ", columns.Select(column => $"[{column}]"))})");
        foreach (var row in rows.EnumerateArray())
        {
            object?[] cells = [.. columns.Select(column => row.TryGetProperty(column, out var cell) ? CellOf(cell) : null)];
            database.Run($"INSERT INTO [{name}] VALUES ({string.Join(", ", cells.Select(_ => "?"))})", cells);
        }
    }

    private static object? CellOf(JsonElement cell) => cell.ValueKind switch
    {
        JsonValueKind.Number => cell.TryGetInt64(out var whole) ? (object)whole : cell.GetDouble(),
        JsonValueKind.Null => null,
        JsonValueKind.String => cell.GetString(),
        _ => cell.GetRawText(),
    };

    private static JsonElement Read(string file)
    {
        try
        {
            return JsonElement.Parse(File.ReadAllText(file), JsonText.DataFile);
        }
        catch (JsonException error)
        {
            throw new AssetException(file, error.Explain());
        }
    }
}
