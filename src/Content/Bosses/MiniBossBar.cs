using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>The bar above a mini boss: the bosses' own, but smaller. What a hit took stays white for a moment.</summary>
internal sealed class MiniBossBar : Component
{
    /// <summary>Size in the world, compared to the pictures' own.</summary>
    private const float Scale = 0.75f;

    /// <summary>Units of the plate that show around the bar.</summary>
    private const float Edge = 0.06f;

    /// <summary>Distance from the top of the picture to the middle of the bar. The name fits between.</summary>
    private const float AboveHead = 0.46f;

    private const float NameBelow = -0.29f;

    /// <summary>Seconds that a mini boss lasts at least if it has a plate and a name.</summary>
    private const float MinSeconds = 5f;

    /// <summary>Turns the pink of the bar to white.</summary>
    private static readonly Color Whitened = new(1f, 3.3f, 2.2f);

    private readonly SpriteRenderer fill = Strip("ui/bar_fill_pink", BattleOrder.Bars);
    private readonly SpriteRenderer lost = Strip("ui/bar_fill_pink", BattleOrder.Bars - 1);
    private float shown = 1f;

    /// <summary>How much is left, from 0 to 1.</summary>
    public required Func<float> left;

    public required float width;

    public static SceneObject Build(BossPlan plan, ObjectDamageable damageable)
    {
        // Those that fall at once come in crowds, where names would hide the fight.
        var bar = plan.Seconds >= MinSeconds
            ? Build(2f, () => damageable.CurrentHpNormalized).With(NameOf(plan.Id, NameBelow))
            : new SceneObject("bar") { new HealthBar { damageable = damageable, size = new Vector2(1.2f, 0.1f), onlyWhenHurt = true } };
        return bar.Placed(0f, plan.Reach.Y + AboveHead);
    }

    public static SceneObject Build(float width, Func<float> left)
    {
        var bar = new MiniBossBar { left = left, width = width / Scale };
        var plate = Strip("ui/bar_back", BattleOrder.Bars - 2);
        plate.Size = new Vector2(bar.width, plate.Sprite!.Size.Y);
        bar.lost.Color = Whitened;
        var strips = new SceneObject("strips") { bar, plate, new SceneObject("lost") { bar.lost }, new SceneObject("fill") { bar.fill } };
        strips.Transform.LocalScale = new Vector2(Scale);
        return new SceneObject("bar") { strips };
    }

    public static SceneObject NameOf(string id, float y) => new SceneObject("name")
    {
        new Canvas { Space = CanvasSpace.World, Order = BattleOrder.Bars }, UiRect.Center(300f, 34f),
        Kit.Text(new UiText(id, TextGroup.Name), 26f, UiRect.Fill()),
    }.Placed(0f, y);

    protected override void OnUpdate()
    {
        var now = left();
        shown = MathF.Max(now, shown - Time.Delta * 0.9f);
        Fill(fill, now);
        Fill(lost, shown);
    }

    private void Fill(SpriteRenderer strip, float part)
    {
        var whole = width - 2f * Edge;
        strip.Size = new Vector2(whole * part, strip.Sprite!.Size.Y);
        strip.Transform.LocalPosition = new Vector2(whole * (part - 1f) / 2f, 0f);
    }

    private static SpriteRenderer Strip(string sprite, int order) => new() { Sprite = Art.Sprite(sprite), Fit = SpriteFit.Sliced, Order = order };
}
