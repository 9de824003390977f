using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Stores JSON records of the logged-in player, one for each id. Ids are case-insensitive.</summary>
public sealed class UserData : SyncedUserTable<string, VirtualRowUD, SyncDataUD>
{
    private readonly VirtualTableUD m_virtualTableUD;

    public UserData(string userId, DBManager dbManager) : this(userId, new VirtualTableUD(dbManager)) { }

    private UserData(string userId, VirtualTableUD table) : base(userId, "UD", table) => m_virtualTableUD = table;

    private protected override string AnotherTaskText =>
        "UD Sync All From Server: Current can not sync all from server because another task syncing running!";

    /// <param name="dataJson">JSON string of the record, stored as is.</param>
    public void Save(string id, string dataJson) => m_virtualTableUD.SaveToVitrual(id, dataJson, false, SyncStatus.NotSync);

    public void Save(string id, object data) => Save(id, RecordJson.Write(data));

    /// <summary>Loads a record. If it is missing or unreadable, saves and returns the default.</summary>
    public T? Load<T>(string id, Func<T?>? createDefaultData = null) where T : class => m_virtualTableUD.LoadFromVirtual(id, createDefaultData);

    public void Delete(string id) => m_virtualTableUD.SaveWaitDeleteToVirtual(id);

    public void DeleteAll() => m_virtualTableUD.SaveAllWaitDeleteToVirtual();

    private protected override string IdForServer(string id) => id.ToLowerInvariant();

    private protected override void LogSyncingSameData(string text) => Log.Error(text);

    private protected override SyncDataUD CreateForSyncToServer(VirtualRowUD row, long version) => SyncDataUD.CreateForSyncToServer(row, version);

    private protected override void SaveFromServer(string requestedId, SyncDataUD data) =>
        m_virtualTableUD.SaveToVitrual(requestedId, data.DataJson, false, SyncStatus.Synced);
}
