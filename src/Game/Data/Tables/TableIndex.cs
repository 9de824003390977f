namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>Extension methods for a table's index: a dictionary of rows by id, nested if rows have several ids.</summary>
internal static class TableIndex
{
    /// <summary>Returns the value for the id, or null. Logs a missing id if <paramref name="errorPrefix"/> is set.</summary>
    public static TValue? Find<TId, TValue>(this OrderedDictionary<TId, TValue>? dictionary, TId id, string? errorPrefix = null)
        where TId : notnull where TValue : class
    {
        // In a nested lookup, the dictionary is null if the previous id was not found. That has already been logged.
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

    /// <summary>Adds a row to a dictionary. Throws if another row has the same id.</summary>
    /// <param name="rows">All rows of the table, for the error message.</param>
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
