using Nimbrel.DataTableSystem.SqliteTableSystem;
using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>An in-memory row of the table "UserResource".</summary>
public sealed class VirtualRowUR : SyncedRow
{
    public required long id { get; init; }
    public string? category;
    public string? resourceID;
    public float amount;
    public string? dataJson;
    public string? flags;

    public RowUR CloneToRowUR() => new()
    {
        id = id,
        category = category ?? "",
        resourceID = resourceID ?? "",
        amount = amount,
        dataJson = dataJson ?? "",
        flags = flags ?? "",
        syncStatus = syncStatus,
    };
}

/// <summary>The table "UserResource". Queries are case-insensitive, return copies, and skip deleted rows.</summary>
public sealed class VirtualTableUR : SyncedTable<long, VirtualRowUR>
{
    private const string m_qrGetMaxID = "SELECT seq FROM sqlite_sequence WHERE name = 'UserResource'";
    private const string m_qrInsertOrUpdate =
        "REPLACE INTO UserResource(id, category, resource_id, amount, data_json, flags, wait_delete, sync_status) VALUES(?, ?, ?, ?, ?, ?, ?, ?)";

    private readonly Dictionary<string, Dictionary<string, List<VirtualRowUR>>> m_dictRowByCategory = new(StringComparer.OrdinalIgnoreCase);
    private long m_maxID;

    public VirtualTableUR(DBManager dbManager) : base("UserResource", dbManager, millisecondsBetweenPasses: 19)
    {
        foreach (var row in ReadAll())
        {
            Add(new VirtualRowUR
            {
                id = row.GetLong("id"),
                category = row.GetStringNullable("category"),
                resourceID = row.GetStringNullable("resource_id"),
                amount = row.GetAmount(),
                dataJson = row.GetStringNullable("data_json"),
                flags = row.GetStringNullable("flags"),
                waitDelete = row.GetWaitDelete(),
                syncStatus = row.GetSyncStatus(),
            });
        }
        if (ReadValue<long>(m_qrGetMaxID) is { } highest) m_maxID = Math.Max(m_maxID, highest);
        else Log.Error("UserResource: Cannot parse max id!");
    }

    /// <summary>Creates a row or replaces all of its values.</summary>
    public void SaveToVirtual(RowUR data, SyncStatus syncStatus)
    {
        if (!m_dictRow.ContainsKey(data.id)) Add(new VirtualRowUR { id = data.id, category = data.category, resourceID = data.resourceID });
        CommitToVirtual(data, syncStatus);
    }

    /// <summary>Inserts the row under a new id, which is also stored in <paramref name="data"/>. Returns false if no id is left.</summary>
    public bool InsertToVirtual(RowUR data)
    {
        if (m_maxID == long.MaxValue)
        {
            Log.Error("UserResource: Next id already exists, please check again!");
            return false;
        }
        data.id = m_maxID + 1;
        SaveToVirtual(data, SyncStatus.NotSync);
        return true;
    }

    /// <summary>Replaces a row's values and cancels a pending deletion. Returns false if no row has this id.</summary>
    public bool CommitToVirtual(RowUR data, SyncStatus syncStatus)
    {
        if (!m_dictRow.TryGetValue(data.id, out var row)) return false;
        if (row.category != data.category || row.resourceID != data.resourceID)
        {
            RemoveFromDictRowByCategory(row);
            (row.category, row.resourceID) = (data.category, data.resourceID);
            AddToDictRowByCategory(row);
        }
        (row.amount, row.dataJson, row.flags, row.waitDelete, row.syncStatus) = (data.amount, data.dataJson, data.flags, false, syncStatus);
        OnRowChanged(row);
        return true;
    }

    /// <param name="flag">Flags that the row must have, or must not have if reverse is true. Null to accept any flags.</param>
    public RowUR? GetWithId(long id, string? flag = null, bool reverse = false) =>
        Find(m_dictRow.TryGetValue(id, out var row) ? [row] : [], flag, reverse).FirstOrDefault();

    public IEnumerable<RowUR> GetList(string? category, string? resourceID, string? flag = null, bool reverse = false) =>
        Find(RowsOf(category, resourceID), flag, reverse);

    public IEnumerable<RowUR> GetListWithCategory(string? category, string? flag = null, bool reverse = false) =>
        Find(RowsOf(category), flag, reverse);

    public IEnumerable<RowUR> GetListWithResourceID(string? resourceID, string? flag = null, bool reverse = false) =>
        Find(m_dictRow.Values.Where(row => IsSame(row.resourceID, resourceID)), flag, reverse);

    private protected override long IdOf(VirtualRowUR row) => row.id;

    private protected override void QueueSave(VirtualRowUR row) => Queue(
        m_qrInsertOrUpdate, null,
        row.id, row.category, row.resourceID, row.amount, row.dataJson, row.flags, row.waitDelete, (int)row.syncStatus);

    private protected override void OnRemoved(VirtualRowUR row) => RemoveFromDictRowByCategory(row);

    private static IEnumerable<RowUR> Find(IEnumerable<VirtualRowUR> rows, string? flag, bool reverse) => rows
        .Where(row => !row.waitDelete && (flag is null || IsSame(row.flags, flag) != reverse))
        .Select(row => row.CloneToRowUR());

    private static bool IsSame(string? one, string? other) => string.Equals(one, other, StringComparison.OrdinalIgnoreCase);

    // The methods below are iterators, so that each enumeration sees the current rows.
    private IEnumerable<VirtualRowUR> RowsOf(string? category, string? resourceID)
    {
        if (!m_dictRowByCategory.TryGetValue(category ?? "", out var lists) || !lists.TryGetValue(resourceID ?? "", out var rows)) yield break;
        foreach (var row in rows) yield return row;
    }

    private IEnumerable<VirtualRowUR> RowsOf(string? category)
    {
        if (!m_dictRowByCategory.TryGetValue(category ?? "", out var lists)) yield break;
        foreach (var rows in lists.Values)
            foreach (var row in rows) yield return row;
    }

    private void Add(VirtualRowUR row)
    {
        m_dictRow.Add(row.id, row);
        AddToDictRowByCategory(row);
        // A row from the server may have a higher id than all rows created here.
        m_maxID = Math.Max(m_maxID, row.id);
    }

    private void AddToDictRowByCategory(VirtualRowUR row)
    {
        if (!m_dictRowByCategory.TryGetValue(row.category ?? "", out var lists))
            m_dictRowByCategory[row.category ?? ""] = lists = new(StringComparer.OrdinalIgnoreCase);
        if (!lists.TryGetValue(row.resourceID ?? "", out var rows)) lists[row.resourceID ?? ""] = rows = [];
        rows.Add(row);
    }

    private void RemoveFromDictRowByCategory(VirtualRowUR row) => m_dictRowByCategory[row.category ?? ""][row.resourceID ?? ""].Remove(row);
}
