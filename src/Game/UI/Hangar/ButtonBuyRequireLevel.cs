using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>A buy button that shows the required campaign level until the player has completed it.</summary>
public sealed class ButtonBuyRequireLevel : Component
{
    private string? missingItemId;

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
    /// <param name="missingStoneId">Evolution stone of which the player has too few for this purchase. Null if there are enough.</param>
    public void ShowPrice(PriceData_GameItem price, int requiredLevel, string? missingStoneId = null)
    {
        var owned = price.gameItemId == GameItemIdCommon.fragment ? GameItemDI.GetAmountInt(GameItemIdCommon.fragment) : int.MaxValue;
        var amount = (int)price.amount;
        SetPriceText(owned < int.MaxValue ? $"{owned}/{amount}" : StringFormat.Amount(price.amount));
        SetRequiredLevel(requiredLevel, CampaignLevelDI.MaxLevelCompleted);
        missingItemId = owned < amount ? price.gameItemId : missingStoneId;
        SetIsCanBuy(currentLevel >= requiredLevel && missingItemId is null);
        HangarPurchase.MarkIfUnaffordable(textPrice, greyEffect, price.gameItemId, price.amount);
        Object.Active = true;
    }

    protected override void OnWake() => button.Object.Add(new GreyButtonClick(greyEffect, ShowReason));

    /// <summary>Shows the player why the button is disabled.</summary>
    private void ShowReason()
    {
        if (currentLevel >= requiredLevel)
        {
            if (missingItemId is not null) HangarPurchase.ShowMissing(missingItemId);
            return;
        }
        ShopSounds.Refused.Play();
        ToastMultiple.Show_L_UI("clear level x", requiredLevel);
    }
}
