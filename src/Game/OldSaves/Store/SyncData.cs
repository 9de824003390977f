namespace Nimbrel.SaveGameObsSystem;

/// <summary>A row that is sent to the server or was received from it.</summary>
public interface ISyncData<out TId>
{
    TId Id { get; }

    /// <summary>True if the sender has deleted the row, so the receiver must delete it too.</summary>
    bool WaitDelete { get; }

    /// <summary>The row's change count when it was sent, to detect later changes. -1 for a row from the server.</summary>
    long Version { get; }
}

/// <summary>A row of the table "UserResource" that is sent to the server or was received from it.</summary>
public sealed record SyncDataUR(
    long Id, string? Category, string? ResourceId, float Amount, string? DataJson, string? Flags, bool WaitDelete, long Version) : ISyncData<long>
{
    public static SyncDataUR CreateForSyncToServer(VirtualRowUR row, long version) =>
        new(row.id, row.category, row.resourceID, row.amount, row.dataJson, row.flags, row.waitDelete, version);

    public static SyncDataUR CreateForSyncFromServer(
        long id, string? category, string? resourceId, float amount, string? dataJson, string? flags = "", bool waitDelete = false) =>
        new(id, category, resourceId, amount, dataJson, flags, waitDelete, ListSyncingToServer<long>.None);

    internal RowUR ToRowUR() => new(Category ?? "", ResourceId ?? "", Amount, DataJson, Flags ?? "", SyncStatus.Synced) { id = Id };
}

/// <summary>A document that is sent to the server or was received from it.</summary>
public sealed record SyncDataUD(string Id, string? DataJson, bool WaitDelete, long Version) : ISyncData<string>
{
    public string LowerId => Id.ToLowerInvariant();

    public static SyncDataUD CreateForSyncToServer(VirtualRowUD row, long version) => new(row.id, row.dataJson, row.waitDelete, version);

    public static SyncDataUD CreateForSyncFromServer(string id, string? dataJson, bool waitDelete = false) =>
        new(id, dataJson, waitDelete, ListSyncingToServer<string>.None);
}

/// <summary>The rows that are being sent, with the version of each.</summary>
public sealed class ListSyncingToServer<TId>(IEqualityComparer<TId>? comparer = null) where TId : notnull
{
    internal const long None = -1;

    private readonly Dictionary<TId, long> m_dictSyncing = new(comparer);

    public int Count => m_dictSyncing.Count;

    public bool Contains(TId id) => m_dictSyncing.ContainsKey(id);

    /// <summary>Returns the version of the row that is being sent, or -1 if none is.</summary>
    public long GetVersionSyncing(TId id) => m_dictSyncing.GetValueOrDefault(id, None);

    public void SetVersionSyncing(TId id, long version) => m_dictSyncing[id] = version;

    /// <summary>Removes a row from those being sent. Returns false if the given version of the row is not being sent.</summary>
    public bool RemoveSyncing(TId id, long version) => GetVersionSyncing(id) == version && m_dictSyncing.Remove(id);
}
