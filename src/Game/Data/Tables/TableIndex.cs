namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>
/// Extension methods for one level of a table's index. The index has one level of nested dictionaries for each id of a row. Each level keeps the
/// order of the table.
/// </summary>
internal static class TableIndex
{
    /// <summary>
    /// Returns the value for the id, or null if there is none. Logs a missing id if <paramref name="errorPrefix"/> is set. Does not log a null level,
    /// because the lookup that returned it has already logged an error.
    /// </summary>
    public static TValue? Find<TId, TValue>(this OrderedDictionary<TId, TValue>? level, TId id, string? errorPrefix = null)
        where TId : notnull where TValue : class
    {
        if (level is null) return null;
        if (level.TryGetValue(id, out var value)) return value;
        if (errorPrefix is not null) Log.Error(errorPrefix + id);
        return null;
    }

    public static TLevel FindOrAdd<TId, TLevel>(this OrderedDictionary<TId, TLevel> level, TId id)
        where TId : notnull where TLevel : class, new()
    {
        if (!level.TryGetValue(id, out var nextLevel)) level.Add(id, nextLevel = new TLevel());
        return nextLevel;
    }

    /// <summary>Adds a row to the level. Throws if the level already contains the id.</summary>
    /// <param name="rows">All rows of the table, to find the row numbers for the error message.</param>
    public static void AddRow<TId, TRow>(this OrderedDictionary<TId, TRow> level, TId id, TRow row, List<TRow> rows, string table) where TId : notnull
    {
        if (!level.TryAdd(id, row))
            throw new InvalidDataException(
                $"\"{table}\": rows {rows.IndexOf(level[id]) + 1} and {rows.IndexOf(row) + 1} have the same id, which ends in \"{id}\".");
    }

    /// <summary>Returns a new list of the level's rows. Empty if the level is null.</summary>
    public static List<TRow> ToRows<TId, TRow>(this OrderedDictionary<TId, TRow>? level) where TId : notnull =>
        level is null ? [] : [.. level.Values];
}
