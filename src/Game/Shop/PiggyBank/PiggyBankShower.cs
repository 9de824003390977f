using System.Collections;

namespace Vantoria.Shop;

/// <summary>Fills the piggy bank after each first win of a level, and offers its gems while it is full.</summary>
public static class PiggyBankShower
{
    public const int minLevelShow = 4;

    public static WaitToken? CheckAndShowAndPlusProgress()
    {
        if (CampaignLevelDI.MaxLevelCompleted < minLevelShow) return null;
        PiggyBankDI.CheckAndResetIfExpirationOrPurchased();
        return PiggyBankDI.IsPurchased ? null : Shower.Run(Show());
    }

    private static IEnumerator Show()
    {
        yield return Shower.UntilClosed(PiggyBankDI.IsFullProgress
            ? PopupPiggyBankMain.OpenStatic().ViewAnim
            : PopupPiggyBankPlusProgress.OpenAndPlusProgressStatic().ViewAnim);
        // The one may lead to the other, and that to what was bought.
        yield return Shower.UntilClosed(PopupPiggyBankMain.viewName);
        yield return Shower.UntilClosed("popup rewards received");
    }
}
