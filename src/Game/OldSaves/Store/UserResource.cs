using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Items of the logged-in player, each with a category, an id and an amount.</summary>
public sealed class UserResource : SyncedUserTable<long, VirtualRowUR, SyncDataUR>
{
    private readonly VirtualTableUR m_virtualTableUR;

    public UserResource(string userId, DBManager dbManager) : this(userId, new VirtualTableUR(dbManager)) { }

    private UserResource(string userId, VirtualTableUR table) : base(userId, "UR", table) => m_virtualTableUR = table;

    private protected override string AnotherTaskText =>
        "UR Sync all From Server: Current can not sync all from server because another task syncing running!";

    /// <summary>Stores a new row and sets its id.</summary>
    public bool Insert(RowUR row) => m_virtualTableUR.InsertToVirtual(row);

    /// <summary>Stores the row's values and cancels a pending deletion. Returns false if no row has this id.</summary>
    public bool Commit(RowUR row) => m_virtualTableUR.CommitToVirtual(row, SyncStatus.NotSync);

    public bool Delete(RowUR row) => Delete(row.id);

    public bool Delete(long id) => m_virtualTableUR.SaveWaitDeleteToVirtual(id);

    /// <summary>Deletes all rows. Returns false if there were none.</summary>
    public bool DeleteAll() => m_virtualTableUR.SaveAllWaitDeleteToVirtual();

    /// <param name="flag">Required flags of the row, or excluded ones if reverse is true. Null to accept any flags.</param>
    public RowUR? GetWithId(long id, string? flag = null, bool reverse = false) => m_virtualTableUR.GetWithId(id, flag, reverse);

    public RowUR? GetFirst(string? category, string? resourceID, string? flag = null, bool reverse = false) =>
        GetList(category, resourceID, flag, reverse).FirstOrDefault();

    public RowUR? GetFirstWithCategory(string? category, string? flag = null, bool reverse = false) =>
        GetListWithCategory(category, flag, reverse).FirstOrDefault();

    public RowUR? GetFirstWithResourceID(string? resourceID, string? flag = null, bool reverse = false) =>
        GetListWithResourceID(resourceID, flag, reverse).FirstOrDefault();

    /// <summary>Returns the matching rows. The query is evaluated each time the result is enumerated.</summary>
    public IEnumerable<RowUR> GetList(string? category, string? resourceID, string? flag = null, bool reverse = false) =>
        m_virtualTableUR.GetList(category, resourceID, flag, reverse);

    public IEnumerable<RowUR> GetListWithCategory(string? category, string? flag = null, bool reverse = false) =>
        m_virtualTableUR.GetListWithCategory(category, flag, reverse);

    public IEnumerable<RowUR> GetListWithResourceID(string? resourceID, string? flag = null, bool reverse = false) =>
        m_virtualTableUR.GetListWithResourceID(resourceID, flag, reverse);

    private protected override SyncDataUR CreateForSyncToServer(VirtualRowUR row, long version) => SyncDataUR.CreateForSyncToServer(row, version);

    private protected override void SaveFromServer(long requestedId, SyncDataUR data) =>
        m_virtualTableUR.SaveToVirtual(data.ToRowUR(), SyncStatus.Synced);
}
