using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.Shop;

/// <summary>Builds the popup that sells the removal of ads, and the buttons that open it.</summary>
public static class PopupRemoveAdsLook
{
    [Template("View/popup remove ads")]
    public static readonly Template<PopupRemoveAdsManager> View = new(() =>
    {
        var buy = Kit.Button("", at: UiRect.At(Align.Bottom, 0f, 44f, 380f, 116f), size: 62f);
        var words = Kit.Text("remove ads", 38f, UiRect.Along(Align.Top, 110f, inset: 452f, margin: 50f));
        var popup = Kit.Popup("remove ads title", 600f, 816f,
            Kit.Panel("panel_inner", UiRect.Along(Align.Top, 320f, inset: 108f, margin: 34f), new Mask(),
                Kit.Picture("fx/rays", UiRect.Center(600f, 600f), Color.Hex("#ff8d9a50")).With(new Turn { degreesPerSecond = 6f }),
                Kit.Picture("item/no_ads", UiRect.Center(236f, 236f))),
            words, Kit.Note("gift videos stay", 27f, UiRect.Along(Align.Top, 40f, inset: 584f, margin: 40f), Align.Center), buy);
        return popup.With(new PopupRemoveAdsManager
        {
            viewAnim = popup.Require<ViewAnim>(), buttonBuy = buy.Require<Button>(), textButtonBuy = buy.Label(),
            textNotify = words.Require<TextLabelLocalization>(),
        });
    });

    /// <summary>Returns the offer as a row for the shop, as wide as the page.</summary>
    public static SceneObject ShopRow()
    {
        var title = Kit.Text("remove ads title", 40f, UiRect.Fill(122f, 4f, 220f, 8f), align: Align.Left);
        var thanks = Kit.Text("notify remove ads success", 32f, UiRect.Fill(122f, 4f, 24f, 8f), Color.Hex("#8dff6a"), Align.Left);
        var price = Kit.Text("", 36f, UiRect.Fill(12f, 11f, 12f, 4f));
        // The whole row is clickable. The price only looks like a button.
        var offer = Kit.Group("offer", UiRect.Fill(), title, Kit.Panel("button_small_green", UiRect.At(Align.Right, -20f, 2f, 186f, 68f), price));
        var button = new Button();
        return Kit.Panel("panel", UiRect.Center(height: 104f), button, new ButtonClickEffect_Scale { pointerDownScale = 0.98f },
            Kit.Picture("item/no_ads", UiRect.At(Align.Left, 24f, 2f, 78f, 78f)), offer, thanks,
            new ButtonOpenPopupRemoveAdsUI
            {
                button = button, textRemoveAds = offer, textPrice = price.Require<Label>(), textPurchased = thanks,
            });
    }

    /// <summary>Returns the small icon button on the home page that opens this popup.</summary>
    public static SceneObject HomeButton(UiRect at)
    {
        var button = new Button();
        return new SceneObject("remove ads")
        {
            at, new Image { Sprite = Art.Sprite("item/no_ads"), KeepsAspect = true }, button, new ButtonClickEffect_Scale(),
            new MiniButtonOpenPopupRemoveAdsUI { button = button },
        };
    }
}
