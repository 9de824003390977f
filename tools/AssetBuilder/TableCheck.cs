using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using GameDataTable;
using Nimbrel.Engine;
using Vantoria.Items;

namespace Vantoria.AssetBuilder;

/// <summary>Finds probable mistakes in tables: rows and values that differ from most others.</summary>
internal static partial class TableCheck
{
    /// <summary>Words allowed in the cells of a column, by the column's name.</summary>
    private static readonly Dictionary<string, string[]> AllowedWords = new()
    {
        ["type"] = WordsOf<GameItemType>(),
        ["enemyType"] = WordsOf<EnemyType>(),
        ["productType"] = WordsOf<ProductType>(),
        ["userTarget"] = WordsOf<UserTarget>(),
        // The words that PriceTypeExtension parses.
        ["priceType"] = ["game_item", "ads", "iap"],
    };

    /// <summary>Returns an error for each row whose columns or types differ from those of most rows.</summary>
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

    /// <summary>Returns an error for each id that no table defines, and for each word that its column does not allow.</summary>
    public static IEnumerable<AssetException> FindUnknownWords(IEnumerable<string> files)
    {
        var columns = files.SelectMany(ReadCells).GroupBy(cell => (cell.File, cell.Column)).ToList();
        // A table defines ids if most values in its first column are different.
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
                // The ids are probably defined in code if at least half of them are unknown.
                if (unknown.Count * 2 >= column.Count()) continue;
                foreach (var cell in unknown)
                    yield return Fault(cell, $"no table defines this id; the closest one is \"{FindClosest(cell.Value, ids)}\"");
            }
        }

        static AssetException Fault(Cell cell, string why) => new($"{cell.File}({cell.Line})", $"{cell.Column} \"{cell.Value}\": {why}.");
    }

    /// <summary>Returns the names of an enum's members, except "Null", which the game uses for unknown values.</summary>
    private static string[] WordsOf<T>() where T : struct, Enum => [.. Enum.GetNames<T>().Where(word => word != "Null")];

    /// <summary>Matches the names of id columns, such as "id", "shipId" and "iapIdSale".</summary>
    [GeneratedRegex("(^i|I)d([A-Z0-9]|$)")]
    private static partial Regex IdColumn();

    /// <summary>Returns the most similar allowed word. Null if no words are allowed.</summary>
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

    /// <summary>Returns each row's position in the text, and the column and type of each cell, such as "price (Number)".</summary>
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

    /// <summary>Returns all strings and numbers of a table. The column of a nested value is its path, such as "price.gameItemId".</summary>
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
