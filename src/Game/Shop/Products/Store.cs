using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.Shop;

public enum PurchaseStatus { Bought, Cancelled, Failed }

/// <summary>How a purchase ended.</summary>
/// <param name="listPlussed">What the player got, for the screen to show. Empty unless he bought, and for what is no item.</param>
public sealed record PurchaseResult(PurchaseStatus status, List<GameItem> listPlussed)
{
    public bool IsBought => status == PurchaseStatus.Bought;
}

/// <summary>Whoever takes the money.</summary>
public interface IStore
{
    /// <summary>Answers once the player has paid, or will not.</summary>
    /// <param name="goods">To show him; granting them is not the store's business.</param>
    WaitToken<PurchaseStatus> Pay(ProductRow product, ProductGoods goods);
}

/// <summary>The one door to everything that costs real money.</summary>
public static class Store
{
    private static bool isBuying;
    private static IStore? current;

    static Store() => Statics.OnReset(() => (isBuying, current) = (false, null));

    /// <summary>The one that the settings name, unless another was set.</summary>
    public static IStore Current { get => current ??= StoreSetting.Choose(); set => current = value; }

    /// <summary>Opens the way here to the screens below.</summary>
    public static void Install()
    {
        StoreHooks.priceOf = productId => ProductTable.GetPriceTextByProductId(productId);
        StoreHooks.isBought = async productId => (await Buy(productId)).Result.IsBought;
    }

    /// <summary>
    /// Asks the player for the money, and grants the goods once it is paid. Always answers with a result; what stands in the way
    /// is told to the player here. While one purchase runs, a second one counts as cancelled.
    /// </summary>
    public static WaitToken<PurchaseResult> Buy(string productId)
    {
        if (isBuying) return Ended(PurchaseStatus.Cancelled);
        if (ProductTable.GetRowByProductId(productId) is not { } product || ProcessPurchase.GoodsOf(productId) is not { IsKnown: true } goods)
        {
            Log.Error($"\"{productId}\" cannot be sold: the catalogue lacks it, no offer is sold as this product, or an item in it is unknown.");
            return Refuse("da co loi xay ra, thu lai sau");
        }
        // Otherwise the player would pay twice, for goods that most likely fail again.
        if (PaidPurchases.IsWaiting(product.ProductId)) return Refuse("purchase comes later");
        if (goods.isOwned) return Refuse("already yours");
        if (SaveGame.IsWritingFailing) return Refuse("tien trinh khong duoc luu");

        WaitToken<PurchaseStatus>? asked = null;
        if (!SafeCall.Run(() => asked = Current.Pay(product, goods))) return Refuse("da co loi xay ra, thu lai sau");
        isBuying = true;
        var answer = new WaitToken<PurchaseResult>();
        asked!.OnFinish(payment =>
        {
            isBuying = false;
            var result = new PurchaseResult(PurchaseStatus.Failed, []);
            SafeCall.Run(() => result = Finish(product.ProductId, payment.HasResulted ? payment.Result : PurchaseStatus.Failed));
            answer.SetResult(result);
        });
        return answer;
    }

    /// <summary>As <see cref="Buy"/>, and shows the player what he got.</summary>
    public static WaitToken<PurchaseResult> BuyAndShow(string productId) => Buy(productId).OnFinish(purchase =>
    {
        if (!purchase.Result.IsBought) return;
        ShopSounds.Bought.Play();
        if (purchase.Result.listPlussed is not { Count: > 0 } got) return;
        if (ProcessPurchase.GoodsOf(productId)?.name is { } name)
            PopupRewardsReceivedManager.Instance.SetTitleOnce(LocalizationManager.GetText(name, TextGroup.Name));
        PopupRewardsReceivedManager.Instance.Show(got, canWatchAdsToX: false);
    });

    private static PurchaseResult Finish(string productId, PurchaseStatus status)
    {
        if (status == PurchaseStatus.Bought)
        {
            if (PaidPurchases.GrantNew(productId) is { } got) return new(status, got);
            ToastMultiple.Show_L_UI("purchase comes later");
            return new(PurchaseStatus.Failed, []);
        }
        if (status == PurchaseStatus.Failed) ToastMultiple.Show_L_UI("da co loi xay ra, thu lai sau");
        GlobalStream.Store.onPurchase.Emit(new(productId, false));
        return new(status, []);
    }

    private static WaitToken<PurchaseResult> Refuse(string why)
    {
        ShopSounds.Refused.Play();
        ToastMultiple.Show_L_UI(why);
        return Ended(PurchaseStatus.Failed);
    }

    private static WaitToken<PurchaseResult> Ended(PurchaseStatus status) => WaitToken<PurchaseResult>.CreateHasResulted(new(status, []));
}
