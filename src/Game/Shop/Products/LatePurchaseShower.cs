using Nimbrel.ToastSystem;

namespace Vantoria.Shop;

/// <summary>Shows the items of purchases that could not be granted until the game was restarted.</summary>
public static class LatePurchaseShower
{
    public static WaitToken<bool> CheckAndShow() => Shower.Show(() =>
    {
        if (PaidPurchases.TakeLate() is not { } goods) return null;
        if (goods.Count == 0)
        {
            ToastMultiple.Show_L_UI("purchase arrived");
            return null;
        }
        var popup = PopupRewardsReceivedManager.Instance;
        popup.SetTitleKeyOnce("purchase arrived");
        popup.Show(goods, canWatchAdsToX: false);
        return popup.viewAnim;
    });
}
