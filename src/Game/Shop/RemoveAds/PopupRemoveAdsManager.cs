using Nimbrel.LocalizationSystem;

namespace Vantoria.Shop;

/// <summary>Popup that offers to remove ads for real money, and thanks the player after the purchase.</summary>
public sealed class PopupRemoveAdsManager : Component
{
    public const string ViewName = "popup remove ads";

    public required ViewAnim viewAnim { get; init; }
    public required Button buttonBuy { get; init; }
    public required Label textButtonBuy { get; init; }
    public required TextLabelLocalization textNotify { get; init; }

    public static void OpenStatic() => ViewResources.Instance.OpenViewForce(ViewName);

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => OnViewOpen());
        buttonBuy.BindPurchase(Buy, this);
    }

    private void OnViewOpen()
    {
        textButtonBuy.Text = ProductTable.GetPriceTextByProductId(RemoveAdsProduct.Id);
        Show("remove ads", isForSale: true);
    }

    private async Task Buy()
    {
        var purchase = await Store.BuyAndShow(RemoveAdsProduct.Id);
        if (purchase.Result.IsBought && this.IsAlive()) Show("notify remove ads success", isForSale: false);
    }

    private void Show(string key, bool isForSale)
    {
        textNotify.SetKey(key, TextGroup.UI);
        buttonBuy.Object.Active = isForSale;
    }
}

/// <summary>A button that opens the offer to remove ads. Thanks the player after the purchase.</summary>
public sealed class ButtonOpenPopupRemoveAdsUI : Component
{
    public required Button button { get; init; }
    public required SceneObject textRemoveAds { get; init; }
    public required Label textPrice { get; init; }
    public required SceneObject textPurchased { get; init; }

    public void UpdateUI(bool removedAdsForever)
    {
        textRemoveAds.Active = textPrice.Object.Active = !removedAdsForever;
        textPurchased.Active = removedAdsForever;
        textPrice.Text = ProductTable.GetPriceTextByProductId(RemoveAdsProduct.Id);
    }

    protected override void OnWake()
    {
        button.Clicked.Add(() =>
        {
            if (!AdsDI.IsRemovedAdsForever) PopupRemoveAdsManager.OpenStatic();
        });
        AdsDI.onRemoveAdsForeverChanged.SubscribeUntilDestroy(change => UpdateUI(change.removedAdsForever), this);
    }

    protected override void OnEnabled() => UpdateUI(AdsDI.IsRemovedAdsForever);
}

/// <summary>A small button that opens the offer to remove ads. Hidden after the purchase.</summary>
public sealed class MiniButtonOpenPopupRemoveAdsUI : Component
{
    public required Button button { get; init; }

    protected override void OnWake()
    {
        button.Clicked.Add(PopupRemoveAdsManager.OpenStatic);
        AdsDI.onRemoveAdsForeverChanged.SubscribeUntilDestroy(change => Object.Active = !change.removedAdsForever, this);
    }

    protected override void OnStart() => Object.Active = !AdsDI.IsRemovedAdsForever;
}
