using System.Collections;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>Hands over what the player's VIP levels bring each day.</summary>
public static class VipDailyRewardShower
{
    public static WaitToken<bool> CheckAndShow() => Shower.Show(Give);

    /// <summary>Answers the popup that shows it; none when there is nothing today.</summary>
    internal static ViewAnim? Give()
    {
        List<GameItem> got;
        lock (SaveGame.Default)
        {
            if (VipDI.IsReceivedDailyRewardToday() || VipDI.GetLevelReceiveDailyRewardToday() is not (> 0 and var level)) return null;
            VipDI.SetReceivedDailyRewardToday();
            got = GameItemDI.PlusListItem(VipTable.GetTotalDailyRewardToLevel(level), "main menu", "vip daily reward").listPlussed;
        }
        var popup = PopupRewardsReceivedManager.Instance;
        popup.SetTitleKeyOnce("vip reward");
        popup.Show(got, canWatchAdsToX: false);
        return popup.viewAnim;
    }
}

/// <summary>Hands over the same for a scene without the menu's showers, once it is there and no popup is open.</summary>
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
