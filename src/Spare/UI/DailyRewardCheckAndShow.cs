namespace Vantoria.UI;

/// <summary>Opens the login rewards once per session if today's reward is unclaimed.</summary>
public sealed class DailyRewardCheckAndShow : Component
{
    private static bool isChecked;

    static DailyRewardCheckAndShow() => Statics.OnReset(() => isChecked = false);

    /// <summary>Seconds between the end of the scene transition and the check for a reward.</summary>
    public float delayShow { get; init; }

    protected override void OnWake()
    {
        if (!isChecked) SceneTransitioner.EventStaticOnce.onTransitionEnd += OnTransitionEnd;
    }

    protected override void OnDestroyed() => SceneTransitioner.EventStaticOnce.onTransitionEnd -= OnTransitionEnd;

    private void OnTransitionEnd(string sceneName)
    {
        isChecked = true;
        this.RunAfterDelay(delayShow, () =>
        {
            DailyRewardDI.CheckAndResetCycle();
            if (DailyRewardDI.IsCanReceiveToday()) PopupDailyRewardManager.OpenStatic();
        }, true);
    }
}
