using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Nimbrel.DBManagerSystem;
using Nimbrel.Engine;
using Nimbrel.LocalizationSystem;

namespace Vantoria.AssetBuilder;

/// <summary>Copies the language settings, and builds the encrypted text database with a table for each group in "Texts/Localization.json".</summary>
public sealed partial class TextStep() : CopyStep("Nimbrel/LocalizationSystem")
{
    private readonly List<AssetException> faults = [];

    protected override IEnumerable<string> Inputs(string source) => [TextFile(source), .. base.Inputs(source)];

    protected override void Build(string source, string into)
    {
        base.Build(source, into);
        var (languages, groups, password) = ReadSetting(Path.Combine(source, Name, "Localization_Setting.json"));

        faults.Clear();
        var texts = Read(TextFile(source), groups, languages);
        if (faults.Count > 0) throw new AggregateException(faults);

        using var database = new SqliteConnection(Path.Combine(into, "LocalizationProviderSqliteDB.db"), SqliteConnection.CreateRawKey(password));
        database.Run("BEGIN");
        foreach (var group in groups)
        {
            var table = TextDatabase.GetTableName(group);
            database.Run($"CREATE TABLE [{table}] (key TEXT PRIMARY KEY, {string.Join(", ", languages.Select(x => $"[{x}] TEXT"))}) WITHOUT ROWID");
            var insert = $"INSERT INTO [{table}] VALUES (?{string.Concat(languages.Select(_ => ", ?"))})";
            foreach (var (key, row) in texts.GetValueOrDefault(group, []))
                database.Run(insert, [key, .. row]);
        }
        database.Run("COMMIT");
    }

    private static string TextFile(string source) => Path.Combine(source, "Texts", "Localization.json");

    private static (string[] Languages, string[] Groups, string Password) ReadSetting(string file)
    {
        try
        {
            var setting = JsonElement.Parse(File.ReadAllText(file), JsonText.DataFile);
            return (
                [.. setting.Require("listLanguage").EnumerateArray().Select(x => x.Require("id").GetString()!)],
                [.. setting.Require("listTextGroup").EnumerateArray().Select(x => x.Require("name").GetString()!)],
                setting.Require("passwordFileSetup").GetString()!);
        }
        catch (JsonException error)
        {
            throw new AssetException(file, error.Explain());
        }
    }

    /// <summary>Returns the texts by group and key, in the order of the languages.</summary>
    private Dictionary<string, Dictionary<string, string[]>> Read(string file, string[] groups, string[] languages)
    {
        var json = File.ReadAllBytes(file);
        var reader = new Utf8JsonReader(json, JsonText.DataFileTokens);
        var texts = new Dictionary<string, Dictionary<string, string[]>>();
        try
        {
            Open(ref reader);
            while (NextName(ref reader) is { } group)
            {
                if (!groups.Contains(group)) Fault(reader, $"there is no text group \"{group}\", only {string.Join(", ", groups)}.");
                if (!texts.TryAdd(group, [])) Fault(reader, $"the group \"{group}\" is defined twice.");
                Open(ref reader);
                while (NextName(ref reader) is { } key)
                {
                    var row = new string?[languages.Length];
                    if (key.Length == 0) Fault(reader, $"a key of \"{group}\" is empty.");
                    if (!texts[group].TryAdd(key, row!)) Fault(reader, $"\"{group}\" has the key \"{key}\" twice.");
                    Open(ref reader);
                    while (NextName(ref reader) is { } language)
                    {
                        var column = Array.IndexOf(languages, language);
                        if (column < 0) Fault(reader, $"\"{key}\" has a text in \"{language}\", which is not a language of the game.");
                        reader.Read();
                        if (reader.TokenType != JsonTokenType.String) throw new JsonException($"\"{key}\" needs a text in \"{language}\".");
                        if (column >= 0) row[column] = reader.GetString();
                    }
                    for (var i = 0; i < row.Length; i++)
                        if (string.IsNullOrWhiteSpace(row[i])) Fault(reader, $"\"{key}\" has no text in \"{languages[i]}\".");
                    foreach (var text in row.OfType<string>())
                        if (PlacesOf(text) is not { } places) Fault(reader, $"\"{key}\": a placeholder such as {{0}} is incomplete in \"{text}\".");
                        else if (places != PlacesOf(row[0] ?? text))
                            Fault(reader, $"\"{key}\": \"{text}\" has other placeholders than \"{row[0]}\".");
                }
            }
            // Throws if there is more text after the closing bracket.
            reader.Read();
        }
        catch (JsonException error)
        {
            Fault(reader, error.Explain());
        }
        return texts;

        void Fault(in Utf8JsonReader at, string why)
        {
            var line = 1 + json.AsSpan(0, (int)at.TokenStartIndex).Count((byte)'\n');
            faults.Add(new AssetException($"{file}({line})", why));
        }
    }

    /// <summary>Returns the placeholders of a string, to compare translations. Null if a bracket is missing.</summary>
    private static string? PlacesOf(string text)
    {
        try
        {
            CompositeFormat.Parse(text);
            return string.Concat(Place().Matches(text).Select(x => x.Value).Distinct().Order(StringComparer.Ordinal));
        }
        catch (FormatException)
        {
            return null;
        }
    }

    [GeneratedRegex(@"\{\d+")]
    private static partial Regex Place();

    private static void Open(ref Utf8JsonReader reader)
    {
        reader.Read();
        if (reader.TokenType != JsonTokenType.StartObject) throw new JsonException("Expected \"{\" here.");
    }

    /// <summary>Returns the name of the next member. Null at the end of the object.</summary>
    private static string? NextName(ref Utf8JsonReader reader) =>
        reader.Read() && reader.TokenType == JsonTokenType.PropertyName ? reader.GetString() : null;
}
