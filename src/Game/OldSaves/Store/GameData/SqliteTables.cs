using Nimbrel.DataTableSystem.SoTableSystem;
using Nimbrel.DBManagerSystem;

namespace Nimbrel.DataTableSystem.SqliteTableSystem;

/// <summary>A row that is filled from a query result.</summary>
public abstract class SqliteRow
{
    public abstract void ImportData(ResultRow row);

    /// <param name="index">Indexes the rows. If it throws, the table is not loaded, and its next use runs the query again.</param>
    internal static List<TRow> Load<TRow>(DBManager database, string query, Action<List<TRow>>? index = null) where TRow : SqliteRow, new()
    {
        var rows = database.GetData(query).Rows.ConvertAll(row =>
        {
            var created = new TRow();
            created.ImportData(row);
            return created;
        });
        index?.Invoke(rows);
        return rows;
    }
}

/// <summary>A table whose rows come from a query. The query runs once, on first use.</summary>
public abstract class SqliteTable<TTable, TRow> : SoTable<TTable, TRow>
    where TTable : SqliteTable<TTable, TRow>, new()
    where TRow : SqliteRow, new()
{
    protected abstract DBManager DBManager { get; }

    protected abstract string DataQueryString { get; }

    protected internal sealed override string InstancePath => GetType().Name;

    protected override List<TRow> LoadListRow() => SqliteRow.Load<TRow>(DBManager, DataQueryString);
}

/// <summary>A table whose rows come from a query and are identified by one id.</summary>
public abstract class SqliteTableOneId<TTable, TRow, TId> : SoTableOneId<TTable, TRow, TId>
    where TTable : SqliteTableOneId<TTable, TRow, TId>, new()
    where TRow : SqliteRow, new()
    where TId : notnull
{
    protected abstract DBManager DBManager { get; }

    protected abstract string DataQueryString { get; }

    protected internal sealed override string InstancePath => GetType().Name;

    protected override List<TRow> LoadListRow() => SqliteRow.Load<TRow>(DBManager, DataQueryString);
}

/// <summary>A table whose rows come from a query and are identified by two ids.</summary>
public abstract class SqliteTableTwoId<TTable, TRow, TId1, TId2> : SoTableTwoId<TTable, TRow, TId1, TId2>
    where TTable : SqliteTableTwoId<TTable, TRow, TId1, TId2>, new()
    where TRow : SqliteRow, new()
    where TId1 : notnull
    where TId2 : notnull
{
    protected abstract DBManager DBManager { get; }

    protected abstract string DataQueryString { get; }

    protected internal sealed override string InstancePath => GetType().Name;

    /// <summary>Replaces all rows of the given first id with those in <paramref name="dict"/>. Returns false if the table has no such rows.</summary>
    public static bool PathTable_ReplaceDictRowById(TId1 id1, OrderedDictionary<TId2, TRow> dict) => PathTable_ReplaceDictRowById1(id1, dict);

    protected override List<TRow> LoadListRow() => SqliteRow.Load<TRow>(DBManager, DataQueryString, SetListRow);
}

/// <summary>A table whose rows come from a query and are identified by three ids.</summary>
public abstract class SqliteTableThreeId<TTable, TRow, TId1, TId2, TId3> : SoTableThreeId<TTable, TRow, TId1, TId2, TId3>
    where TTable : SqliteTableThreeId<TTable, TRow, TId1, TId2, TId3>, new()
    where TRow : SqliteRow, new()
    where TId1 : notnull
    where TId2 : notnull
    where TId3 : notnull
{
    protected abstract DBManager DBManager { get; }

    protected abstract string DataQueryString { get; }

    protected internal sealed override string InstancePath => GetType().Name;

    public static List<TRow> GetListRowByIdWithLog(TId1 id1) => [.. GetDictRowByIdWithLog(id1)?.Values.SelectMany(x => x.Values) ?? []];

    public static List<TRow> GetListRowByIdWithLog(TId1 id1, TId2 id2) => [.. GetDictRowByIdWithLog(id1, id2)?.Values ?? Enumerable.Empty<TRow>()];

    protected override List<TRow> LoadListRow() => SqliteRow.Load<TRow>(DBManager, DataQueryString, SetListRow);
}

/// <summary>A table whose rows come from a query and are identified by four ids.</summary>
public abstract class SqliteTableFourId<TTable, TRow, TId1, TId2, TId3, TId4> : SoTableFourId<TTable, TRow, TId1, TId2, TId3, TId4>
    where TTable : SqliteTableFourId<TTable, TRow, TId1, TId2, TId3, TId4>, new()
    where TRow : SqliteRow, new()
    where TId1 : notnull
    where TId2 : notnull
    where TId3 : notnull
    where TId4 : notnull
{
    protected abstract DBManager DBManager { get; }

    protected abstract string DataQueryString { get; }

    protected internal sealed override string InstancePath => GetType().Name;

    protected override List<TRow> LoadListRow() => SqliteRow.Load<TRow>(DBManager, DataQueryString, SetListRow);
}
