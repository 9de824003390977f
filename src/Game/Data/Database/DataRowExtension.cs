using Nimbrel.DBManagerSystem;

namespace Nimbrel.DataTableSystem.SqliteTableSystem;

/// <summary>Typed access to the cells of a row. Throws if a cell has another type.</summary>
public static class DataRowExtension
{
    public static string GetString(this ResultRow row, string column) => (string)row[column];

    public static string? GetStringNullable(this ResultRow row, string column) => row[column] as string;

    public static float GetFloat(this ResultRow row, string column) => (float)row[column];

    public static long GetLong(this ResultRow row, string column) => (long)row[column];

    /// <summary>Returns the column's value as an int, truncated to the low 32 bits.</summary>
    public static int GetInt(this ResultRow row, string column) => unchecked((int)(long)row[column]);
}
