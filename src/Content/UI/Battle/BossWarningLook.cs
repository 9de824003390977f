using Vantoria.Content.Effects;

namespace Vantoria.Content.UI;

/// <summary>The band that announces a boss: its dark shape with glowing eyes rises out of the band, behind its name.</summary>
internal static class BossWarningLook
{
    private const float Tilt = 3f;

    public static BossWarningUI Build()
    {
        var (flashing, steady, shape) = (new UiGroup { BlocksTouches = false }, new UiGroup { BlocksTouches = false }, new BossShape());
        var name = Kit.Text("", 78f, UiRect.Center(680f, 96f, 0f, -88f), Color.Hex("#ffd257"));
        var warning = new BossWarningUI
        {
            canvasGroup = flashing, steadyGroup = steady, textName = name.Require<Label>(), warningSFX = new SoundData("Battle", "Boss Warning"),
            onShowBoss = shape.Show,
        };
        var band = Band("band", steady,
            new Image { Color = Color.Hex("#40021ae0"), BlocksTouches = false }, Line(Align.Top), Line(Align.Bottom),
            Kit.Group("shape", UiRect.Center(BossShape.Width, BossShape.Height, 0f, 106f), shape, Opening(new Vector2(1.8f), 0.35f)),
            Kit.Text("warning", 46f, UiRect.Center(400f, 54f, 0f, -28f), Color.Hex("#ffb3c0")), name);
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

    /// <summary>A tilted strip across the screen that opens from its middle line.</summary>
    private static SceneObject Band(string name, params ReadOnlySpan<EngineObject?> parts)
    {
        var band = Kit.Group(name, UiRect.Center(800f, 280f, 0f, 120f), Opening(new Vector2(1f, 0f), 0.2f)).With(parts);
        band.Transform.LocalRotation = Tilt;
        return band;
    }

    private static TweenScale Opening(Vector2 from, float seconds) => new() { scaleFrom = from, scaleTo = Vector2.One, scaleDuration = seconds };

    private static SceneObject Line(Align edge) =>
        new("line") { UiRect.Along(edge, 8f), new Image { Color = Color.Hex("#ff4b78"), BlocksTouches = false } };
}

/// <summary>Draws a boss from the parts of its look, which are loaded already: dark with a red rim, except for the eyes.</summary>
internal sealed class BossShape : Component
{
    public const float Width = 480f, Height = 330f;
    private const float Rim = 5f;

    private static readonly Material Silhouette = new() { Shader = "silhouette" };
    private static readonly Color Dark = Color.Hex("#16020c"), Red = Color.Hex("#ff3b5c");

    private readonly record struct Piece(Sprite Sprite, Rect Area, bool IsMirrored, bool IsEye);

    public void Show(SceneObject boss)
    {
        Transform.DestroyAllChild();
        var pieces = (
            from look in boss.GetAllInChildren<Skeleton>(includeInactive: true)
            from part in look.Object.GetAllInChildren<SpriteRenderer>(includeInactive: true)
            where part.Material.Blend != BlendMode.Additive
            orderby part.Order
            select PieceOf(part)).ToList();
        if (pieces.Count == 0) return;
        var min = pieces.Aggregate(pieces[0].Area.Min, (x, piece) => Vector2.Min(x, piece.Area.Min));
        var max = pieces.Aggregate(pieces[0].Area.Max, (x, piece) => Vector2.Max(x, piece.Area.Max));
        var scale = MathF.Min(Width / (max.X - min.X), Height / (max.Y - min.Y));
        foreach (var piece in pieces) Add(piece, Rim, Silhouette, Red);
        foreach (var piece in pieces.Where(x => !x.IsEye)) Add(piece, 0f, Silhouette, Dark);
        foreach (var piece in pieces.Where(x => x.IsEye)) Add(piece, 0f, Material.Default, Color.White);

        void Add(Piece piece, float wider, Material material, Color color)
        {
            var (size, at) = (piece.Area.Size * scale + new Vector2(2f * wider), (piece.Area.Center - (min + max) / 2f) * scale);
            var picture = new SceneObject("part")
            {
                UiRect.Center(size.X, size.Y, at.X, at.Y),
                new Image { Sprite = piece.Sprite, Material = material, Color = color, BlocksTouches = false },
            };
            if (piece.IsMirrored) picture.Transform.LocalScale = new Vector2(-1f, 1f);
            Object.Add(picture);
        }
    }

    private static Piece PieceOf(SpriteRenderer part)
    {
        var sprite = part.Sprite!;
        var pivot = part.FlipX ? new Vector2(1f - sprite.Pivot.X, sprite.Pivot.Y) : sprite.Pivot;
        var (one, other) = (part.Transform.TransformPoint(-pivot * sprite.Size), part.Transform.TransformPoint((Vector2.One - pivot) * sprite.Size));
        var area = new Rect(Vector2.Min(one, other), Vector2.Max(one, other));
        return new Piece(sprite, area, part.FlipX != one.X > other.X, part.Name.StartsWith("eye", StringComparison.Ordinal));
    }
}
