namespace Vantoria.Content.Effects;

/// <summary>Shows hit points in a bar above an object, and a shield in a second bar.</summary>
public sealed class HealthBar : Renderer
{
    private static readonly Color Back = Color.Hex("#0a1030d0"), Lost = Color.White, Shield = Color.Hex("#7fd4ff");

    /// <summary>The bar stays for <c>LastingSeconds</c> after the last hit, then fades out for <c>FadeSeconds</c>.</summary>
    private const float LastingSeconds = 0.45f, FadeSeconds = 0.25f;

    /// <summary>Hits within this many seconds of each other count as continuous fire.</summary>
    private const float MaxHitInterval = 0.3f;

    /// <summary>Height of the HUD at the top of the screen. Health bars stay below it.</summary>
    private const float HudHeight = 1.15f;

    private float shown = 1f, last = 1f, sinceHit = float.PositiveInfinity, underFire;

    public HealthBar() => Order = BattleOrder.Bars;

    public required ObjectDamageable damageable;

    /// <summary>Returns the fraction of the shield that is left. Null if there is no shield.</summary>
    public Func<float>? shield;

    /// <summary>True to hide the bar while the hit points are full.</summary>
    public bool onlyWhenHurt;

    /// <summary>True to show the bar only under continuous fire, for enemies that come in large numbers.</summary>
    public bool onlyUnderFire;

    /// <summary>Seconds for which an <see cref="onlyUnderFire"/> bar stays hidden when continuous fire begins.</summary>
    public float quietSeconds = 0.4f;

    /// <summary>Colour of the hit points. Amber by default, because small red things are dangerous.</summary>
    public Color color = Glow.Amber.Middle;
    public Vector2 size = new(0.9f, 0.09f);

    protected override void OnUpdate()
    {
        var left = damageable.CurrentHpNormalized;
        shown = MathF.Max(left, shown - Time.Delta * 0.9f);
        sinceHit += Time.Delta;
        if (sinceHit < MaxHitInterval) underFire += Time.Delta;
        else if (sinceHit > LastingSeconds + FadeSeconds) underFire = 0f;
        if (left < last) sinceHit = 0f;
        last = left;
    }

    protected override void Draw(DrawList list)
    {
        if (onlyWhenHurt && shown >= 0.995f && shield is null) return;
        var place = Transform.World;
        var highest = ScreenInWorld.Existing is { } screen ? screen.maxPosY - HudHeight : float.PositiveInfinity;
        var alpha = 1f;
        if (onlyUnderFire)
        {
            alpha = Math.Clamp((LastingSeconds + FadeSeconds - sinceHit) / FadeSeconds, 0f, 1f);
            if (underFire < quietSeconds || alpha <= 0f || place.M32 > highest) return;
        }
        place.M32 = MathF.Min(place.M32, highest);
        const float Edge = 0.025f;
        var half = size / 2f;
        list.Box(place, new Rect(-half - new Vector2(Edge), half + new Vector2(Edge)), Back.WithAlpha(Back.A * alpha));
        Part(list, place, shown, Lost.WithAlpha(alpha), -half.Y, half.Y);
        Part(list, place, last, color.WithAlpha(alpha), -half.Y, half.Y);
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
