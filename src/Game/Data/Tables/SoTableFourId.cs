namespace Nimbrel.DataTableSystem.SoTableSystem;

/// <summary>A table whose rows are identified by four ids.</summary>
public abstract class SoTableFourId<TTable, TRow, TId1, TId2, TId3, TId4>
    : SoTableIndexed<TTable, TRow, OrderedDictionary<TId1, OrderedDictionary<TId2, OrderedDictionary<TId3, OrderedDictionary<TId4, TRow>>>>>
    where TTable : SoTableFourId<TTable, TRow, TId1, TId2, TId3, TId4>, new()
    where TRow : class, new()
    where TId1 : notnull
    where TId2 : notnull
    where TId3 : notnull
    where TId4 : notnull
{
    public static OrderedDictionary<TId2, OrderedDictionary<TId3, OrderedDictionary<TId4, TRow>>>? GetDictRowById(TId1 id1) => DictRow.Find(id1);

    public static OrderedDictionary<TId3, OrderedDictionary<TId4, TRow>>? GetDictRowById(TId1 id1, TId2 id2) => GetDictRowById(id1).Find(id2);

    public static OrderedDictionary<TId4, TRow>? GetDictRowById(TId1 id1, TId2 id2, TId3 id3) => GetDictRowById(id1, id2).Find(id3);

    public static OrderedDictionary<TId2, OrderedDictionary<TId3, OrderedDictionary<TId4, TRow>>>? GetDictRowByIdWithLog(TId1 id1) =>
        DictRow.Find(id1, "Id1 not exist: ");

    public static OrderedDictionary<TId3, OrderedDictionary<TId4, TRow>>? GetDictRowByIdWithLog(TId1 id1, TId2 id2) =>
        GetDictRowByIdWithLog(id1).Find(id2, "Id2 not exist: ");

    public static OrderedDictionary<TId4, TRow>? GetDictRowByIdWithLog(TId1 id1, TId2 id2, TId3 id3) =>
        GetDictRowByIdWithLog(id1, id2).Find(id3, "Id3 not exist: ");

    /// <summary>Returns a new list of all rows with the given first id.</summary>
    public static List<TRow> GetListRowById(TId1 id1) =>
        [.. GetDictRowById(id1)?.Values.SelectMany(x => x.Values).SelectMany(x => x.Values) ?? []];

    public static List<TRow> GetListRowById(TId1 id1, TId2 id2) => [.. GetDictRowById(id1, id2)?.Values.SelectMany(x => x.Values) ?? []];

    public static List<TRow> GetListRowById(TId1 id1, TId2 id2, TId3 id3) => GetDictRowById(id1, id2, id3).ToRows();

    protected abstract void GetRowId(TRow row, out TId1 id1, out TId2 id2, out TId3 id3, out TId4 id4);

    protected override void SetListRow(List<TRow> rows)
    {
        var index = new OrderedDictionary<TId1, OrderedDictionary<TId2, OrderedDictionary<TId3, OrderedDictionary<TId4, TRow>>>>();
        foreach (var row in rows)
        {
            GetRowId(row, out var id1, out var id2, out var id3, out var id4);
            index.FindOrAdd(id1).FindOrAdd(id2).FindOrAdd(id3).AddRow(id4, row, rows, InstancePath);
        }
        base.SetListRow(rows);
        m_dictRow = index;
    }
}
