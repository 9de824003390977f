using Nimbrel.AdsSystem;

namespace Vantoria.Content;

/// <summary>Builds the overlay that covers the game while a full-screen ad is opening or showing.</summary>
public static class ShowingAdsOverlayLook
{
    [Template("Nimbrel/AdsSystem/ShowingAdsOverlay/Showing Ads Overlay UI")]
    public static readonly Template<ShowingAdsOverlayUI> View = new(() =>
    {
        var icon = Kit.Picture("ui/spinner", UiRect.Center(150f, 150f));
        return FakeAdsPanelsLook.Layer("showing ads", CanvasOrder.AdsOverlay)
            .With(new ShowingAdsOverlayUI { loadingIcon = icon.Transform }, new IgnoresBackKey(), icon);
    });
}
