using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Whether the server has the row's current state. Saved as numbers, so do not reorder the members.</summary>
public enum SyncStatus { NotSync, Synced }

/// <summary>A row that can be synchronised with the server.</summary>
public abstract class SyncedRow
{
    /// <summary>True if the player deleted the row. It is kept until the server has been notified.</summary>
    public bool waitDelete;
    public SyncStatus syncStatus;
}

/// <summary>A table whose rows can be sent to the server and received from it.</summary>
public abstract class SyncedTable<TKey, TRow> : VirtualTable where TKey : notnull where TRow : SyncedRow
{
    private readonly Dictionary<TKey, long> versions;

    private protected SyncedTable(string name, DBManager dbManager, int millisecondsBetweenPasses, IEqualityComparer<TKey>? comparer = null)
        : base(name, dbManager, millisecondsBetweenPasses)
    {
        versions = new(comparer);
        m_dictRow = new(comparer);
    }

    private protected Dictionary<TKey, TRow> m_dictRow { get; }

    internal IEqualityComparer<TKey> Comparer => m_dictRow.Comparer;

    /// <summary>Returns the stored row, not a copy. Rows that are marked for deletion are also found.</summary>
    public TRow? GetRowById(TKey id) => m_dictRow.GetValueOrDefault(id);

    /// <summary>Returns how often a row's content has changed since the login.</summary>
    public long GetVersion(TKey id) => versions.GetValueOrDefault(id);

    public List<TKey> GetListIdNotSync() => [.. m_dictRow.Values.Where(row => row.syncStatus == SyncStatus.NotSync).Select(IdOf)];

    /// <summary>Changes the sync status of a row. Returns false if there is no such row.</summary>
    public bool SaveSyncStatusToVirtual(TKey id, SyncStatus syncStatus)
    {
        if (!m_dictRow.TryGetValue(id, out var row)) return false;
        row.syncStatus = syncStatus;
        QueueSave(row);
        return true;
    }

    /// <summary>Marks a row as deleted. Returns false if it does not exist or is already marked.</summary>
    public bool SaveWaitDeleteToVirtual(TKey id)
    {
        if (!m_dictRow.TryGetValue(id, out var row) || row.waitDelete) return false;
        row.waitDelete = true;
        row.syncStatus = SyncStatus.NotSync;
        OnRowChanged(row);
        return true;
    }

    /// <summary>Marks all rows as deleted. Returns false if the table is empty.</summary>
    public bool SaveAllWaitDeleteToVirtual()
    {
        ChangeTogether(() =>
        {
            foreach (var id in m_dictRow.Keys) SaveWaitDeleteToVirtual(id);
        });
        return m_dictRow.Count > 0;
    }

    /// <summary>Removes a row from memory, and queues its removal from the file. Returns false if there is no such row.</summary>
    public bool DeleteToVirtual(TKey id)
    {
        if (!m_dictRow.Remove(id, out var row)) return false;
        IncreaseVersion(id);
        OnRemoved(row);
        Queue($"DELETE FROM {Name} WHERE id = ?", null, IdOf(row));
        return true;
    }

    /// <summary>Removes all rows from memory, and queues their removal from the file. Returns false if there were none.</summary>
    public bool DeleteAllToVirtual()
    {
        if (m_dictRow.Count == 0) return false;
        foreach (var (id, row) in m_dictRow)
        {
            IncreaseVersion(id);
            OnRemoved(row);
        }
        m_dictRow.Clear();
        Queue($"DELETE FROM {Name}", null);
        return true;
    }

    /// <summary>Returns the row's id. A string id keeps its original casing.</summary>
    private protected abstract TKey IdOf(TRow row);

    private protected abstract void QueueSave(TRow row);

    private protected virtual void OnRemoved(TRow row) { }

    private protected void OnRowChanged(TRow row)
    {
        IncreaseVersion(IdOf(row));
        QueueSave(row);
    }

    private void IncreaseVersion(TKey id) => versions[id] = versions.GetValueOrDefault(id) + 1;
}
