namespace Vantoria.UI;

/// <summary>As <see cref="DailyRewardShower"/>, for a scene without the menu's greetings, once a run.</summary>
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
