using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>A price that counts only for who has come far enough in the campaign.</summary>
public sealed class ButtonBuyRequireLevel : Component
{
    public required Label textPrice { get; init; }

    /// <summary>Has a place for the level.</summary>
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

    /// <summary>Shows the button with a price from the tables. Money may be short, since there is more of it to be had; fragments may not.</summary>
    /// <param name="isAllowed">Whether all else that the price asks for is there.</param>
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
