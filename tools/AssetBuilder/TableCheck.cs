using System.Text;
using System.Text.Json;
using Nimbrel.Engine;

namespace Vantoria.AssetBuilder;

/// <summary>Finds misspelt columns and wrong kinds of values in a table: all its rows have the same columns.</summary>
internal static class TableCheck
{
    /// <summary>Returns a fault for each row that differs from most others.</summary>
    public static IEnumerable<AssetException> FindOddRows(string file)
    {
        var text = Encoding.UTF8.GetBytes(File.ReadAllText(file));
        var rows = ReadRows(text);
        var usual = rows.SelectMany(row => row.Cells).CountBy(cell => cell).Where(x => x.Value > rows.Count / 2).Select(x => x.Key).ToList();
        return
            from row in rows
            let differences = row.Cells.Except(usual).Select(cell => "has " + cell).Concat(usual.Except(row.Cells).Select(cell => "lacks " + cell)).ToList()
            where differences.Count > 0
            let line = text.AsSpan(0, row.Start).Count((byte)'\n') + 1
            select new AssetException($"{file}({line})", $"Unlike most rows, this one {string.Join(", ", differences)}.");
    }

    /// <summary>Each row with its place in the text and its cells, such as "price (Number)".</summary>
    private static List<(int Start, List<string> Cells)> ReadRows(byte[] text)
    {
        var rows = new List<(int Start, List<string> Cells)>();
        var reader = new Utf8JsonReader(text, JsonText.DataFileTokens);
        while (reader.Read())
        {
            if (reader.TokenType == JsonTokenType.StartObject) rows.Add(((int)reader.TokenStartIndex, []));
            if (reader.TokenType != JsonTokenType.PropertyName) continue;
            var column = reader.GetString();
            reader.Read();
            var kind = reader.TokenType == JsonTokenType.False ? JsonTokenType.True : reader.TokenType;
            rows[^1].Cells.Add($"{column} ({kind})");
            reader.Skip();
        }
        return rows;
    }
}
