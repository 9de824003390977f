namespace Vantoria.Content.UI;

/// <summary>Builds the popup that sells a booster for the next battle.</summary>
public static class PopupBuyBoosterLook
{
    [Template("View/popup buy booster")]
    public static readonly Template<PopupBuyBoosterManager> View = new(() =>
    {
        var (icon, buy) = (Kit.Picture((Sprite?)null, UiRect.Center(130f, 130f)), Price(GameItemIdCommon.coin));
        var effect = Kit.Text("", 30f, UiRect.Along(Align.Top, 108f, inset: 300f, margin: 40f));
        var popup = Kit.Popup("", 520f, 552f, Shown(icon), effect, buy);
        return popup.With(new PopupBuyBoosterManager
        {
            viewAnim = popup.Require<ViewAnim>(), buttonBuyWithCoin = buy.Require<Button>(), textPriceCoin = buy.Label(),
            imageBoosterIcon = icon.Require<Image>(), textName = popup.Find("content/title")!.Require<Label>(),
            textEffect = effect.Label(),
        });
    });

    internal static SceneObject Price(string item) => Kit.PriceButton(item, at: UiRect.At(Align.Bottom, 0f, 38f, 280f, 100f), size: 42f);

    internal static SceneObject Shown(params ReadOnlySpan<EngineObject?> parts) =>
        Kit.Panel("panel_inner", UiRect.Along(Align.Top, 190f, inset: 102f, margin: 40f), parts);
}
