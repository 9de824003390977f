using System.Collections;

namespace Vantoria.Shop;

/// <summary>Fills the piggy bank after each first win of a level, and offers its gems once a run while it is full.</summary>
public static class PiggyBankShower
{
    public const int minLevelShow = 4;

    private static readonly LimitedShowing Full = new(1);

    private static bool IsOpen => CampaignLevelDI.MaxLevelCompleted >= minLevelShow;

    /// <summary>Part of what a first win brings; the popup comes later.</summary>
    public static void PlusProgressWithWin()
    {
        if (IsOpen) PiggyBankDI.PlusProgressWithWin();
    }

    public static WaitTokenBase? CheckAndShowAndPlusProgress()
    {
        if (!IsOpen) return null;
        PiggyBankDI.CheckAndResetIfExpirationOrPurchased();
        if (PiggyBankDI.IsPurchased) return null;
        var wasFullBefore = PiggyBankDI.IsFullProgress && !PiggyBankDI.HasUnshownProgress;
        return wasFullBefore ? Full.Show(() => PopupPiggyBankMain.OpenStatic().ViewAnim) : Shower.Run(Fill());
    }

    private static IEnumerator Fill()
    {
        yield return Shower.WaitUntilClosed(PopupPiggyBankPlusProgress.OpenAndPlusProgressStatic().ViewAnim);
        // The one may lead to the other, and that to what was bought.
        yield return Shower.WaitUntilClosed(PopupPiggyBankMain.viewName);
        yield return Shower.WaitUntilClosed("popup rewards received");
    }
}
