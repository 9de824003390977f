using System.Collections;

namespace Vantoria.UI;

/// <summary>After the first win of a level the player sees what it brought besides the coins.</summary>
public static class FirstWinRewards
{
    public static void AutoInstall() => BattleExits.afterWin.Add(Show);

    private static IEnumerator? Show(WinInfo win) => win.firstWinReward.Count > 0 ? ShowUntilClosed(win.firstWinReward) : null;

    private static IEnumerator ShowUntilClosed(List<GameItem> rewards)
    {
        var popup = PopupRewardsReceivedManager.Instance;
        popup.Show(rewards, canWatchAdsToX: false);
        while (popup.IsAlive() && !popup.IsClosed) yield return null;
    }
}
