using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.Shop;

/// <summary>Builds the popup in which the player rates the game with one to five stars.</summary>
public static class PopupRateLook
{
    [Template("View/popup rate")]
    public static readonly Template<PopupRateManager> View = new(() =>
    {
        PopupRateManager rate = null!;
        var stars = Kit.StarsToTap(5, count => rate.SetNumberStar(count), 96f, UiRect.Along(Align.Top, 110f, inset: 402f));
        var words = Kit.Text(new UiText("rate game x", PopupRateManager.gemRate5Star), 32f, UiRect.Along(Align.Top, 120f, inset: 556f, margin: 44f));
        static UiRect ButtonRect() => UiRect.At(Align.Bottom, 0f, 44f, 360f, 112f);
        var button = Kit.Button("rate", at: ButtonRect(), size: 54f);
        // The button is hidden until the player has chosen a star. Until then, this plate fills its place.
        var plate = Kit.Panel("button_grey", ButtonRect(), Kit.Text("rate", 54f, UiRect.Fill(20f, 16f, 20f, 5f)), new UiGroup { Alpha = 0.45f });
        var gems = Kit.Text("", 30f);
        var popup = Kit.Popup("rate", 620f, 840f,
            Kit.Panel("panel_inner", UiRect.Along(Align.Top, 280f, inset: 106f, margin: 34f), new Mask(),
                Kit.Picture("fx/rays", UiRect.Center(800f, 800f), Color.Hex("#ffd25770")).With(new Turn { degreesPerSecond = 6f }),
                Kit.Picture("ship/ship_1", UiRect.Center(210f, 230f))),
            Kit.Panel("panel_light", UiRect.Along(Align.Top, 156f, inset: 392f, margin: 34f)), stars, words, plate, button,
            // The reward for a five-star rating, shown below the fifth star.
            Kit.Group("gems", UiRect.At(Align.Top, 204f, -502f, 110f, 34f), new HorizontalLayout { Align = Align.Center, Spacing = 4f },
                Kit.Picture("item/gem", UiRect.Center(32f, 32f)), gems));
        return popup.With(rate = new PopupRateManager
        {
            viewAnim = popup.Require<ViewAnim>(), stars = stars.Require<DisplayStarUseChild>(), buttonRate = button.Require<Button>(),
            buttonClose = popup.Find("content/close")!.Require<Button>(), textDescription = words.Require<TextLabelLocalization>(),
            textGemRate5StarSmall = gems.Require<Label>(),
        });
    });
}
