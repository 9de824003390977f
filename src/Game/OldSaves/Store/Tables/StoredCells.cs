using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Cells that several tables have in common.</summary>
internal static class StoredCells
{
    /// <summary>What was no number is stored as none, and must not keep the player out.</summary>
    public static float GetAmount(this ResultRow row) => row["amount"] switch
    {
        DBNull => 0f,
        long whole => whole,
        var amount => (float)amount,
    };

    /// <summary>The first versions had no such column.</summary>
    public static bool GetWaitDelete(this ResultRow row) => row.Find("wait_delete") is 1L;

    public static SyncStatus GetSyncStatus(this ResultRow row) => row["sync_status"] is 1L ? SyncStatus.Synced : SyncStatus.NotSync;
}
