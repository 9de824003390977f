using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>A buy button that shows the required campaign level until the player has completed it.</summary>
public sealed class ButtonBuyRequireLevel : Component
{
    public required Label textPrice { get; init; }

    /// <summary>Localized text in which {0} is the required campaign level.</summary>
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

    /// <summary>Shows the price. Without enough coins or gems, a click on the button offers more of them.</summary>
    /// <param name="isAllowed">Whether all other requirements are met.</param>
    public void ShowPrice(PriceData_GameItem price, int requiredLevel, bool isAllowed = true)
    {
        var owned = price.gameItemId == GameItemIdCommon.fragment ? GameItemDI.GetAmountInt(GameItemIdCommon.fragment) : int.MaxValue;
        var amount = (int)price.amount;
        SetPriceText(owned < int.MaxValue ? $"{owned}/{amount}" : MoneyType.Coin.ToString(price.amount, thousandsSeparator: true));
        SetRequiredLevel(requiredLevel, CampaignLevelDI.MaxLevelCompleted);
        SetIsCanBuy(currentLevel >= requiredLevel && owned >= amount && isAllowed);
        Object.Active = true;
    }
}
