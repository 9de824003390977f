using System.Collections;

namespace Vantoria.Shop;

/// <summary>
/// Adds gems to the piggy bank after the first win of each level. If the bank was already full, offers to sell its gems, at most once per session.
/// </summary>
public static class PiggyBankShower
{
    public const int minLevelShow = 4;

    private static readonly LimitedShowing FullBankOffer = new(1);

    private static bool IsUnlocked => CampaignLevelDI.MaxLevelCompleted >= minLevelShow;

    /// <summary>Adds the progress for a first win. Called in the save transaction that grants the win's rewards. The popup opens later.</summary>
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
