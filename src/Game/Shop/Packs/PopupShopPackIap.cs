using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.Shop;

public sealed record PackPopupParts : PackOfferParts
{
    public required ViewAnim viewAnim { get; init; }
    public required Button buttonBuy { get; init; }
    public required SceneObject listItemUiContainer { get; init; }
    public required Template<IconAmountUI> itemUiTemplate { get; init; }
    public bool deactivateListItemUiContainerWhenEmpty { get; init; }
}

/// <summary>The popup of a pack, with its contents, price and remaining time.</summary>
public class PopupShopPackIap(PackPopupParts parts) : PackOffer(parts), IPackPopup
{
    public Button buttonBuy => parts.buttonBuy;
    public ViewAnim ViewAnim => parts.viewAnim;
    protected SceneObject listItemUiContainer => parts.listItemUiContainer;

    protected override string NeverOfferedMessage => "Ủa sao mở được popup mà dataModel lại null...";

    public void Open(string packId)
    {
        this.packId = packId;
        ViewAnim.Open();
    }

    public override PackSgData? UpdateUI()
    {
        var pack = base.UpdateUI();
        if (pack is not null) LoadListItemUI(ShopPackIapTable.GetRowById(packId)!);
        return pack;
    }

    protected virtual void LoadListItemUI(ShopPackIapRow row)
    {
        ShowItems(row.ListItem);
        listItemUiContainer.Active = row.ListItem.Count > 0 || !parts.deactivateListItemUiContainerWhenEmpty;
    }

    protected void ShowItems(IEnumerable<GameItem> items) => listItemUiContainer.ShowItems(parts.itemUiTemplate, items);

    protected override void OnWake()
    {
        ViewAnim.ViewEvent.OnOpen.Add(_ => UpdateUI());
        buttonBuy.BindPurchase(ButtonBuy_OnClick, this);
    }

    protected override void HideOffer()
    {
        if (ViewAnim.IsAlive()) ViewAnim.Close();
    }

    protected virtual async Task ButtonBuy_OnClick()
    {
        if (!ViewAnim.IsOpen || ShopPackIapTable.GetRowByIdWithLog(packId) is not { } row) return;
        var purchase = await Store.BuyAndShow(row.IapIdSale);
        if (!purchase.Result.IsBought) return;
        await PopupRewardsReceivedManager.Instance.viewAnim.WaitClose();
        HideOffer();
    }
}

/// <summary>The popup of a pack with one main item, which is shown separately from the others.</summary>
public sealed class PopupShopPackIapWithMainItem(PackPopupParts parts) : PopupShopPackIap(parts)
{
    public required string mainItemId { get; init; }
    public required Label textMainItemAmount { get; init; }

    protected override void LoadListItemUI(ShopPackIapRow row)
    {
        var others = row.ListItem.FindAll(item => item.id != mainItemId);
        ShowItems(others);
        listItemUiContainer.Active = others.Count > 0;
        var main = row.ListItem.FindLast(item => item.id == mainItemId);
        if (main is null) Log.Error("Không có main item");
        textMainItemAmount.Text = StringFormat.Amount(main?.amount ?? 0f);
    }
}

/// <summary>Popup of a pack that contains a ship. The ship is shown apart from the other items.</summary>
public sealed class PopupShopPackIapWithShip(PackPopupParts parts) : PopupShopPackIap(parts)
{
    public required Image imageShipIcon { get; init; }
    public required TextLabelLocalization textShipName { get; init; }
    public required ProgressBar starProgressor { get; init; }

    protected override void LoadListItemUI(ShopPackIapRow row)
    {
        var ships = row.ListItem.FindAll(item => GameItemTable.GetType(item.id) == GameItemType.Ship);
        ShowItems(row.ListItem.Except(ships));
        if (ships.Count > 1) Log.Error("Ủa gói pack này có 2 ship: " + row.PackId);
        if (ships.Count == 0 || ShipTable.GetRowByIdWithLog(ships[0].id) is not { } ship) return;
        imageShipIcon.Sprite = ship.Icon;
        starProgressor.Value = ship.Star;
        textShipName.SetKey(GameItemTable.GetKeyName(ship.Id), TextGroup.Name);
    }
}

/// <summary>Popup that offers a single pack or subscription.</summary>
internal interface IPackPopup
{
    ViewAnim ViewAnim { get; }

    void Open(string packId);
}

public static class PackPopups
{
    /// <summary>Opens the pack's popup, and destroys it when it is closed. The offer must have started.</summary>
    public static ViewAnim? OpenPopup(this ShopPackIapRow row) => Open(row.PopupTemplate, row.PackId);

    /// <summary>Opens the subscription's popup, and destroys it when it is closed.</summary>
    public static ViewAnim? OpenPopup(this ShopPackSubscriptionRow row) => Open(row.PopupTemplate, row.Id);

    private static ViewAnim? Open(Template? template, string packId)
    {
        if (template?.CreateObject().Get<IPackPopup>() is not { } popup)
        {
            Log.Error($"Cannot open the pack \"{packId}\": it has no popup template.");
            return null;
        }
        popup.Open(packId);
        popup.ViewAnim.ViewActionOnce.OnClosed += _ => popup.ViewAnim.Object.Destroy();
        return popup.ViewAnim;
    }
}
