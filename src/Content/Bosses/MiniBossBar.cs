using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>Builds the bar above a mini boss: its hit points in a frame, with its name below them.</summary>
internal static class MiniBossBar
{
    public const float Height = 0.16f;

    /// <summary>Distance from the top of the picture to the middle of the bar. The name fits between.</summary>
    private const float AboveHead = 0.46f;

    private const float NameBelow = -0.27f;

    /// <summary>Seconds that a mini boss lasts at least if it has a frame and a name.</summary>
    private const float LeastSeconds = 5f;

    private static readonly Color Ink = Color.Hex("#0a1030"), Rim = Color.Hex("#ffe9c4");

    public static readonly Color Full = Color.Hex("#ff4b78");

    public static SceneObject Build(BossPlan plan, ObjectDamageable damageable)
    {
        // Those that fall at once come in crowds, where names would hide the fight.
        var isFramed = plan.Seconds >= LeastSeconds;
        var size = isFramed ? new Vector2(1.9f, Height) : new Vector2(1.2f, 0.1f);
        var bar = new SceneObject("bar") { new HealthBar { damageable = damageable, size = size, onlyWhenHurt = true } };
        if (isFramed) bar.With(Frame(size, Full), NameOf(plan.Id, NameBelow));
        return bar.Placed(0f, plan.Reach.Y + AboveHead);
    }

    /// <param name="inside">Colour where no bar is drawn in front of the frame.</param>
    public static SceneObject Frame(Vector2 size, Color? inside = null) => new("frame")
    {
        Strip(size + new Vector2(0.16f), Ink, BattleOrder.Bars - 3),
        new SceneObject("rim") { Strip(size + new Vector2(0.1f), Rim, BattleOrder.Bars - 2) },
        new SceneObject("inside") { Strip(size, inside ?? Ink, BattleOrder.Bars - 1) },
    };

    public static SpriteRenderer Strip(Vector2 size, Color color, int order) =>
        new() { Sprite = Art.Sprite("fx/pixel"), Size = size, Color = color, Order = order };

    public static SceneObject NameOf(string id, float y) => new SceneObject("name")
    {
        new Canvas { Space = CanvasSpace.World, Order = BattleOrder.Bars }, UiRect.Center(300f, 34f),
        Kit.Text(new Words(id, TextGroup.Name), 26f, UiRect.Fill()),
    }.Placed(0f, y);
}
