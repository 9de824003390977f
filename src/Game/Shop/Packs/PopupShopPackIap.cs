using Nimbrel.LocalizationSystem;
using Nimbrel.UI.UiKitExtra;

namespace Vantoria.Shop;

/// <summary>What a pack holds, what it costs, and how long it is still offered.</summary>
public class PopupShopPackIap : Component, IPackPopup
{
    public required ViewAnim viewAnim { get; init; }
    public required TextLabelLocalization textTitle { get; init; }
    public required ExpirationTimeDisplayer expirationTimeDisplayer { get; init; }
    public required Button buttonBuy { get; init; }
    public required Label textPrice { get; init; }
    public required Label textPriceSale { get; init; }
    public required SceneObject listItemUiContainer { get; init; }
    public required Template<IconAmountUI> itemUiTemplate { get; init; }
    public bool deactivateListItemUiContainerWhenEmpty { get; init; }

    public string packId { get; private set; } = "pack_starter";

    public ViewAnim ViewAnim => viewAnim;

    public void Open(string packId)
    {
        this.packId = packId;
        viewAnim.Open();
    }

    /// <summary>Answers the pack's record; none when it closed the popup, since the pack was never offered.</summary>
    public virtual PackSgData? UpdateUI()
    {
        var (row, pack) = (ShopPackIapTable.GetRowByIdWithLog(packId), ShopPackIapDI.GetPackSgData(packId));
        if (row is null || pack is null)
        {
            Log.Error("Ủa sao mở được popup mà dataModel lại null...");
            viewAnim.Close();
            return null;
        }
        textTitle.SetKey(packId, TextGroup.Name);
        expirationTimeDisplayer.SetExpirationTime(pack.StartTime, row.Duration);
        expirationTimeDisplayer.StartDisplay();
        textPrice.Text = ProductTable.GetPriceTextByProductId(row.IapId);
        textPriceSale.Text = ProductTable.GetPriceTextByProductId(row.IapIdSale);
        LoadListItemUI(row);
        Object.Refresh();
        return pack;
    }

    protected virtual void LoadListItemUI(ShopPackIapRow row)
    {
        listItemUiContainer.ShowItems(itemUiTemplate, row.ListItem);
        listItemUiContainer.Active = row.ListItem.Count > 0 || !deactivateListItemUiContainerWhenEmpty;
    }

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => UpdateUI());
        buttonBuy.Clicked.Add(ButtonBuy_OnClick);
        // What the store is asking for already is still sold.
        expirationTimeDisplayer.onExpired = viewAnim.Close;
    }

    private void Close()
    {
        if (viewAnim.IsAlive()) viewAnim.Close();
    }

    protected virtual void ButtonBuy_OnClick()
    {
        if (!viewAnim.IsOpen || expirationTimeDisplayer.IsExpired || ShopPackIapTable.GetRowByIdWithLog(packId) is not { } row) return;
        Store.BuyAndShow(row.IapIdSale).OnFinish(purchase =>
        {
            if (purchase.Result.IsBought) PopupRewardsReceivedManager.Instance.viewAnim.WaitClose().OnFinish(_ => Close());
        });
    }
}

/// <summary>A pack with one thing above all, which stands by itself and not among the others.</summary>
public sealed class PopupShopPackIapWithMainItem : PopupShopPackIap
{
    public required string mainItemId { get; init; }
    public required Label textMainItemAmount { get; init; }

    protected override void LoadListItemUI(ShopPackIapRow row)
    {
        var others = row.ListItem.FindAll(item => item.id != mainItemId);
        listItemUiContainer.ShowItems(itemUiTemplate, others);
        listItemUiContainer.Active = others.Count > 0;
        var main = row.ListItem.FindLast(item => item.id == mainItemId);
        if (main is null) Log.Error("Không có main item");
        textMainItemAmount.Text = $"{main?.amount ?? 0f:#,##0}";
    }
}

/// <summary>A pack with a ship, which is what one looks at.</summary>
public sealed class PopupShopPackIapWithShip : PopupShopPackIap
{
    public required Image imageShipIcon { get; init; }
    public required TextLabelLocalization textShipName { get; init; }
    public required ProgressBar starProgressor { get; init; }

    protected override void LoadListItemUI(ShopPackIapRow row)
    {
        var ships = row.ListItem.FindAll(item => GameItemTable.GetType(item.id) == GameItemType.Ship);
        listItemUiContainer.ShowItems(itemUiTemplate, row.ListItem.Except(ships));
        if (ships.Count > 1) Log.Error("Ủa gói pack này có 2 ship: " + row.PackId);
        if (ships.Count == 0 || ShipTable.GetRowByIdWithLog(ships[0].id) is not { } ship) return;
        imageShipIcon.Sprite = ship.Icon;
        starProgressor.Value = ship.Star;
        textShipName.SetKey(GameItemTable.GetKeyName(ship.Id), TextGroup.Name);
    }
}

/// <summary>The popup of one offer.</summary>
internal interface IPackPopup
{
    ViewAnim ViewAnim { get; }

    void Open(string packId);
}

public static class PackPopups
{
    /// <summary>In a popup of its own, which goes when it is closed. The pack's time must have begun.</summary>
    public static ViewAnim? OpenPopup(this ShopPackIapRow row) => Open(row.PopupTemplate, row.PackId);

    /// <inheritdoc cref="OpenPopup(ShopPackIapRow)"/>
    public static ViewAnim? OpenPopup(this ShopPackSubscriptionRow row) => Open(row.PopupTemplate, row.Id);

    private static ViewAnim? Open(Template? template, string packId)
    {
        if (template?.CreateObject().Get<IPackPopup>() is not { } popup)
        {
            Log.Error($"The pack \"{packId}\" has no popup.");
            return null;
        }
        popup.Open(packId);
        popup.ViewAnim.ViewActionOnce.OnClosed += _ => popup.ViewAnim.Object.Destroy();
        return popup.ViewAnim;
    }
}
