using Nimbrel.DataTableSystem.SqliteTableSystem;
using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>One JSON document with its id, stored as a row of the table "UserData".</summary>
public sealed class VirtualRowUD : SyncedRow
{
    /// <summary>Id with its original casing, as stored in the file.</summary>
    public required string id { get; init; }
    public string? dataJson;
}

/// <summary>The table "UserData", with one JSON document per id. Ids are case-insensitive.</summary>
public sealed class VirtualTableUD : SyncedTable<string, VirtualRowUD>
{
    private const string m_qrUpdateToDisk = "UPDATE UserData SET data_json = ?, wait_delete = ?, sync_status = ? WHERE id = ?";
    private const string m_qrInsertToDisk = "INSERT INTO UserData(data_json, wait_delete, sync_status, id) VALUES(?, ?, ?, ?)";

    public VirtualTableUD(DBManager dbManager)
        : base("UserData", dbManager, millisecondsBetweenPasses: 15, StringComparer.OrdinalIgnoreCase)
    {
        foreach (var row in ReadAll())
        {
            var id = row.GetString("id");
            m_dictRow.Add(id, new VirtualRowUD
            {
                id = id, dataJson = row.GetStringNullable("data_json"), waitDelete = row.GetWaitDelete(), syncStatus = row.GetSyncStatus(),
            });
        }
    }

    /// <summary>Creates or replaces the row of a JSON document.</summary>
    public void SaveToVitrual(string id, string? dataJson, bool waitDelete, SyncStatus syncStatus)
    {
        if (!m_dictRow.TryGetValue(id, out var row)) m_dictRow[id] = row = new VirtualRowUD { id = id };
        (row.dataJson, row.waitDelete, row.syncStatus) = (dataJson, waitDelete, syncStatus);
        OnRowChanged(row);
    }

    /// <summary>Loads a document. If it is missing or unreadable, saves and returns the default.</summary>
    public T? LoadFromVirtual<T>(string id, Func<T?>? createDefaultData) where T : class
    {
        var dataJson = m_dictRow.TryGetValue(id, out var row) && !row.waitDelete ? row.dataJson : null;
        return RecordJson.ReadOrDefault(
            $"UserData: \"{id}\" cannot be read", () => dataJson, KeepUnreadable, createDefaultData,
            created => SaveToVitrual(id, RecordJson.Write(created), false, SyncStatus.NotSync));

        string KeepUnreadable()
        {
            var backupId = RecordJson.GetBackupName(id, m_dictRow.ContainsKey);
            // The backup is marked as synced, so that it is never sent to the server.
            SaveToVitrual(backupId, dataJson, false, SyncStatus.Synced);
            return backupId;
        }
    }

    private protected override string IdOf(VirtualRowUD row) => row.id;

    private protected override void QueueSave(VirtualRowUD row) =>
        Queue(m_qrUpdateToDisk, m_qrInsertToDisk, row.dataJson, row.waitDelete, (int)row.syncStatus, row.id);
}
