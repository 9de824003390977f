using Nimbrel.DataTableSystem.SqliteTableSystem;
using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>A document of the player in memory.</summary>
public sealed class VirtualRowUD : SyncedRow
{
    /// <summary>As it was written when the document was first saved; the file knows it by this text.</summary>
    public required string id { get; init; }
    public string? dataJson;
}

/// <summary>The table "UserData": one JSON document for each id, whose case makes no difference.</summary>
public sealed class VirtualTableUD : SyncedTable<string, VirtualRowUD>
{
    private const string m_qrUpdateToDisk = "UPDATE UserData SET data_json = ?, wait_delete = ?, sync_status = ? WHERE id = ?";
    private const string m_qrInsertToDisk = "INSERT INTO UserData(data_json, wait_delete, sync_status, id) VALUES(?, ?, ?, ?)";

    public VirtualTableUD(DBManager dbManager) : base("UserData", dbManager, StringComparer.OrdinalIgnoreCase)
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

    /// <summary>Creates a document or replaces it.</summary>
    public void SaveToVitrual(string id, string? dataJson, bool waitDelete, SyncStatus syncStatus)
    {
        if (!m_dictRow.TryGetValue(id, out var row)) m_dictRow[id] = row = new VirtualRowUD { id = id };
        (row.dataJson, row.waitDelete, row.syncStatus) = (dataJson, waitDelete, syncStatus);
        Changed(row);
    }

    /// <summary>
    /// Reads a document. Where there is none, the default takes its place and is saved at once; a text that cannot be read stays
    /// in the table under an id of its own.
    /// </summary>
    public T? LoadFromVirtual<T>(string id, Func<T?>? createDefaultData) where T : class
    {
        var dataJson = m_dictRow.TryGetValue(id, out var row) && !row.waitDelete ? row.dataJson : null;
        return RecordJson.ReadOrDefault(
            $"UserData: \"{id}\" cannot be read", () => dataJson, KeepAside, createDefaultData,
            made => SaveToVitrual(id, RecordJson.Write(made), false, SyncStatus.NotSync));

        string KeepAside()
        {
            var aside = RecordJson.NameAside(id, m_dictRow.ContainsKey);
            // Nothing that the server should ever hear of.
            SaveToVitrual(aside, dataJson, false, SyncStatus.Synced);
            return aside;
        }
    }

    private protected override string IdOf(VirtualRowUD row) => row.id;

    private protected override void QueueSave(VirtualRowUD row) =>
        Queue(m_qrUpdateToDisk, m_qrInsertToDisk, row.dataJson, row.waitDelete, (int)row.syncStatus, row.id);
}
