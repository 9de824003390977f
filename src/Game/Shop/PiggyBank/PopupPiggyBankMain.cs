using Nimbrel.LocalizationSystem;

namespace Vantoria.Shop;

/// <summary>Popup that shows how full the piggy bank is, and sells its gems once it is full.</summary>
public sealed class PopupPiggyBankMain : Component
{
    public const string viewName = "popup piggy bank main";

    public required ViewAnim viewAnim { get; init; }

    /// <summary>Localised title in which {0} is the bank's level.</summary>
    public required TextLabelLocalization textTitle { get; init; }

    public required Button buttonBuy { get; init; }
    public required Label textPriceOriginal { get; init; }
    public required Label textPriceSale { get; init; }
    public required SceneObject textFullProgress { get; init; }
    public required ExpirationTimeDisplayer textTimeExpiration { get; init; }

    /// <summary>Bar that shows the number of gems in the bank.</summary>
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
        textTimeExpiration.expirationTime = PiggyBankDI.TimeFullProgress.AddDays(PiggyBankDI.numberExpirationDay);
        textTimeExpiration.Object.Active = PiggyBankDI.IsFullProgress && !PiggyBankDI.IsTopLevel;
        textTimeExpiration.StartDisplay();
        // Refresh the gem count, because the bar only updates it when the progress changes.
        Object.Refresh();
    }

    protected override void OnWake() => buttonBuy.BindPurchase(ButtonBuy_OnClick, this);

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
    /// <summary>Sets the bar's limits to the current bank's minimum and maximum number of gems, and fills it to the given percentage.</summary>
    public static void ShowBank(this ProgressBar bar, float percent)
    {
        PiggyBankDI.GetMinMaxGemOfCurrentLevel(out var min, out var max);
        (bar.Min, bar.Max) = (min, max);
        bar.Progress = percent / 100f;
    }
}
