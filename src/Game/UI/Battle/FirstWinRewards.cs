namespace Vantoria.UI;

/// <summary>Shows the items that the first win of a level gave besides the coins.</summary>
public static class FirstWinRewards
{
    public static WaitToken<bool>? CheckAndShow(WinInfo win) => win.firstWinReward.Count == 0 ? null : Shower.Show(() =>
    {
        var popup = PopupRewardsReceivedManager.Instance;
        popup.Show(win.firstWinReward, canWatchAdsToX: false);
        return popup.viewAnim;
    });
}
