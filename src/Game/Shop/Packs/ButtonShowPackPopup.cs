namespace Vantoria.Shop;

/// <summary>Home's way to the pack that is offered now. Once it has gone it does not come back before the menu is made anew.</summary>
public abstract class ButtonShowPackPopup(PackGroup group) : Component
{
    private ShopPackIapRow? row;
    private bool isKnown, isGone;

    /// <summary>Whether there is something to offer. To be asked as often as one likes, also before the button is first shown.</summary>
    public bool IsOffered
    {
        get
        {
            if (!isKnown || Record is { StopTime: not null }) CheckAndSetActive();
            return !isGone;
        }
    }

    /// <summary>The pack that is offered; none when there is none.</summary>
    public string? PackId => row?.PackId;

    /// <summary>None before the player has first seen the pack: a look at the button starts nothing.</summary>
    public DateTime? EndOfOffer => Record is { IsRunning: true } pack ? pack.ExpirationTime : null;

    /// <summary>By how much the offer is cheaper, in percent.</summary>
    public int Discount => row is null ? 0 : row.DiscountPercent;

    private PackSgData? Record => row is null ? null : ShopPackIapDI.GetPackSgData(row.PackId);

    public void CheckAndSetActive()
    {
        isKnown = true;
        if ((row = isGone ? null : group.Available) is null) Hide();
    }

    public void Button_OnClick()
    {
        CheckAndSetActive();
        if (!isGone) group.OpenAvailable();
    }

    protected override void OnWake()
    {
        ShopPackIapDI.onPackPurchased.SubscribeUntilDestroy(OnPackPurchased, this);
        GlobalStream.Store.onPurchase.SubscribeUntilDestroy(OnAfterPurchase, this);
    }

    private void OnPackPurchased(string packId)
    {
        if (ShopPackIapTable.GetPackGroupById(packId) == group.Id) Hide();
    }

    private void OnAfterPurchase(PurchaseInfo purchase)
    {
        if (purchase.success) CheckAndSetActive();
    }

    private void Hide()
    {
        (isGone, row) = (true, null);
        Object.Active = false;
    }
}

/// <summary>Goes when the player gets the ship in the pack by other means.</summary>
public sealed class ButtonShowStarterPackPopup() : ButtonShowPackPopup(PackGroup.Starter)
{
    protected override void OnWake()
    {
        base.OnWake();
        ShipDI.onUnlockShip.SubscribeUntilDestroy(_ => CheckAndSetActive(), this);
    }
}

public sealed class ButtonShowSalePackPopup() : ButtonShowPackPopup(PackGroup.Sale);

public sealed class ButtonShowHotSalePopup() : ButtonShowPackPopup(PackGroup.HotSale);
