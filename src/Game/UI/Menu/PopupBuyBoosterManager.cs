using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>Popup that sells one booster for coins.</summary>
public sealed class PopupBuyBoosterManager : Component
{
    private const string Where = "popup buy booster", Reason = "buy booster";
    private string boosterId = "";

    public required ViewAnim viewAnim { get; init; }
    public required Button buttonBuyWithCoin { get; init; }
    public required Label textPriceCoin { get; init; }
    public required Image imageBoosterIcon { get; init; }
    public required Label textName { get; init; }

    /// <summary>Label that says what the booster does.</summary>
    public Label? textEffect { get; init; }

    public ViewAnim ViewAnim => viewAnim;

    public static PopupBuyBoosterManager Show(string boosterId)
    {
        var popup = ViewResources.Instance.Require<PopupBuyBoosterManager>("popup buy booster");
        popup.ShowForBooster(boosterId);
        return popup;
    }

    public void ShowForBooster(string boosterId)
    {
        this.boosterId = boosterId;
        imageBoosterIcon.Sprite = GameItemTable.GetIcon(boosterId);
        textName.Text = GameItemTable.GetName(boosterId);
        textEffect?.Text = LocalizationManager.GetText(GameItemTable.GetKeyName(boosterId), TextGroup.Description) ?? "";
        textPriceCoin.Text = StringFormat.Amount(BoosterTable.GetPriceCoin(boosterId));
        viewAnim.Open();
    }

    protected override void OnWake() => buttonBuyWithCoin.Clicked.Add(Buy);

    private void Buy()
    {
        // Ignore a second tap while the popup is closing.
        if (!viewAnim.IsOpen) return;
        var price = BoosterTable.GetPriceCoin(boosterId);
        if (price == 0)
        {
            ToastMultiple.Show_L_UI("da co loi xay ra, thu lai sau");
            return;
        }
        var isPaid = CoinPurchase.TryBuy(price, new GameItem(boosterId, 1f), Where, Reason);
        viewAnim.Close();
        CoinPurchase.ShowOutcome(isPaid, new GameItem(boosterId, 1f));
    }
}

/// <summary>Popup that sells tickets. Most ships need one ticket for each battle.</summary>
public sealed class PopupBuyTicketUseShipManager : Component
{
    private const string Where = "popup buy ticket use ship";
    private string shipId = "";

    /// <summary>Number of ship tickets that the player gets for each purchase.</summary>
    public int amountPerBuy { get; init; } = 1;

    public required ViewAnim viewAnim { get; init; }
    public required Image imageIcon { get; init; }
    public required Label textAmount { get; init; }
    public required Button buttonBuy { get; init; }
    public required Label textPrice { get; init; }

    public ViewAnim ViewAnim => viewAnim;

    public static PopupBuyTicketUseShipManager OpenStatic(string shipId)
    {
        var popup = ViewResources.Instance.Require<PopupBuyTicketUseShipManager>("popup buy ticket use ship");
        popup.Open(shipId);
        return popup;
    }

    public void Open(string shipId)
    {
        if (ShipTable.GetRowByIdWithLog(shipId) is not { } row) return;
        this.shipId = shipId;
        imageIcon.Sprite = row.Icon;
        textAmount.Text = amountPerBuy.ToString();
        textPrice.Text = StringFormat.Amount(row.TicketUsePrice);
        viewAnim.Open();
    }

    protected override void OnWake() => buttonBuy.Clicked.Add(Buy);

    private void Buy()
    {
        if (!viewAnim.IsOpen || ShipTable.GetRowByIdWithLog(shipId) is not { } row) return;
        var ticket = new GameItem(row.TicketUseId, amountPerBuy);
        var isPaid = CoinPurchase.TryBuy(row.TicketUsePrice, ticket, Where, "button buy");
        viewAnim.Close();
        CoinPurchase.ShowOutcome(isPaid, ticket);
    }
}

/// <summary>Buys an item for coins. Shared by the popups that sell boosters and tickets.</summary>
internal static class CoinPurchase
{
    /// <summary>Buys the item. Call this before closing the popup, because its close listeners expect the player to own the item.</summary>
    public static bool TryBuy(int price, GameItem goods, string where, string reason) =>
        Purchase.TryBuy([new(GameItemIdCommon.coin, price)], () => GameItemDI.PlusItem(goods.id, goods.amount, where, reason).success, where, reason);

    public static void ShowOutcome(bool isPaid, GameItem goods)
    {
        if (!isPaid)
        {
            PopupAskGetMore.ShowForMoney(MoneyType.Coin);
            return;
        }
        ShopSounds.Bought.Play();
        PopupRewardsReceivedManager.Instance.Show(goods, canWatchAdsToX2: false);
    }
}
