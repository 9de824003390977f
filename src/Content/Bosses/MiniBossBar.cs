using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>A mini boss's hit points in a frame, with its name below them. Moves down onto the mini boss where it would leave the screen.</summary>
internal sealed class MiniBossBar : Component
{
    public const float Height = 0.16f;

    /// <summary>Distance from the top of the picture to the middle of the bar. The name fits between.</summary>
    private const float AboveHead = 0.46f;

    /// <summary>Height of the battle's display at the upper edge of the screen, and half of the bar.</summary>
    private const float TopDisplay = 1.3f;

    private const float NameBelow = -0.27f;

    /// <summary>Seconds that a mini boss lasts at least if it has a frame and a name.</summary>
    private const float LeastSeconds = 5f;

    private static readonly Color Ink = Color.Hex("#0a1030"), Rim = Color.Hex("#ffe9c4");

    private readonly float restingY;

    private MiniBossBar(float restingY) => this.restingY = restingY;

    public static SceneObject Build(BossPlan plan, ObjectDamageable damageable)
    {
        var y = plan.Reach.Y + AboveHead;
        var size = new Vector2(1.9f, Height);
        // Those that fall at once come in crowds, where names would hide the fight.
        return plan.Seconds < LeastSeconds
            ? new SceneObject("bar") { new HealthBar { damageable = damageable, size = new Vector2(1.2f, 0.1f), onlyWhenHurt = true } }.Placed(0f, y)
            : new SceneObject("bar")
            {
                new MiniBossBar(y), Frame(size), new HealthBar { damageable = damageable, size = size }, NameOf(plan.Id, NameBelow),
            }.Placed(0f, y);
    }

    public static SceneObject Frame(Vector2 size) => new("frame")
    {
        Strip(size + new Vector2(0.16f), Ink, BattleOrder.Bars - 2),
        new SceneObject("rim") { Strip(size + new Vector2(0.1f), Rim, BattleOrder.Bars - 1) },
    };

    public static SpriteRenderer Strip(Vector2 size, Color color, int order) =>
        new() { Sprite = Art.Sprite("fx/pixel"), Size = size, Color = color, Order = order };

    public static SceneObject NameOf(string id, float y) => new SceneObject("name")
    {
        new Canvas { Space = CanvasSpace.World, Order = BattleOrder.Bars }, UiRect.Center(300f, 34f),
        Kit.Text(new Words(id, TextGroup.Name), 26f, UiRect.Fill()),
    }.Placed(0f, y);

    protected override void OnUpdate()
    {
        var highest = ScreenInWorld.Existing is { } screen ? screen.maxPosY - TopDisplay : float.PositiveInfinity;
        Transform.LocalPosition = new Vector2(0f, MathF.Min(restingY, highest - Object.Parent!.Transform.Position.Y));
    }
}
