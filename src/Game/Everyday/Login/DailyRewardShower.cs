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

/// <summary>Does the same for a scene without the menu's greetings, once a run.</summary>
public sealed class DailyRewardCheckAndShow : Component
{
    private static bool isChecked;

    static DailyRewardCheckAndShow() => Statics.OnReset(() => isChecked = false);

    /// <summary>In seconds.</summary>
    public float delayShow { get; init; }

    protected override void OnWake()
    {
        if (!isChecked) SceneTransitioner.EventStaticOnce.onTransitionEnd += OnTransitionEnd;
    }

    protected override void OnDestroyed() => SceneTransitioner.EventStaticOnce.onTransitionEnd -= OnTransitionEnd;

    private void OnTransitionEnd(string sceneName)
    {
        isChecked = true;
        this.RunLater(delayShow, () =>
        {
            DailyRewardDI.CheckAndResetCycle();
            if (DailyRewardDI.IsCanReceiveToday()) PopupDailyRewardManager.OpenStatic();
        }, true);
    }
}
