namespace Nimbrel.DBManagerSystem;

public sealed class ResultTable(IReadOnlyList<string> columns)
{
    public IReadOnlyList<string> Columns { get; } = columns;
    public List<ResultRow> Rows { get; } = [];

    /// <summary>Columns that were declared as the table's key. Empty if there are none.</summary>
    public IReadOnlyList<string> PrimaryKey { get; internal set; } = [];
}

/// <summary>One row, with its cells by column name. A cell without a value holds <see cref="DBNull"/>.</summary>
public sealed class ResultRow(IReadOnlyList<string> columns, object[] cells)
{
    public object this[string column] =>
        Find(column) ?? throw new ArgumentException($"The result has no column \"{column}\", only {string.Join(", ", columns)}.");

    /// <summary>Returns the cell in a column. Null if there is no such column.</summary>
    public object? Find(string column)
    {
        for (var i = 0; i < cells.Length; i++)
            if (columns[i] == column) return cells[i];
        return null;
    }
}
