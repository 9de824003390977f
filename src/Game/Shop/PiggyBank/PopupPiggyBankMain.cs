using Nimbrel.LocalizationSystem;

namespace Vantoria.Shop;

/// <summary>How full the piggy bank is, and what its gems cost once it is.</summary>
public sealed class PopupPiggyBankMain : Component
{
    public const string viewName = "popup piggy bank main";

    public required ViewAnim viewAnim { get; init; }

    /// <summary>With the level.</summary>
    public required TextLabelLocalization textTitle { get; init; }

    public required Button buttonBuy { get; init; }
    public required Label textPriceOriginal { get; init; }
    public required Label textPriceSale { get; init; }
    public required SceneObject textFullProgress { get; init; }
    public required ExpirationTimeDisplayer textTimeExpiration { get; init; }

    /// <summary>From the gems of the level before to those of this one.</summary>
    public required ProgressBar progressor { get; init; }

    public ViewAnim ViewAnim => viewAnim;

    public static PopupPiggyBankMain OpenStatic()
    {
        var popup = ViewResources.Instance.Require<PopupPiggyBankMain>(viewName);
        popup.Open();
        return popup;
    }

    public void Open()
    {
        PiggyBankDI.CheckAndResetIfExpirationOrPurchased();
        if (PiggyBankDI.IsPurchased)
        {
            viewAnim.CloseInstant();
            Log.Error("Piggy Bank level hiện tại đã thanh toán nên ko thể mở");
            return;
        }
        viewAnim.Open();
        textTitle.SetParameters(PiggyBankDI.CurrentLevel);
        progressor.ShowBank(PiggyBankDI.ProgressPercent);
        if (PiggyBankTable.GetRowByIdWithLog(PiggyBankDI.CurrentLevel) is { } row)
        {
            textPriceOriginal.Text = ProductTable.GetPriceTextByProductId(row.IapIdOriginal);
            textPriceSale.Text = ProductTable.GetPriceTextByProductId(row.IapIdSale);
        }
        buttonBuy.Object.Active = textFullProgress.Active = PiggyBankDI.IsFullProgress;
        // The time first: the display closes this popup when it wakes and finds the old one over.
        textTimeExpiration.expirationTime = PiggyBankDI.TimeFullProgress.AddDays(PiggyBankDI.numberExpirationDay);
        textTimeExpiration.Object.Active = PiggyBankDI.IsFullProgress && !PiggyBankDI.IsTopLevel;
        textTimeExpiration.StartDisplay();
        // An empty bank of another level leaves the bar where it was, and then nothing tells of its gems.
        Object.Refresh();
    }

    protected override void OnWake()
    {
        buttonBuy.BindPurchase(ButtonBuy_OnClick, this);
        textTimeExpiration.onExpired = viewAnim.Close;
    }

    private async Task ButtonBuy_OnClick()
    {
        if (!viewAnim.IsOpen || !PiggyBankDI.IsFullProgress || PiggyBankDI.IsPurchased) return;
        if (PiggyBankTable.GetRowByIdWithLog(PiggyBankDI.CurrentLevel) is not { } row) return;
        var purchase = await Store.BuyAndShow(row.IapIdSale);
        if (purchase.Result.IsBought && this.IsAlive()) viewAnim.Close();
    }
}

internal static class PiggyBankBar
{
    /// <summary>Shows at once how far the present bank is filled.</summary>
    public static void ShowBank(this ProgressBar bar, float percent)
    {
        PiggyBankDI.GetMinMaxGemOfCurrentLevel(out var min, out var max);
        (bar.Min, bar.Max) = (min, max);
        bar.Progress = percent / 100f;
    }
}
