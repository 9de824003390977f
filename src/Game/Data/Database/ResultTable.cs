using SQLitePCL;

namespace Nimbrel.DBManagerSystem;

/// <summary>The answer to a query.</summary>
public sealed class ResultTable(IReadOnlyList<string> columns)
{
    public IReadOnlyList<string> Columns { get; } = columns;
    public List<ResultRow> Rows { get; } = [];
    public IReadOnlyList<string> PrimaryKey { get; internal set; } = [];
}

/// <summary>One row: whole numbers as long, others as float, texts, bytes, or <see cref="DBNull"/>.</summary>
public sealed class ResultRow(ResultTable table, object[] cells)
{
    public object this[string column]
    {
        get
        {
            for (var i = 0; i < cells.Length; i++)
                if (table.Columns[i] == column) return cells[i];
            throw new ArgumentException($"The result has no column \"{column}\", only {string.Join(", ", table.Columns)}.");
        }
    }
}

internal static class Cell
{
    public static object Read(sqlite3_stmt row, int column) => raw.sqlite3_column_type(row, column) switch
    {
        raw.SQLITE_INTEGER => raw.sqlite3_column_int64(row, column),
        raw.SQLITE_FLOAT => (float)raw.sqlite3_column_double(row, column),
        raw.SQLITE_TEXT => raw.sqlite3_column_text(row, column).utf8_to_string(),
        raw.SQLITE_BLOB => raw.sqlite3_column_blob(row, column).ToArray(),
        _ => DBNull.Value,
    };
}
