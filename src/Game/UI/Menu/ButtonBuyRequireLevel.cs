using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>A price that opens with a campaign level: until then it says which one, and hides what it costs.</summary>
public sealed class ButtonBuyRequireLevel : Component
{
    public required Label textPrice { get; init; }
    public required TextLabelLocalization textRequireLevel { get; init; }
    public required GreyEffect greyEffect { get; init; }
    public required Button button { get; init; }
    public List<SceneObject> listInactiveWhenNotEnoughRequired { get; init; } = [];

    public Button ButtonAttached => button;

    public void SetRequiredLevel(int requiredLevel, int currentLevel)
    {
        var isOpen = currentLevel >= requiredLevel;
        textRequireLevel.SetParameters(requiredLevel);
        textRequireLevel.Object.Active = !isOpen;
        foreach (var x in listInactiveWhenNotEnoughRequired) x.Active = isOpen;
    }

    public void SetPriceText(string priceText) => textPrice.Text = priceText;

    public void SetIsCanBuy(bool isCanBuy) => greyEffect.IsGrey = !isCanBuy;
}
