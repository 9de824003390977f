using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Reads columns that occur in several tables.</summary>
internal static class StoredCells
{
    /// <summary>Returns the amount in a row. SQLite stores NaN as null, which counts as 0.</summary>
    public static float GetAmount(this ResultRow row) => row["amount"] switch
    {
        DBNull => 0f,
        long whole => whole,
        var amount => (float)amount,
    };

    /// <summary>True if the row is marked as deleted. Early versions had no column for this.</summary>
    public static bool GetWaitDelete(this ResultRow row) => row.Find("wait_delete") is 1L;

    public static SyncStatus GetSyncStatus(this ResultRow row) => row["sync_status"] is 1L ? SyncStatus.Synced : SyncStatus.NotSync;
}
