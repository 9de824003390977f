using System.Collections;

namespace Vantoria.Shop;

/// <summary>Hands over what <see cref="VipDailyRewardShower"/> does, for a scene without the menu's showers, once it is there and no popup is open.</summary>
public sealed class VipDailyRewardChecker : Component
{
    /// <summary>In seconds.</summary>
    public float delayShow { get; init; } = 0.1f;

    public void CheckAndOpenPopup()
    {
        if (!VipDI.IsReceivedDailyRewardToday() && VipDI.GetLevelReceiveDailyRewardToday() > 0) StartRoutine(WaitAndGive());
    }

    protected override void OnWake() => SceneTransitioner.EventStaticOnce.onTransitionEnd += OnTransitionEnd;

    protected override void OnDestroyed() => SceneTransitioner.EventStaticOnce.onTransitionEnd -= OnTransitionEnd;

    private void OnTransitionEnd(string sceneName) => this.RunLater(delayShow, CheckAndOpenPopup, true);

    private static IEnumerator WaitAndGive()
    {
        while (!ViewQueue.IsQueueEmpty("default")) yield return new WaitRealSeconds(0.2f);
        VipDailyRewardShower.Give();
    }
}
