using Utility;

namespace Vantoria.Shop;

/// <summary>Base class for home screen buttons that open the pack on offer in a pack group.</summary>
public abstract class ButtonShowPackPopup(PackGroup group) : Component
{
    private ShopPackIapRow? row;
    private bool isChecked, isHidden;

    /// <summary>True if a pack is on offer. Can be read before the button is shown.</summary>
    public bool IsOffered
    {
        get
        {
            if (!isChecked || Record is { StopTime: not null }) CheckAndSetActive();
            return !isHidden;
        }
    }

    /// <summary>Id of the pack on offer. Null if there is none.</summary>
    public string? PackId => row?.PackId;

    /// <summary>End of the running offer, or null. An offer starts when its popup or banner is first seen.</summary>
    public DateTime? EndOfOffer => Record is { IsRunning: true } pack ? pack.ExpirationTime : null;

    /// <summary>Discount of the offer in percent.</summary>
    public int Discount => row is null ? 0 : row.DiscountPercent;

    private PackSgData? Record => row is null ? null : ShopPackIapDI.GetPackSgData(row.PackId);

    public void CheckAndSetActive()
    {
        isChecked = true;
        if ((row = isHidden ? null : group.Available) is null) Hide();
    }

    public void Button_OnClick()
    {
        CheckAndSetActive();
        if (!isHidden) group.OpenAvailable();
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

    // A hidden button stays hidden until the menu is reloaded.
    private void Hide()
    {
        (isHidden, row) = (true, null);
        Object.Active = false;
    }
}

/// <summary>The home screen's button for the starter pack. Hidden once the player owns the pack's ship.</summary>
public sealed class ButtonShowStarterPackPopup() : ButtonShowPackPopup(PackGroup.Starter)
{
    /// <summary>Animation that plays once each time the button appears. Then <see cref="iconIdle"/> takes its place.</summary>
    public SpriteSheetRunner? iconStart;

    public SceneObject? iconIdle;

    protected override void OnWake()
    {
        base.OnWake();
        ShipDI.onUnlockShip.SubscribeUntilDestroy(_ => CheckAndSetActive(), this);
    }

    protected override void OnEnabled()
    {
        iconStart?.Object.Active = false;
        iconIdle?.Active = false;
    }

    protected override void OnUpdate()
    {
        if (iconStart is null || iconIdle is not { Active: false }) return;
        // Wait for the loading view to close, because it hides the button.
        if (!iconStart.Object.Active) iconStart.Object.Active = Scenes.Find<SceneTransitioner>() is not { viewAnimAttached.IsClosed: false };
        else if (!iconStart.IsRunning) (iconStart.Object.Active, iconIdle.Active) = (false, true);
    }
}

public sealed class ButtonShowSalePackPopup() : ButtonShowPackPopup(PackGroup.Sale);

public sealed class ButtonShowHotSalePopup() : ButtonShowPackPopup(PackGroup.HotSale);
