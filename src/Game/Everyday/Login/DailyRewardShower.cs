namespace Vantoria.UI;

/// <summary>Greets the player with today's reward, once a run.</summary>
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
