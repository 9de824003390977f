using System.Collections;

namespace Vantoria.Shop;

/// <summary>Adds gems to the piggy bank after a win. If it is already full, offers its gems for sale.</summary>
public static class PiggyBankShower
{
    public const int minLevelShow = 4;

    private static bool IsUnlocked => CampaignLevelDI.MaxLevelCompleted >= minLevelShow;

    /// <summary>Adds the progress for a win. <see cref="CheckAndShowAndPlusProgress"/> shows it later, but does not add it again.</summary>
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
        return wasFullBefore ? Shower.Show(() => PopupPiggyBankMain.OpenStatic().ViewAnim) : Shower.Run(Fill());
    }

    private static IEnumerator Fill()
    {
        yield return Shower.WaitUntilClosed(PopupPiggyBankPlusProgress.OpenAndPlusProgressStatic().ViewAnim);
        // The progress popup can open the main popup, which can open the rewards popup.
        yield return Shower.WaitUntilClosed(PopupPiggyBankMain.viewName);
        yield return Shower.WaitUntilClosed("popup rewards received");
    }
}
