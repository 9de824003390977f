namespace Vantoria.UI;

/// <summary>Opens the login rewards popup once per session if today's reward is unclaimed.</summary>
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
