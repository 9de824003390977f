using Nimbrel.SaveGameSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.Shop;

public enum PurchaseStatus { Bought, Cancelled, Failed }

/// <param name="listPlussed">The items granted, for display. Empty if there are none.</param>
public sealed record PurchaseResult(PurchaseStatus status, List<GameItem> listPlussed)
{
    public bool IsBought => status == PurchaseStatus.Bought;
}

/// <summary>A payment provider.</summary>
public interface IStore
{
    /// <summary>Asks the player to pay, and returns the outcome.</summary>
    /// <param name="goods">For display only. The caller grants them.</param>
    WaitToken<PurchaseStatus> Pay(ProductRow product, ProductGoods goods);
}

/// <summary>Handles all purchases with real money.</summary>
public static class Store
{
    /// <summary>Disk space that is kept free during a payment. Otherwise, the disk could be too full to save the purchase.</summary>
    private const int ReservedBytes = 1 << 20;

    private static bool isBuying;
    private static IStore? current;

    static Store() => Statics.OnReset(() => (isBuying, current) = (false, null));

    /// <summary>The payment provider named in the settings, unless another one was set.</summary>
    public static IStore Current { get => current ??= StoreSetting.Choose(); set => current = value; }

    /// <summary>Connects the buy buttons of all screens to this store.</summary>
    public static void Install()
    {
        StoreHooks.priceOf = productId => ProductTable.GetPriceTextByProductId(productId);
        StoreHooks.isBought = async productId => (await Buy(productId)).Result.IsBought;
    }

    /// <summary>Takes the payment and grants the items. The returned token always finishes, even if the purchase fails.</summary>
    public static WaitToken<PurchaseResult> Buy(string productId)
    {
        if (isBuying) return Ended(PurchaseStatus.Cancelled);
        if (ProductTable.GetRowByProductId(productId) is not { } product || ProcessPurchase.GoodsOf(productId) is not { IsKnown: true } goods)
        {
            Log.Error($"\"{productId}\" cannot be sold: the catalogue lacks it, no offer is sold as this product, or an item in it is unknown.");
            return Reject("da co loi xay ra, thu lai sau");
        }
        // Do not take a second payment while the items of an earlier one are still to be granted.
        if (PaidPurchases.IsWaiting(product.ProductId)) return Reject("purchase comes later");
        if (goods.isOwned) return Reject("already yours");
        FileStream? reserved = null;
        if (SaveGame.IsWritingFailing || !SafeCall.Run(() => reserved = ReserveSpace())) return Reject("tien trinh khong duoc luu");

        WaitToken<PurchaseStatus>? asked = null;
        if (!SafeCall.Run(() => asked = Current.Pay(product, goods)))
        {
            reserved!.Dispose();
            return Reject("da co loi xay ra, thu lai sau");
        }
        isBuying = true;
        var answer = new WaitToken<PurchaseResult>();
        asked!.OnFinish(payment =>
        {
            isBuying = false;
            reserved!.Dispose();
            var result = new PurchaseResult(PurchaseStatus.Failed, []);
            SafeCall.Run(() => result = Finish(product.ProductId, payment.HasResulted ? payment.Result : PurchaseStatus.Failed));
            answer.SetResult(result);
        });
        return answer;
    }

    /// <summary>Like <see cref="Buy"/>, but also shows the granted items to the player.</summary>
    public static WaitToken<PurchaseResult> BuyAndShow(string productId) => Buy(productId).OnFinish(purchase =>
    {
        if (!purchase.Result.IsBought) return;
        ShopSounds.Bought.Play();
        if (purchase.Result.listPlussed is { Count: > 0 } got) PopupRewardsReceivedManager.Instance.Show(got, canWatchAdsToX: false);
    });

    /// <summary>Creates a file that takes up the space until it is closed. Throws if the disk is too full.</summary>
    private static FileStream ReserveSpace()
    {
        var file = new FileStream(Path.Combine(App.DataFolder, "payment"), new FileStreamOptions
        {
            Mode = FileMode.Create, Access = FileAccess.Write, PreallocationSize = ReservedBytes, Options = FileOptions.DeleteOnClose,
        });
        // On Unix, a file deleted now keeps its space until it is closed. Otherwise, it would be left behind if the game ended during the payment.
        if (!OperatingSystem.IsWindows()) File.Delete(file.Name);
        return file;
    }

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

    private static WaitToken<PurchaseResult> Reject(string why)
    {
        ShopSounds.Refused.Play();
        ToastMultiple.Show_L_UI(why);
        return Ended(PurchaseStatus.Failed);
    }

    private static WaitToken<PurchaseResult> Ended(PurchaseStatus status) => WaitToken<PurchaseResult>.CreateHasResulted(new(status, []));
}
