using Vantoria.Content.Effects;

namespace Vantoria.Content.UI;

/// <summary>Warning that announces a boss: its dark shape with glowing eyes, and its name.</summary>
internal static class BossWarningLook
{
    private const float TiltDegrees = 3f;

    public static BossWarningUI Build()
    {
        var (flashing, steady, shape) = (new UiGroup { BlocksTouches = false }, new UiGroup { BlocksTouches = false }, new BossShape());
        var name = Kit.Title("", 74f, UiRect.Center(680f, 92f, 0f, -112f), Color.Hex("#ffc030"));
        var warning = new BossWarningUI
        {
            canvasGroup = flashing, steadyGroup = steady, textName = name.Require<Label>(), warningSFX = new SoundData("Battle", "Boss Warning"),
            onShowBoss = shape.Show,
        };
        var band = Band("band", steady,
            new Image { Color = Color.Hex("#40021ae0"), BlocksTouches = false }, Line(Align.Top), Line(Align.Bottom),
            Kit.Group("shape", UiRect.Center(BossShape.Width, BossShape.Height, 0f, 170f), shape, Opening(new Vector2(1.8f), 0.35f)),
            Kit.Panel("ribbon_red", UiRect.Center(370f, 96f, 0f, -30f), Kit.Text("warning", 42f, UiRect.Fill(60f, 22f, 60f, 6f))), name);
        var signs = Band("signs",
            Kit.Picture("ui/warning", UiRect.Center(110f, 100f, -280f, 40f)), Kit.Picture("ui/warning", UiRect.Center(110f, 100f, 280f, 40f)));
        var box = new SceneObject("boss warning")
        {
            new Canvas { Space = CanvasSpace.Camera, Order = BattleOrder.Announcement }, warning, band,
            Kit.Group("flashing", UiRect.Fill(), flashing, ShipAlarm.EdgeGlow(Color.Hex("#ff2048")), signs),
        };
        box.Active = false;
        return warning;
    }

    /// <summary>Returns a tilted band across the screen that expands from its centre.</summary>
    private static SceneObject Band(string name, params ReadOnlySpan<EngineObject?> parts)
    {
        var band = Kit.Group(name, UiRect.Center(800f, 328f, 0f, 120f), Opening(new Vector2(1f, 0f), 0.2f)).With(parts);
        band.Transform.LocalRotation = TiltDegrees;
        return band;
    }

    internal static TweenScale Opening(Vector2 from, float seconds) => new() { scaleFrom = from, scaleTo = Vector2.One, scaleDuration = seconds };

    /// <summary>Returns a line with soft edges, which hides the jagged edge of the tilted band.</summary>
    private static SceneObject Line(Align edge) =>
        new("line")
        {
            UiRect.Along(edge, 16f, inset: -8f),
            new Image { Sprite = Art.Sprite("ui/soft_line"), Color = Color.Hex("#ff4b78"), BlocksTouches = false },
        };
}

/// <summary>Shows the silhouette of the announced boss.</summary>
internal sealed class BossShape : Component
{
    public const float Width = 480f, Height = 330f;

    private static readonly Material Look = BossShadow.Material(Color.Hex("#ff3b5c"), rimWidth: 5f);

    public void Show(SceneObject boss)
    {
        Transform.DestroyAllChild();
        if (Art.Find($"boss/{boss.Name}") is not { } whole) return;
        var picture = new Image { Sprite = whole, Material = Look, Color = Color.Hex("#16020c"), KeepsAspect = true, BlocksTouches = false };
        // Without this light behind it, the dark shape would be invisible in front of a black sky.
        var light = Kit.Picture("fx/glow", UiRect.Center(1.5f * Width, 1.5f * Height), Color.Hex("#d01a4a90"));
        light.Require<Image>().Material = Material.Additive;
        Object.Add(light);
        Object.Add(new SceneObject("body") { UiRect.Fill(), picture });
        Object.Add(BossShadow.Eyes(boss.Name, new Vector2(Width, Height)).With(BossWarningLook.Opening(new Vector2(1f, 0f), 0.5f)));
    }
}
