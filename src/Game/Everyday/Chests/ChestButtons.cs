using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Shows a chest's open and buy buttons, or the time until the chest can be bought again.</summary>
public sealed class ChestButtons : Component
{
    private string chestId = "";

    public required SceneObject buttonsPanel { get; init; }
    public required Button buttonBuy { get; init; }
    public required Label textPrice { get; init; }
    public required Button buttonOpen { get; init; }
    public required TextLabelLocalization textOpen { get; init; }
    public required SceneObject limitBuyInfoPanel { get; init; }

    /// <summary>Called after the buttons have been shown or hidden.</summary>
    public Action? onShown { get; set; }

    public DateTime NextPurchase => GachaDI.GetLimitBuyTimeExpiration(chestId);

    public void Show(string id)
    {
        chestId = id;
        UpdateSoftUI();
    }

    public void UpdateSoftUI()
    {
        var (owned, canBuy) = (GameItemDI.GetAmount(chestId), GachaDI.IsCanBuy(chestId));
        textOpen.SetParameters(1, owned);
        textPrice.Text = $"{GachaTable.GetRowByIdWithLog(chestId)?.PriceGem}";
        (buttonOpen.Object.Active, buttonBuy.Object.Active) = (owned > 0f, canBuy);
        buttonsPanel.Active = owned > 0f || canBuy;
        limitBuyInfoPanel.Active = !buttonsPanel.Active;
        onShown?.Invoke();
    }

    public void Hide() => buttonsPanel.Active = limitBuyInfoPanel.Active = false;
}
