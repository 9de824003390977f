namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>
/// Extension methods for the dictionaries that index a table. If rows have several ids, the dictionaries are nested: the outermost one has the first
/// id as its key, the innermost one contains the rows. Each dictionary keeps the order of the table.
/// </summary>
internal static class TableIndex
{
    /// <summary>
    /// Returns the value for the id, or null if there is none. Logs a missing id if <paramref name="errorPrefix"/> is set. A null dictionary is not
    /// logged: it is the result of an earlier lookup that failed and has already logged the error.
    /// </summary>
    public static TValue? Find<TId, TValue>(this OrderedDictionary<TId, TValue>? dictionary, TId id, string? errorPrefix = null)
        where TId : notnull where TValue : class
    {
        if (dictionary is null) return null;
        if (dictionary.TryGetValue(id, out var value)) return value;
        if (errorPrefix is not null) Log.Error(errorPrefix + id);
        return null;
    }

    public static TInner FindOrAdd<TId, TInner>(this OrderedDictionary<TId, TInner> dictionary, TId id)
        where TId : notnull where TInner : class, new()
    {
        if (!dictionary.TryGetValue(id, out var inner)) dictionary.Add(id, inner = new TInner());
        return inner;
    }

    /// <summary>
    /// Adds a row to a dictionary of rows by id. In a table with several ids, this is the dictionary for the last id. Throws if it already contains
    /// the id.
    /// </summary>
    /// <param name="rows">All rows of the table, to find the row numbers for the error message.</param>
    public static void AddRow<TId, TRow>(this OrderedDictionary<TId, TRow> dictionary, TId id, TRow row, List<TRow> rows, string table)
        where TId : notnull
    {
        if (!dictionary.TryAdd(id, row))
            throw new InvalidDataException(
                $"\"{table}\": rows {rows.IndexOf(dictionary[id]) + 1} and {rows.IndexOf(row) + 1} have the same id, which ends in \"{id}\".");
    }

    /// <summary>Returns a new list of the dictionary's rows. Empty if the dictionary is null.</summary>
    public static List<TRow> ToRows<TId, TRow>(this OrderedDictionary<TId, TRow>? dictionary) where TId : notnull =>
        dictionary is null ? [] : [.. dictionary.Values];
}
