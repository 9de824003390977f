namespace Vantoria.Content.Effects;

/// <summary>Hit points over something's head. What a hit took stays white for a moment; a second, thinner bar tells of a shield.</summary>
public sealed class HealthBar : Renderer
{
    private static readonly Color Back = Color.Hex("#0a1030d0"), Lost = Color.White, Shield = Color.Hex("#7fd4ff");
    private float shown = 1f;

    public HealthBar() => Order = BattleOrder.Bars;

    public required ObjectDamageable damageable;

    /// <summary>How much of the shield is left, for those who have one.</summary>
    public Func<float>? shield;

    /// <summary>Many bars that say nothing only hide the shots.</summary>
    public bool onlyWhenHurt;

    public Color color = Color.Hex("#ff4b78");
    public Vector2 size = new(0.9f, 0.09f);

    protected override void OnUpdate() => shown = MathF.Max(damageable.CurrentHpNormalized, shown - Time.Delta * 0.9f);

    protected override void Draw(DrawList list)
    {
        if (onlyWhenHurt && shown >= 0.995f && shield is null) return;
        ref readonly var place = ref Transform.World;
        const float Edge = 0.025f;
        var half = size / 2f;
        list.Box(place, new Rect(-half - new Vector2(Edge), half + new Vector2(Edge)), Back);
        Part(list, place, shown, Lost, -half.Y, half.Y);
        Part(list, place, damageable.CurrentHpNormalized, color, -half.Y, half.Y);
        if (shield is null) return;
        var low = half.Y + 0.045f;
        list.Box(place, new Rect(new Vector2(-half.X - Edge, low - Edge), new Vector2(half.X + Edge, low + 0.05f + Edge)), Back);
        Part(list, place, shield(), Shield, low, low + 0.05f);
    }

    private void Part(DrawList list, in Matrix3x2 place, float part, Color tint, float low, float high)
    {
        if (part > 0f) list.Box(place, new Rect(new Vector2(-size.X / 2f, low), new Vector2(size.X * (part - 0.5f), high)), tint);
    }
}
