using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>Popup that confirms the purchase of a chapter's premium pass and lists everything that it includes.</summary>
public sealed class PopupBuyPassPremium : Component
{
    private const string ViewName = "popup buy pass premium";

    private WaitToken<bool>? twPurchase;
    private string productId = "";

    public required ViewAnim viewAnim { get; init; }
    public required Button buttonBuy { get; init; }
    public required Label textButtonBuy { get; init; }
    public required Label textTotalPremiumRewardAmount { get; init; }

    /// <summary>Opens the popup. Returns true once the product is bought, false if the player closes the popup.</summary>
    public static WaitToken<bool> Show(string productId, int totalPremiumRewardAmount) =>
        ViewResources.Instance.Require<PopupBuyPassPremium>(ViewName).Offer(productId, totalPremiumRewardAmount);

    protected override void OnWake()
    {
        // Closing the popup without buying counts as declining, so that the caller does not wait forever.
        viewAnim.ViewEvent.OnClose.Add(_ => Resolve(isBought: false));
        buttonBuy.BindPurchase(ButtonBuy_OnClick, this);
    }

    private WaitToken<bool> Offer(string productId, int total)
    {
        if (twPurchase is not null)
        {
            Log.Info("Đang xử lý cái khác!");
            return WaitToken<bool>.CreateHasResulted(false);
        }
        this.productId = productId;
        (textButtonBuy.Text, textTotalPremiumRewardAmount.Text) = (ProductTable.GetPriceTextByProductId(productId), $"x{total}");
        twPurchase = new WaitToken<bool>();
        viewAnim.Open();
        return twPurchase;
    }

    private async Task ButtonBuy_OnClick()
    {
        var purchase = await Store.BuyAndShow(productId);
        if (!purchase.Result.IsBought) return;
        Resolve(isBought: true);
        viewAnim.Close();
        ToastMultiple.Show_L_UI("unlock premium pass success");
    }

    private void Resolve(bool isBought) => EngineActionExtension.TakeAndClear(ref twPurchase)?.SetResult(isBought);
}
