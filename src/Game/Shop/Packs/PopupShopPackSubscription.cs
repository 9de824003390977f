using Nimbrel.LocalizationSystem;

namespace Vantoria.Shop;

/// <summary>The popup of a subscription, with its daily items and the price of each duration.</summary>
public sealed class PopupShopPackSubscription : Component, IPackPopup
{
    public required ViewAnim viewAnim { get; init; }
    public required TextLabelLocalization textTitle { get; init; }
    public required SceneObject buttonBuyContainer { get; init; }
    public required Button buttonBuy7Day { get; init; }
    public required Label textPrice7Day { get; init; }
    public required Button buttonBuy30Day { get; init; }
    public required Label textPrice30Day { get; init; }
    public required Button buttonBuy90Day { get; init; }
    public required Label textPrice90Day { get; init; }
    public required SceneObject purchasedInfoContainer { get; init; }

    /// <summary>Localised text in which {0} is the number of days left.</summary>
    public required TextLabelLocalization textRemainingDay { get; init; }

    public required SceneObject listItemUiContainer { get; init; }
    public required Template<IconAmountUI> itemUiTemplate { get; init; }
    public bool deactivateListItemUiContainerWhenEmpty { get; init; }

    public string packId { get; private set; } = "pack_subs_....";

    public ViewAnim ViewAnim => viewAnim;

    public void Open(string packId)
    {
        this.packId = packId;
        viewAnim.Open();
    }

    public void UpdateUI()
    {
        if (ShopPackSubscriptionTable.GetRowByIdWithLog(packId) is not { } row) return;
        textTitle.SetKey(packId, TextGroup.Name);
        textPrice7Day.Text = ProductTable.GetPriceTextByProductId(row.IapId7Day);
        textPrice30Day.Text = ProductTable.GetPriceTextByProductId(row.IapId30Day);
        textPrice90Day.Text = ProductTable.GetPriceTextByProductId(row.IapId90Day);
        UpdatePurchasedInfo();
        LoadListItemUI(row);
    }

    public void UpdatePurchasedInfo()
    {
        var isActive = ShopPackSubscriptionDI.IsActive(packId);
        (buttonBuyContainer.Active, purchasedInfoContainer.Active) = (!isActive, isActive);
        textRemainingDay.SetParameters(ShopPackSubscriptionDI.GetRemainingDay(packId));
    }

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => UpdateUI());
        buttonBuy7Day.BindPurchase(() => ButtonBuyXDay_OnClick(7), this);
        buttonBuy30Day.BindPurchase(() => ButtonBuyXDay_OnClick(30), this);
        buttonBuy90Day.BindPurchase(() => ButtonBuyXDay_OnClick(90), this);
        TimeOnlineDI.onResetDay.SubscribeUntilDestroy(UpdatePurchasedInfo, this);
    }

    private void LoadListItemUI(ShopPackSubscriptionRow row)
    {
        listItemUiContainer.ShowItems(itemUiTemplate, row.ListItem);
        listItemUiContainer.Active = row.ListItem.Count > 0 || !deactivateListItemUiContainerWhenEmpty;
    }

    private async Task ButtonBuyXDay_OnClick(int numberDay)
    {
        if (!viewAnim.IsOpen || ShopPackSubscriptionTable.GetRowByIdWithLog(packId) is not { } row) return;
        var purchase = await Store.BuyAndShow(row.GetIapByDay(numberDay));
        if (purchase.Result.IsBought && this.IsAlive()) UpdatePurchasedInfo();
    }
}
