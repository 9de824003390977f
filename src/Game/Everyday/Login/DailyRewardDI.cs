using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Stores the player's progress in the cycle of login rewards.</summary>
public static class DailyRewardDI
{
    public const string daily_reward_key = "daily_reward";
    public const string notificationId = "daily reward can receive";

    private const int ReminderHour = 9;

    /// <summary>Number of the last claimed day in the current cycle of daily rewards, or 0 if there is none.</summary>
    public static int ReceivedToDay { get => Node["received_to_day"].IntValue; set => Node["received_to_day"].IntValue = value; }

    public static DateTime LastDateReceived
    {
        get => Node["last_date_received"].GetDateOrDefault();
        set => Node["last_date_received"].DateValue = value;
    }

    private static SGNode Node => SaveGame.Default[daily_reward_key];

    public static bool IsCanReceiveToday() => !GameDay.IsToday(LastDateReceived);

    /// <summary>Restarts the cycle of daily rewards if its final reward was claimed on an earlier day.</summary>
    public static void CheckAndResetCycle()
    {
        lock (SaveGame.Default)
            if (IsCanReceiveToday() && DailyRewardTable.GetRowById(ReceivedToDay + 1) is null) ReceivedToDay = 0;
    }

    /// <summary>Marks a day of the cycle as claimed. Returns false if it was already claimed.</summary>
    public static bool MarkDayReceived(int day)
    {
        lock (SaveGame.Default)
        {
            if (day <= ReceivedToDay)
            {
                Log.Info("Đã nhận ngày này rồi, lấy đâu ra nhận nữa: " + day);
                return false;
            }
            (ReceivedToDay, LastDateReceived) = (day, GameDay.Today);
        }
        ScheduleNotificationCanReceiveReward();
        return true;
    }

    public static void ScheduleNotificationCanReceiveReward() => IReminders.Service?.Send(new(
        notificationId, Clock.Today.AddDays(1).AddHours(ReminderHour), TextOf("n_title " + notificationId), TextOf("n_body " + notificationId)));

    private static string TextOf(string key) => LocalizationManager.GetText(key, TextGroup.UI) ?? "";
}
