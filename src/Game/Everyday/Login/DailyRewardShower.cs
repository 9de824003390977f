namespace Vantoria.UI;

/// <summary>Opens the login rewards popup in the menu if today's reward is unclaimed, at most once per session.</summary>
public static class DailyRewardShower
{
    public const int maxShowCount = 1;

    static DailyRewardShower() => Statics.OnReset(() => showCount = 0);

    public static int showCount { get; private set; }

    public static WaitToken<bool> CheckAndShow() => Shower.Show(() =>
    {
        DailyRewardDI.CheckAndResetCycle();
        if (showCount >= maxShowCount || !DailyRewardDI.IsCanReceiveToday()) return null;
        showCount++;
        return PopupDailyRewardManager.OpenStatic().ViewAnim;
    });
}
