using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Reads columns that occur in several tables.</summary>
internal static class StoredCells
{
    /// <summary>Returns the amount in a row. Null counts as 0: SQLite stores NaN as null, and an invalid amount must not prevent the login.</summary>
    public static float GetAmount(this ResultRow row) => row["amount"] switch
    {
        DBNull => 0f,
        long whole => whole,
        var amount => (float)amount,
    };

    /// <summary>True if the row is marked as deleted. False if the table has no column for this mark, as in the first versions of the game.</summary>
    public static bool GetWaitDelete(this ResultRow row) => row.Find("wait_delete") is 1L;

    public static SyncStatus GetSyncStatus(this ResultRow row) => row["sync_status"] is 1L ? SyncStatus.Synced : SyncStatus.NotSync;
}
