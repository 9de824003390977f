using Nimbrel.LocalizationSystem;
using Nimbrel.UI.UiKitExtra;

namespace Vantoria.Content;

public static partial class Kit
{
    private const int MaxStars = 6;

    /// <summary>Returns a dark panel that displays items in front of a coloured light.</summary>
    public static SceneObject Showcase(UiRect at, Color light, params ReadOnlySpan<EngineObject?> goods) => Panel("panel_inner", at,
        new SceneObject("light")
        {
            UiRect.Fill(5f), new Mask(),
            Picture("fx/glow", UiRect.Center(520f, 520f), light.WithAlpha(0.75f)),
            Picture("fx/rays", UiRect.Center(620f, 620f), Color.White.WithAlpha(0.16f)).With(new Turn { degreesPerSecond = 4f }),
        }).With(goods);

    /// <summary>Builds the name label and the row of stars for the ship or drone on display.</summary>
    public static (SceneObject Name, SceneObject Stars) CraftTitle(ProgressBar stars)
    {
        var litStars = new ProgressTargetEnableDisableSceneObject();
        var row = new SceneObject("stars")
        {
            UiRect.At(Align.TopLeft, 0f, -58f, 260f, 40f), new HorizontalLayout { Align = Align.Left, Spacing = -2f }, litStars, stars,
        };
        for (var i = 0; i < MaxStars; i++)
        {
            litStars.listSceneObject.Add(Picture("ui/star_full", UiRect.Center(38f, 38f)));
            row.Add(litStars.listSceneObject[i]);
        }
        stars.Max = MaxStars;
        stars.Targets.Add(litStars);
        return (Text(new UiText("ship_1", TextGroup.Name), 52f, UiRect.At(Align.TopLeft, 2f, -2f, 420f, 62f), align: Align.Left), row);
    }
}
