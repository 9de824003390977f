namespace Vantoria.OldSaves;

public sealed class DailyRewardDM
{
    public int receivedToDay;
    public string lastDateReceived = OldTime.NeverDate;
}

/// <summary>Reads and writes the login rewards in the legacy save.</summary>
public static class DailyRewardDI_OBS
{
    public const string udPath = "daily_reward";
    public const string canReceiveRewardNotifyId = DailyRewardDI.notificationId;

    private static readonly OldDocument<DailyRewardDM> Document = new(udPath, CreateDefaultData);

    public static DailyRewardDM Load() => Document.Load();

    public static void Save(DailyRewardDM dataModel) => Document.Save(dataModel);

    public static DailyRewardDM CreateDefaultData() => new();

    public static int GetReceivedToDay() => Load().receivedToDay;

    public static DateTime GetLastDateReceive() => OldTime.Read(Load().lastDateReceived);

    /// <summary>Marks a day of the cycle as claimed, without checking the date. Returns false if it was already claimed.</summary>
    public static bool MarkDayReceived(int day)
    {
        if (GetReceivedToDay() >= day)
        {
            Log.Info("Đã nhận ngày này rồi, lấy đâu ra nhận nữa: " + day);
            return false;
        }
        Save(new() { receivedToDay = day, lastDateReceived = OldTime.WriteDate(Clock.Today) });
        ScheduleNotificationCanReceiveReward();
        return true;
    }

    public static void ScheduleNotificationCanReceiveReward() => DailyRewardDI.ScheduleNotificationCanReceiveReward();

    /// <summary>Restarts the cycle of daily rewards if its last reward was claimed on an earlier day.</summary>
    public static void CheckAndResetCycle()
    {
        if (IsCanReceiveToday() && GetReceivedToDay() >= DailyRewardTable.Rows.Count) Document.Change(data => data.receivedToDay = 0);
    }

    public static bool IsCanReceiveToday() => GetLastDateReceive() != Clock.Today;
}
