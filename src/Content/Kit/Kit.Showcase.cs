using Vantoria.Content.UI;

namespace Vantoria.Content;

public static partial class Kit
{
    /// <summary>A dark window in which goods stand in a light of their own.</summary>
    public static SceneObject Showcase(UiRect at, Color light, params ReadOnlySpan<EngineObject?> goods) => Panel("panel_inner", at,
        new SceneObject("light")
        {
            UiRect.Fill(5f), new Mask(),
            Picture("fx/glow", UiRect.Center(520f, 520f), light.WithAlpha(0.75f)),
            Picture("fx/rays", UiRect.Center(620f, 620f), Color.White.WithAlpha(0.16f)).With(new Turn { degreesPerSecond = 4f }),
        }).With(goods);
}
