using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>A buy button that shows the required campaign level until the player has completed it.</summary>
public sealed class ButtonBuyRequireLevel : Component
{
    public required Label textPrice { get; init; }

    /// <summary>Localised text in which {0} is the required campaign level.</summary>
    public required TextLabelLocalization textRequireLevel { get; init; }

    public required GreyEffect greyEffect { get; init; }
    public required Button button { get; init; }
    public List<SceneObject> listInactiveWhenNotEnoughRequired { get; init; } = [];

    public Button ButtonAttached => button;
    public int requiredLevel { get; private set; }
    public int currentLevel { get; private set; }

    public void SetRequiredLevel(int requiredLevel, int currentLevel)
    {
        (this.requiredLevel, this.currentLevel) = (requiredLevel, currentLevel);
        var isReached = currentLevel >= requiredLevel;
        textRequireLevel.SetParameters(requiredLevel);
        textRequireLevel.Object.Active = !isReached;
        foreach (var part in listInactiveWhenNotEnoughRequired) part.Active = isReached;
    }

    public void SetPriceText(string priceText) => textPrice.Text = priceText;

    public void SetIsCanBuy(bool isCanBuy) => greyEffect.IsGrey = !isCanBuy;

    /// <summary>Shows the price. If the player has too few coins or gems, a click on the button offers to sell more.</summary>
    /// <param name="hasStones">False if the player has too few evolution stones for this purchase.</param>
    public void ShowPrice(PriceData_GameItem price, int requiredLevel, bool hasStones = true)
    {
        var owned = price.gameItemId == GameItemIdCommon.fragment ? GameItemDI.GetAmountInt(GameItemIdCommon.fragment) : int.MaxValue;
        var amount = (int)price.amount;
        SetPriceText(owned < int.MaxValue ? $"{owned}/{amount}" : StringFormat.Amount(price.amount));
        SetRequiredLevel(requiredLevel, CampaignLevelDI.MaxLevelCompleted);
        SetIsCanBuy(currentLevel >= requiredLevel && owned >= amount && hasStones);
        HangarPurchase.MarkIfUnaffordable(textPrice, greyEffect, price.gameItemId, price.amount);
        Object.Active = true;
    }
}
