namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>A table with an index by id. The first lookup builds the index.</summary>
public abstract class SoTableIndexed<TTable, TRow, TIndex> : SoTable<TTable, TRow>
    where TTable : SoTableIndexed<TTable, TRow, TIndex>, new()
    where TRow : class, new()
    where TIndex : class, new()
{
    protected TIndex? m_dictRow;

    public static TIndex DictRow
    {
        get
        {
            if (Instance is not { } table) return new TIndex();
            if (table.m_dictRow is null) table.SetListRow(table.listRow);
            return table.m_dictRow!;
        }
    }

    private protected static bool ReplaceInList(TRow old, TRow newRow)
    {
        var index = Rows.IndexOf(old);
        if (index < 0)
        {
            Log.Error("WTF, trong dict có mà trong list không có!");
            return false;
        }
        Rows[index] = newRow;
        return true;
    }
}
