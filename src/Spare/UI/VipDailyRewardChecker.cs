using System.Collections;

namespace Vantoria.Shop;

/// <summary>Grants the daily VIP rewards after a scene transition, as soon as no popup is open.</summary>
public sealed class VipDailyRewardChecker : Component
{
    /// <summary>Seconds between the end of the scene transition and the check for a reward.</summary>
    public float delayShow { get; init; } = 0.1f;

    public void CheckAndOpenPopup()
    {
        if (!VipDI.IsReceivedDailyRewardToday() && VipDI.GetLevelReceiveDailyRewardToday() > 0) StartRoutine(WaitAndGive());
    }

    protected override void OnWake() => SceneTransitioner.EventStaticOnce.onTransitionEnd += OnTransitionEnd;

    protected override void OnDestroyed() => SceneTransitioner.EventStaticOnce.onTransitionEnd -= OnTransitionEnd;

    private void OnTransitionEnd(string sceneName) => this.RunAfterDelay(delayShow, CheckAndOpenPopup, true);

    private static IEnumerator WaitAndGive()
    {
        while (!ViewQueue.IsQueueEmpty("default")) yield return new WaitRealSeconds(0.2f);
        VipDailyRewardShower.Give();
    }
}
