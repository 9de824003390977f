using System.Collections;

namespace Vantoria.UI;

/// <summary>Shows the items that the player gets for winning a level for the first time.</summary>
public static class FirstWinRewards
{
    /// <summary>Real seconds before the popup opens, so that players can enjoy the stars and coins of the win popup first.</summary>
    private const float DelaySeconds = 1.3f;

    public static WaitTokenBase? CheckAndShow(WinInfo win) => win.firstWinReward.Count == 0 ? null : Shower.Run(Show(win.firstWinReward));

    private static IEnumerator Show(List<GameItem> items)
    {
        yield return new WaitRealSeconds(DelaySeconds);
        yield return Shower.WaitUntilNoPopup();
        var popup = PopupRewardsReceivedManager.Instance;
        popup.Show(items, canWatchAdsToX: false);
        yield return Shower.WaitUntilClosed(popup.viewAnim);
    }
}
