namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>A table whose rows are identified by one id.</summary>
public abstract class SoTableOneId<TTable, TRow, TId> : SoTableIndexed<TTable, TRow, OrderedDictionary<TId, TRow>>
    where TTable : SoTableOneId<TTable, TRow, TId>, new()
    where TRow : class, new()
    where TId : notnull
{
    public static TRow? GetRowById(TId id) => DictRow.Find(id);

    public static TRow? GetRowByIdWithLog(TId id) => DictRow.Find(id, "Cannot find row with id: ");

    public static bool PatchTable_ReplaceRow(TId id, TRow newRow)
    {
        if (GetRowById(id) is not { } old || !ReplaceInList(old, newRow)) return false;
        DictRow[id] = newRow;
        return true;
    }

    public static bool PatchTable_AddRow(TRow newRow)
    {
        if (Instance is not { } table) return false;
        var id = table.GetRowId(newRow);
        if (!DictRow.TryAdd(id, newRow))
        {
            Log.Info("Đã tồn tại row với id này trong table: " + id);
            return false;
        }
        Rows.Add(newRow);
        return true;
    }

    protected abstract TId GetRowId(TRow row);

    protected override void SetListRow(List<TRow> rows)
    {
        base.SetListRow(rows);
        // Assign the dictionary before filling it, so that the rows before a duplicate id, which throws, can still be found.
        m_dictRow = [];
        foreach (var row in rows) m_dictRow.AddRow(GetRowId(row), row, rows, InstancePath);
    }
}
