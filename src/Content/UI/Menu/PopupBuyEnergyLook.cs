using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup that sells energy for gems or for watching an ad.</summary>
public static class PopupBuyEnergyLook
{
    [Template("View/popup buy energy")]
    public static readonly Template<PopupBuyEnergyManager> View = new(() =>
    {
        var gems = Kit.PriceButton(GameItemIdCommon.gem, at: UiRect.At(Align.Bottom, 0f, 62f, 240f, 92f), size: 38f);
        var ads = Kit.AdsButton("watch ad", at: UiRect.At(Align.Bottom, 0f, 62f, 240f, 92f), size: 25f);
        var (forGems, leftForGems, gemOffer) = Offer(Align.Left, gems);
        var (forAds, leftForAds, adsOffer) = Offer(Align.Right, ads);
        var popup = Kit.Popup("buy energy", 600f, 520f, gemOffer, adsOffer);
        return popup.With(new PopupBuyEnergyManager
        {
            viewAnim = popup.Require<ViewAnim>(),
            buttonBuyWithGem = gems.Require<Button>(),
            buttonBuyWithAds = ads.Require<Button>(),
            buttonBuyWithGemGreyEffect = gems.Require<GreyEffect>(),
            buttonBuyWithAdsGreyEffect = ads.Require<GreyEffect>(),
            textPriceGem = gems.Label(),
            textEnergyReceiveWithGem = forGems.Require<Label>(),
            textEnergyReceiveWithAds = forAds.Require<Label>(),
            textRemainingTodayBuyWithGem = leftForGems.WithDynamicText("x left today"),
            textRemainingTodayBuyWithAds = leftForAds.WithDynamicText("x left today"),
        });
    });

    private static (SceneObject Amount, SceneObject Left, SceneObject Offer) Offer(Align side, SceneObject button)
    {
        var amount = Kit.Text("", 54f, UiRect.At(Align.Top, 0f, -158f, 200f, 60f));
        var left = Kit.Text($" ", 27f, UiRect.At(Align.Bottom, 0f, 22f, 220f, 34f), Kit.Soft);
        return (amount, left, Kit.Panel("panel_inner", UiRect.At(side, side == Align.Left ? 30f : -30f, -38f, 262f, 380f),
            Kit.Picture("item/energy", UiRect.At(Align.Top, 0f, -18f, 136f, 136f)), amount, button, left));
    }
}
