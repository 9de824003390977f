using System.Collections;

namespace Vantoria.Shop;

/// <summary>
/// Adds gems to the piggy bank when the player wins a campaign level for the first time on a difficulty. If the bank was already full, opens the
/// popup in which the player can buy its gems, at most once per session.
/// </summary>
public static class PiggyBankShower
{
    public const int minLevelShow = 4;

    private static readonly LimitedShowing FullBankOffer = new(1);

    private static bool IsUnlocked => CampaignLevelDI.MaxLevelCompleted >= minLevelShow;

    /// <summary>
    /// Adds the progress for winning a campaign level for the first time on a difficulty. Called in the save transaction that grants the win's
    /// rewards. The progress is shown later, by <see cref="CheckAndShowAndPlusProgress"/>.
    /// </summary>
    public static void PlusProgressWithWin()
    {
        if (IsUnlocked) PiggyBankDI.PlusProgressWithWin();
    }

    public static WaitTokenBase? CheckAndShowAndPlusProgress()
    {
        if (!IsUnlocked) return null;
        PiggyBankDI.CheckAndResetIfExpirationOrPurchased();
        if (PiggyBankDI.IsPurchased) return null;
        var wasFullBefore = PiggyBankDI.IsFullProgress && !PiggyBankDI.HasUnseenProgress;
        return wasFullBefore ? FullBankOffer.Show(() => PopupPiggyBankMain.OpenStatic().ViewAnim) : Shower.Run(Fill());
    }

    private static IEnumerator Fill()
    {
        yield return Shower.WaitUntilClosed(PopupPiggyBankPlusProgress.OpenAndPlusProgressStatic().ViewAnim);
        // The progress popup can open the main popup, which in turn can open the rewards popup. Wait for both.
        yield return Shower.WaitUntilClosed(PopupPiggyBankMain.viewName);
        yield return Shower.WaitUntilClosed("popup rewards received");
    }
}
