namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>One step down the levels of a table's index. Every level keeps its keys in the order of their first row.</summary>
internal static class TableIndex
{
    /// <summary>What stands under the id. Without a level to look in nothing is said, because the level above said it.</summary>
    public static TValue? Find<TId, TValue>(this OrderedDictionary<TId, TValue>? level, TId id, string? complaint = null)
        where TId : notnull where TValue : class
    {
        if (level is null) return null;
        if (level.TryGetValue(id, out var found)) return found;
        if (complaint is not null) Log.Error(complaint + id);
        return null;
    }

    public static TLevel FindOrAdd<TId, TLevel>(this OrderedDictionary<TId, TLevel> level, TId id)
        where TId : notnull where TLevel : class, new()
    {
        if (!level.TryGetValue(id, out var below)) level.Add(id, below = new TLevel());
        return below;
    }

    /// <param name="rows">All rows of the table, for the places of two with the same id.</param>
    public static void AddRow<TId, TRow>(this OrderedDictionary<TId, TRow> level, TId id, TRow row, List<TRow> rows, string table) where TId : notnull
    {
        if (!level.TryAdd(id, row))
            throw new InvalidDataException(
                $"\"{table}\": rows {rows.IndexOf(level[id]) + 1} and {rows.IndexOf(row) + 1} have the same id, which ends in \"{id}\".");
    }

    /// <summary>A new list of the rows of a level, empty without one.</summary>
    public static List<TRow> ToRows<TId, TRow>(this OrderedDictionary<TId, TRow>? level) where TId : notnull =>
        level is null ? [] : [.. level.Values];
}
