namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>A table whose rows are identified by two ids.</summary>
public abstract class SoTableTwoId<TTable, TRow, TId1, TId2> : SoTableIndexed<TTable, TRow, OrderedDictionary<TId1, OrderedDictionary<TId2, TRow>>>
    where TTable : SoTableTwoId<TTable, TRow, TId1, TId2>, new()
    where TRow : class, new()
    where TId1 : notnull
    where TId2 : notnull
{
    public static TRow? GetRowById(TId1 id1, TId2 id2) => DictRow.Find(id1).Find(id2);

    public static TRow? GetRowByIdWithLog(TId1 id1, TId2 id2) => GetDictRowByIdWithLog(id1).Find(id2, "Id2 not exist: ");

    public static OrderedDictionary<TId2, TRow>? GetDictRowById(TId1 id1) => DictRow.Find(id1);

    public static OrderedDictionary<TId2, TRow>? GetDictRowByIdWithLog(TId1 id1) => DictRow.Find(id1, "Id1 not exist: ");

    /// <summary>Returns a new list of the rows with the given first id, in table order.</summary>
    public static List<TRow> GetListRowById(TId1 id1) => GetDictRowById(id1).ToRows();

    public static List<TRow> GetListRowByIdWithLog(TId1 id1) => GetDictRowByIdWithLog(id1).ToRows();

    public static bool PatchTable_ReplaceRow(TId1 id1, TId2 id2, TRow newRow)
    {
        if (GetDictRowByIdWithLog(id1) is not { } rowsOfId || rowsOfId.Find(id2) is not { } old || !ReplaceInList(old, newRow)) return false;
        rowsOfId[id2] = newRow;
        return true;
    }

    public static bool PatchTable_AddRow(TRow newRow)
    {
        if (Instance is not { } table) return false;
        table.GetRowId(newRow, out var id1, out var id2);
        if (!DictRow.FindOrAdd(id1).TryAdd(id2, newRow))
        {
            Log.Error($"Đã tồn tại row này trong table: {id1} - {id2}");
            return false;
        }
        Rows.Add(newRow);
        return true;
    }

    /// <summary>Replaces all rows whose first id is <paramref name="id1"/> with those in <paramref name="dict"/>. False if there are none.</summary>
    public static bool PathTable_ReplaceDictRowById1(TId1 id1, OrderedDictionary<TId2, TRow> dict)
    {
        if (GetDictRowByIdWithLog(id1) is not { } old) return false;
        foreach (var row in old.Values)
            if (!Rows.Remove(row)) Log.Error("Wtf, trong list không có row có trong dict");
        Rows.AddRange(dict.Values);
        DictRow[id1] = dict;
        return true;
    }

    protected abstract void GetRowId(TRow row, out TId1 id1, out TId2 id2);

    protected override void SetListRow(List<TRow> rows)
    {
        var index = new OrderedDictionary<TId1, OrderedDictionary<TId2, TRow>>();
        foreach (var row in rows)
        {
            GetRowId(row, out var id1, out var id2);
            index.FindOrAdd(id1).AddRow(id2, row, rows, InstancePath);
        }
        base.SetListRow(rows);
        m_dictRow = index;
    }
}
