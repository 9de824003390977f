using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using GameDataTable;
using Nimbrel.Engine;
using Vantoria.Items;

namespace Vantoria.AssetBuilder;

/// <summary>
/// Finds mistakes in tables without knowing the row classes of the game. It assumes that most rows have the right columns, and most cells the right
/// values.
/// </summary>
internal static partial class TableCheck
{
    /// <summary>
    /// Allowed words for each column name. They apply to all tables. The words for "priceType" are those that the game's PriceTypeExtension parses.
    /// </summary>
    private static readonly Dictionary<string, string[]> AllowedWords = new()
    {
        ["type"] = WordsOf<GameItemType>(),
        ["enemyType"] = WordsOf<EnemyType>(),
        ["productType"] = WordsOf<ProductType>(),
        ["userTarget"] = WordsOf<UserTarget>(),
        ["priceType"] = ["game_item", "ads", "iap"],
    };

    /// <summary>Returns an error for each row whose columns or value types differ from those of most other rows.</summary>
    public static IEnumerable<AssetException> FindOddRows(string file)
    {
        var text = Encoding.UTF8.GetBytes(File.ReadAllText(file));
        var rows = ReadRows(text);
        var usual = rows.SelectMany(row => row.Cells).CountBy(cell => cell).Where(x => x.Value > rows.Count / 2).Select(x => x.Key).ToList();
        return
            from row in rows
            let differences = row.Cells.Except(usual).Select(cell => "has " + cell)
                .Concat(usual.Except(row.Cells).Select(cell => "lacks " + cell)).ToList()
            where differences.Count > 0
            let line = text.AsSpan(0, row.Start).Count((byte)'\n') + 1
            select new AssetException($"{file}({line})", $"Unlike most rows, this one {string.Join(", ", differences)}.");
    }

    /// <summary>Returns an error for each word that is not allowed in its column, and for each id that no table defines.</summary>
    public static IEnumerable<AssetException> FindUnknownWords(IEnumerable<string> files)
    {
        var columns = files.SelectMany(ReadCells).GroupBy(cell => (cell.File, cell.Column)).ToList();
        // The first column of a table is assumed to contain ids if most of its values are different.
        var definitions = columns.DistinctBy(column => column.Key.File)
            .Where(column => column.DistinctBy(cell => cell.Value).Count() * 2 > column.Count()).ToList();
        var ids = definitions.SelectMany(column => column).Select(cell => cell.Value).ToHashSet();
        foreach (var column in columns)
        {
            var name = column.Key.Column.Split('.')[^1];
            if (AllowedWords.TryGetValue(name, out var words))
            {
                foreach (var cell in column.Where(cell => !words.Contains(cell.Value)))
                    yield return Fault(cell, $"must be one of {string.Join(", ", words)}");
            }
            else if (IdColumn().IsMatch(name) && !definitions.Contains(column))
            {
                var unknown = column.Where(cell => !ids.Contains(cell.Value)).ToList();
                // If at least half of the column's ids are unknown, they are probably defined outside the tables, for example in code.
                if (unknown.Count * 2 >= column.Count()) continue;
                foreach (var cell in unknown)
                    yield return Fault(cell, $"no table defines this id; the closest one is \"{FindClosest(cell.Value, ids)}\"");
            }
        }

        static AssetException Fault(Cell cell, string why) => new($"{cell.File}({cell.Line})", $"{cell.Column} \"{cell.Value}\": {why}.");
    }

    /// <summary>Returns the enum members that a table may contain. "Null" is excluded, since the game uses it for unknown words.</summary>
    private static string[] WordsOf<T>() where T : struct, Enum => [.. Enum.GetNames<T>().Where(word => word != "Null")];

    /// <summary>
    /// Matches the names of id columns, such as "id", "shipId" and "iapIdSale". Does not match the names of columns with text keys or sprite names,
    /// whose values often equal an id but need not.
    /// </summary>
    [GeneratedRegex("(^i|I)d([A-Z0-9]|$)")]
    private static partial Regex IdColumn();

    /// <summary>Returns the allowed word that is most similar to a misspelled one. Null if no words are allowed.</summary>
    public static string? FindClosest(string word, IEnumerable<string> allowed) => allowed.MinBy(x => CountEdits(x, word));

    /// <summary>Returns the edit distance between two words.</summary>
    private static int CountEdits(string from, string to)
    {
        var edits = Enumerable.Range(0, to.Length + 1).ToArray();
        foreach (var letter in from)
        {
            var diagonal = edits[0]++;
            for (var j = 0; j < to.Length; j++)
            {
                var replaced = letter == to[j] ? diagonal : diagonal + 1;
                diagonal = edits[j + 1];
                edits[j + 1] = Math.Min(replaced, Math.Min(edits[j], diagonal) + 1);
            }
        }
        return edits[^1];
    }

    /// <summary>Returns the position of each row in the text, and the row's columns with their value types, such as "price (Number)".</summary>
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

    /// <summary>
    /// Returns all strings and numbers of a table. Values in nested lists and objects have column names such as "price.gameItemId".
    /// </summary>
    private static List<Cell> ReadCells(string file)
    {
        var text = Encoding.UTF8.GetBytes(File.ReadAllText(file));
        var cells = new List<Cell>();
        var reader = new Utf8JsonReader(text, JsonText.DataFileTokens);
        var (column, name, line, counted) = ("", "", 1, 0);
        while (reader.Read())
        {
            if (reader.TokenType == JsonTokenType.PropertyName)
            {
                name = reader.GetString()!;
                // Members of a nested object belong to the column that contains the object.
                if (reader.CurrentDepth == 2) column = name;
            }
            else if (reader.TokenType is JsonTokenType.String or JsonTokenType.Number)
            {
                var start = (int)reader.TokenStartIndex;
                line += text.AsSpan(counted..start).Count((byte)'\n');
                counted = start;
                cells.Add(new Cell(file, line, name == column ? name : $"{column}.{name}", Encoding.UTF8.GetString(reader.ValueSpan)));
            }
        }
        return cells;
    }

    private sealed record Cell(string File, int Line, string Column, string Value);
}
