using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>What a mini boss carries above its head instead of the bar at the top of the screen: its hit points in a frame, and its name.</summary>
internal static class MiniBossBar
{
    public const float Height = 0.16f;

    /// <summary>Distance from the top of the picture to the middle of the bar. The name fits between.</summary>
    private const float AboveHead = 0.46f, NameBelow = -0.27f;

    private static readonly Color Ink = Color.Hex("#0a1030"), Rim = Color.Hex("#ffe9c4");

    /// <param name="head">Height of the picture's top.</param>
    public static SceneObject Build(string id, float head, ObjectDamageable damageable)
    {
        var size = new Vector2(1.9f, Height);
        return new SceneObject("bar") { Frame(size), new HealthBar { damageable = damageable, size = size }, Name(id) }.Placed(0f, head + AboveHead);
    }

    public static SceneObject Frame(Vector2 size) => new("frame")
    {
        Strip(size + new Vector2(0.16f), Ink, BattleOrder.Bars - 2), new SceneObject("rim") { Strip(size + new Vector2(0.1f), Rim, BattleOrder.Bars - 1) },
    };

    public static SpriteRenderer Strip(Vector2 size, Color color, int order = BattleOrder.Bars) =>
        new() { Sprite = Art.Sprite("fx/pixel"), Size = size, Color = color, Order = order };

    /// <param name="y">Relative to the middle of the bar.</param>
    public static SceneObject Name(string id, float y = NameBelow) => new SceneObject("name")
    {
        new Canvas { Space = CanvasSpace.World, Order = BattleOrder.Bars }, UiRect.Center(300f, 34f), Kit.Text(new Words(id, TextGroup.Name), 26f, UiRect.Fill()),
    }.Placed(0f, y);
}
