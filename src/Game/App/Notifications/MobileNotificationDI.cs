/*
 * Keeps a record of each scheduled Android notification in the shared save, one child node per
 * notification id. SaveInfoAndroidNotification writes the fields of a record, and
 * CreateAndroidNotificationSgDataFromNode reads them back for both the list methods and the
 * removal of expired records, so the two must agree on keys and types. These methods change only
 * the save; they neither schedule nor cancel a notification.
 */
using Nimbrel.SaveGameSystem;

namespace Vantoria.Services;

/// <summary>A scheduled notification as stored in the save, so that later sessions can cancel it.</summary>
public sealed record AndroidNotificationSgData(string id, DateTime fireTime = default, bool showWhenGameRunning = false, bool repeats = false)
{
    /// <summary>
    /// A repeating record never expires. Any other expires at the exact fire time: with fireTime
    /// 12:00 it is expired at 12:00 but not at 11:59.
    /// </summary>
    public bool IsExpired(DateTime now) => !repeats && fireTime <= now;
}

/// <summary>Stores the scheduled notifications in the save shared by all players of this device.</summary>
public static class MobileNotificationDI
{
    /// <summary>
    /// These strings are the stored format, so renaming one leaves records that are already saved
    /// under the old key unread.
    /// </summary>
    public const string mobile_notification_key = "mobile_notification";
    public const string list_android_scheduled_key = "list_android_scheduled";
    public const string fire_time_key = "fire_time";
    public const string show_when_game_running_key = "show_when_game_running";
    public const string repeats_key = "repeats";

    public static SGNode MobileNotificationNode => SaveGame.Shared[mobile_notification_key];
    public static SGNode ListAndroidScheduledNode => MobileNotificationNode[list_android_scheduled_key];

    public static void SaveInfoAndroidNotification(string id, DateTime fireTime, bool showWhenGameRunning, bool repeats)
    {
        // The three writes share one lock, so code that locks the same object can't see a
        // half-written record. Saving an id again overwrites its fields.
        lock (SaveGame.Shared)
        {
            var record = ListAndroidScheduledNode[id];
            record[fire_time_key].DateTimeValue = fireTime;
            record[show_when_game_running_key].BoolValue = showWhenGameRunning;
            record[repeats_key].BoolValue = repeats;
        }
    }

    public static void DeleteInfoAndroidNotification(string id) => ListAndroidScheduledNode.DeleteChild(id);

    public static void DeleteAllInfoAndroidNotification() => ListAndroidScheduledNode.DeleteAllChild();

    /// <summary>Deletes the expired records and returns their number.</summary>
    public static int DeleteAllExpiredNotification(DateTime now) =>
        ListAndroidScheduledNode.DeleteAllChild(record => CreateAndroidNotificationSgDataFromNode(record).IsExpired(now));

    public static List<AndroidNotificationSgData> GetListInfoAndroidNotificationScheduled() =>
        [.. ListAndroidScheduledNode.Select(CreateAndroidNotificationSgDataFromNode)];

    public static List<AndroidNotificationSgData> GetListInfoAndroidNotificationScheduled_NotShowWhenRunning() =>
        GetListInfoAndroidNotificationScheduled().FindAll(record => !record.showWhenGameRunning);

    public static AndroidNotificationSgData CreateAndroidNotificationSgDataFromNode(SGNode node) =>
        new(node.Key, node[fire_time_key].DateTimeValue, node[show_when_game_running_key].BoolValue, node[repeats_key].BoolValue);
}
