using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>Health bar above a mini boss. Lost hit points stay white for a moment.</summary>
internal sealed class MiniBossBar : Component
{
    private const float Scale = 0.75f;

    /// <summary>Width of the background's border around the bar, in units.</summary>
    private const float Edge = 0.06f;

    /// <summary>Distance from the boss's sprites to the bar above. The name is in between.</summary>
    private const float AboveHead = 0.46f;

    private const float NameBelow = -0.29f;

    /// <summary>Tint that turns the bar's amber sprite white.</summary>
    private static readonly Color WhiteTint = new(1f, 1.3f, 4f);

    private readonly SpriteRenderer fill = Strip("ui/bar_fill_amber", BattleOrder.Bars);
    private readonly SpriteRenderer trail = Strip("ui/bar_fill_amber", BattleOrder.Bars - 1);
    private float trailing = 1f;

    /// <summary>Returns the fraction of hit points left, from 0 to 1.</summary>
    public required Func<float> getFraction;

    public required float width;

    public static SceneObject Build(BossPlan plan, ObjectDamageable damageable)
    {
        var bar = plan.HasName
            ? Build(2f, () => damageable.CurrentHpNormalized).With(BuildName(plan.Id, NameBelow))
            : new SceneObject("bar") { new HealthBar { damageable = damageable, size = new Vector2(1.2f, 0.1f), onlyWhenHurt = true } };
        return bar.Placed(0f, plan.Extent.Y + AboveHead);
    }

    public static SceneObject Build(float width, Func<float> getFraction)
    {
        var bar = new MiniBossBar { getFraction = getFraction, width = width / Scale };
        var plate = Strip("ui/bar_back", BattleOrder.Bars - 2);
        plate.Size = new Vector2(bar.width, plate.Sprite!.Size.Y);
        bar.trail.Color = WhiteTint;
        var strips = new SceneObject("strips") { bar, plate, new SceneObject("lost") { bar.trail }, new SceneObject("fill") { bar.fill } };
        strips.Transform.LocalScale = new Vector2(Scale);
        return new SceneObject("bar") { strips };
    }

    public static SceneObject BuildName(string id, float y) => new SceneObject("name")
    {
        new Canvas { Space = CanvasSpace.World, Order = BattleOrder.Bars }, UiRect.Center(300f, 34f),
        Kit.Text(new UiText(id, TextGroup.Name), 26f, UiRect.Fill()),
    }.Placed(0f, y);

    protected override void OnUpdate()
    {
        var now = getFraction();
        trailing = MathF.Max(now, trailing - Time.Delta * 0.9f);
        Fill(fill, now);
        Fill(trail, trailing);
    }

    private void Fill(SpriteRenderer strip, float fraction)
    {
        var fullWidth = width - 2f * Edge;
        strip.Size = new Vector2(fullWidth * fraction, strip.Sprite!.Size.Y);
        strip.Transform.LocalPosition = new Vector2(fullWidth * (fraction - 1f) / 2f, 0f);
    }

    private static SpriteRenderer Strip(string sprite, int order) => new() { Sprite = Art.Sprite(sprite), Fit = SpriteFit.Sliced, Order = order };
}
