using System.Collections;

namespace Vantoria.UI;

/// <summary>Greets the player with today's reward, once a run.</summary>
public static class DailyRewardShower
{
    public const int maxShowCount = 1;

    static DailyRewardShower() => Statics.OnReset(() => showCount = 0);

    public static int showCount { get; private set; }

    /// <summary>Ends when there is nothing to claim, or when the popup and all that followed it have closed.</summary>
    public static WaitToken CheckAndShow()
    {
        var shown = new WaitToken();
        NimbrelRx.RunRoutine(Show(shown));
        return shown;
    }

    private static IEnumerator Show(WaitToken shown)
    {
        DailyRewardDI.CheckAndResetCycle();
        if (showCount < maxShowCount && DailyRewardDI.IsCanReceiveToday())
        {
            showCount++;
            var popup = PopupDailyRewardManager.OpenStatic();
            while (!popup.ViewAnim.IsClosed || !ViewQueue.IsQueueEmpty("default")) yield return null;
        }
        shown.SetResult();
    }
}
