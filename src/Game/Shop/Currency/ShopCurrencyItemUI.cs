using Nimbrel.Globalization;
using Nimbrel.SaveGameSystem;
using Nimbrel.ToastSystem;
using Nimbrel.UI;

namespace Vantoria.Shop;

/// <summary>UI of one offer in the currency shop. Hidden if its price type is not supported.</summary>
public abstract class ShopCurrencyItemUI : Component
{
    public required Image imageIcon { get; init; }
    public required Label textAmount { get; init; }

    /// <summary>Id of the table row. Set by the list that owns the cell.</summary>
    public string packId { get; set; } = "";

    protected ShopCurrencyRow? Row => ShopCurrencyTable.GetRowByIdWithLog(packId);

    protected string Reason => "buy pack: " + packId;

    public void UpdateUI()
    {
        if (Row is not { } row) return;
        imageIcon.Sprite = row.Icon;
        textAmount.Text = StringFormat.Amount(row.Item.amount);
        if (!ShowPrice(row.Price)) Object.Active = false;
    }

    /// <summary>Shows the price. Logs an error and returns false if the price type is not supported.</summary>
    protected abstract bool ShowPrice(PriceData? price);

    protected static bool RejectPrice(PriceData? price)
    {
        Log.Error("Chưa code mua coin bằng priceType này: " + (price?.priceType ?? PriceType.Null));
        return false;
    }

    protected static void ShowBought(GameItem item)
    {
        ShopSounds.Bought.Play();
        PopupRewardsReceivedManager.Instance.Show(item, canWatchAdsToX2: false);
    }
}

/// <summary>UI of an offer that sells coins for gems.</summary>
public sealed class ShopCurrencyCoinItemUI : ShopCurrencyItemUI
{
    private const string Where = "shop currency coin";

    public required Button buttonBuyWithGem { get; init; }
    public required Label textPriceGem { get; init; }

    protected override void OnWake()
    {
        // The popup with the bought coins covers this button, and can be closed by a click in the same place.
        buttonBuyWithGem.InputDelaySeconds = StoreHooks.PurchaseDelaySeconds;
        buttonBuyWithGem.Clicked.Add(ButtonBuyWithGem_OnClick);
    }

    protected override bool ShowPrice(PriceData? price)
    {
        if (price is not PriceData_GameItem gems) return RejectPrice(price);
        textPriceGem.Text = StringFormat.Amount(gems.amount);
        if (gems.gameItemId == GameItemIdCommon.gem) return true;
        Log.Error("Chưa code mua coin bằng gameItem này: " + gems.gameItemId);
        return false;
    }

    private void ButtonBuyWithGem_OnClick()
    {
        if (Row is not { Price: PriceData_GameItem price } row) return;
        var payment = SaveGame.Default.Change(() =>
        {
            var transaction = MoneyDI.MinusGem(price.amount, Where, Reason);
            if (transaction.result == TransactionResult.Success) MoneyDI.PlusCoin(row.Item.amount, Where, Reason);
            return transaction;
        });
        if (payment.result == TransactionResult.Success)
        {
            ShowBought(row.Item);
            return;
        }
        ShopSounds.Refused.Play();
        MoneyDI.NotifyGemTransactionInfo(payment, notifyWhenSuccess: false);
    }
}

/// <summary>UI of an offer that sells gems for real money or for watching a video.</summary>
public sealed class ShopCurrencyGemItemUI : ShopCurrencyItemUI
{
    public const int maxBuyWithAdsPerDay = 5;

    private const string Where = "shop currency gem";

    public required Button buttonBuyWithIap { get; init; }
    public required Label textPriceIap { get; init; }
    public required Button buttonBuyWithAds { get; init; }
    public required GreyEffect buttonBuyWithAdsGreyEffect { get; init; }

    /// <summary>Shows how many purchases with ads are left today, for example "3/5" if 3 of 5 are left.</summary>
    public required Label textAdsWatched { get; init; }

    private int BoughtToday => PriceAdsDI.GetNumberOfTimesPurchased(GetKeyPriceAds());

    /// <summary>Returns the save key under which today's purchases of this offer with ads are counted.</summary>
    public string GetKeyPriceAds() => "shop_currency/gem/" + packId;

    protected override void OnWake()
    {
        buttonBuyWithIap.BindPurchase(BuyWithMoney, this);
        buttonBuyWithAds.Clicked.Add(() => AsyncRoutine.Start(BuyWithAds, this));
        TimeOnlineDI.onResetDay.SubscribeUntilDestroy(UpdateUI, this);
    }

    protected override bool ShowPrice(PriceData? price)
    {
        (buttonBuyWithIap.Object.Active, buttonBuyWithAds.Object.Active) = (price is PriceData_IAP, price is PriceData_Ads);
        switch (price)
        {
            case PriceData_IAP iap:
                textPriceIap.Text = ProductTable.GetPriceTextByProductId(iap.productId);
                return true;
            case PriceData_Ads:
                UpdateButtonBuyWithAds();
                return true;
            default: return RejectPrice(price);
        }
    }

    private void UpdateButtonBuyWithAds()
    {
        var left = Math.Max(0, maxBuyWithAdsPerDay - BoughtToday);
        textAdsWatched.Text = $"{left}/{maxBuyWithAdsPerDay}";
        buttonBuyWithAdsGreyEffect.IsGrey = left == 0;
    }

    private async Task BuyWithMoney()
    {
        if (Row?.Price is PriceData_IAP price) await Store.BuyAndShow(price.productId);
    }

    private async Task BuyWithAds()
    {
        if (Row is not { } row) return;
        if (BoughtToday >= maxBuyWithAdsPerDay)
        {
            ToastMultiple.Show_L_UI("ban da dat gioi han ngay hom nay");
            return;
        }
        if (!await RewardedVideo.IsWatched(Where, Reason)) return;
        var isGranted = SaveGame.Default.Change(() =>
        {
            // Another video may have finished in the meantime and used up today's limit.
            if (BoughtToday >= maxBuyWithAdsPerDay) return false;
            MoneyDI.PlusGem(row.Item.amount, Where, Reason);
            PriceAdsDI.IncreaseNumberOfTimesPurchased(GetKeyPriceAds(), 1);
            return true;
        });
        if (!isGranted) return;
        ShowBought(row.Item);
        if (this.IsAlive()) UpdateButtonBuyWithAds();
    }
}
