using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>Panel that sells a locked ship, with a button for each type of price.</summary>
public sealed class UnlockShipUI : Component
{
    private const string Where = "unlock ship";

    private readonly Dictionary<string, int> prices = [];
    private string productId = "";
    private Disposable? disposable;

    /// <summary>Localised title in which {0} is the ship's name.</summary>
    public required TextLabelLocalization textTitle { get; init; }

    public required ButtonBuyRequireLevel buttonBuyWithCoin { get; init; }
    public required ButtonBuyRequireLevel buttonBuyWithGem { get; init; }
    public required ButtonBuyRequireLevel buttonBuyWithFragment { get; init; }
    public required ButtonBuyRequireLevel buttonBuyWithIAP { get; init; }

    public string currentShipId { get; private set; } = "";

    public void InactiveAllButtonBuy()
    {
        foreach (var button in (ReadOnlySpan<ButtonBuyRequireLevel>)[buttonBuyWithCoin, buttonBuyWithGem, buttonBuyWithFragment, buttonBuyWithIAP])
            button.Object.Active = false;
    }

    public void SetShipId(string shipId)
    {
        currentShipId = shipId;
        InactiveAllButtonBuy();
        prices.Clear();
        productId = "";
        textTitle.SetParameters(GameItemTable.GetName(shipId));
        foreach (var option in ShipTable.GetRowByIdWithLog(shipId)?.ListPriceData ?? [])
        {
            switch (option.priceData)
            {
                case PriceData_GameItem price when GetButton(price.gameItemId) is { } button:
                    prices[price.gameItemId] = (int)price.amount;
                    button.ShowPrice(price, option.requiredLevel);
                    break;
                case PriceData_GameItem price:
                    Log.Error("Chưa code mua với gameItemID này: " + price.gameItemId);
                    break;
                case PriceData_IAP price:
                    ShowStorePrice(price.productId, option.requiredLevel);
                    break;
                default:
                    Log.Error("Chưa code unlock ship với priceType này: " + option.priceData.priceType);
                    break;
            }
        }
    }

    protected override void OnWake()
    {
        buttonBuyWithCoin.ButtonAttached.Clicked.Add(() => Buy(GameItemIdCommon.coin, "button unlock"));
        buttonBuyWithGem.ButtonAttached.Clicked.Add(() => Buy(GameItemIdCommon.gem, "unlock with gem"));
        buttonBuyWithFragment.ButtonAttached.Clicked.Add(() => Buy(GameItemIdCommon.fragment, "unlock with fragment"));
        buttonBuyWithIAP.ButtonAttached.BindPurchase(BuyForMoney, this);
    }

    protected override void OnEnabled() => disposable = Holdings.OfPlayer.Listen(() =>
    {
        if (currentShipId.Length > 0) SetShipId(currentShipId);
    });

    protected override void OnDisabled() => disposable?.Dispose();

    private static void ShowUnlockedToast() => ToastMultiple.Show_L_UI("unlock ship success");

    /// <summary>Shows the price in real money, for which the ship can be bought before the player reaches the required level.</summary>
    private void ShowStorePrice(string productId, int requiredLevel)
    {
        if (StoreHooks.priceOf is not { } priceOf) return;
        this.productId = productId;
        buttonBuyWithIAP.SetPriceText(priceOf(productId));
        buttonBuyWithIAP.SetRequiredLevel(requiredLevel, CampaignLevelDI.MaxLevelCompleted);
        buttonBuyWithIAP.SetIsCanBuy(true);
        buttonBuyWithIAP.Object.Active = true;
    }

    private ButtonBuyRequireLevel? GetButton(string itemId) => itemId switch
    {
        GameItemIdCommon.coin => buttonBuyWithCoin,
        GameItemIdCommon.gem => buttonBuyWithGem,
        GameItemIdCommon.fragment => buttonBuyWithFragment,
        _ => null,
    };

    private async Task BuyForMoney()
    {
        if (productId.Length == 0) Log.Error("Mua bằng IAP mà không có productId");
        else if (StoreHooks.isBought is { } isBought && await isBought(productId)) ShowUnlockedToast();
    }

    private void Buy(string itemId, string reason)
    {
        var ship = currentShipId;
        if (HangarPurchase.TryBuy([new(itemId, prices[itemId])], () => ShipDI.UnlockShip(ship), Where, reason))
            ShowUnlockedToast();
    }
}
