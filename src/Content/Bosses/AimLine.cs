using Vantoria.Content.Effects;

namespace Vantoria.Content.Bosses;

/// <summary>
/// A band that shows where a boss is about to fire. Bright dashes run along it. It is translucent until just before the attack, when it turns white.
/// </summary>
internal sealed class AimLine : Component
{
    private const float FlashSeconds = 0.3f, DashesPerSecond = 2.5f;

    /// <summary>Opacity of the line until it turns white.</summary>
    private const float QuietAlpha = 0.6f;

    private static readonly Color DashColor = Color.Hex("#ffe3ea");
    private static readonly Gradient White = new(Color.White, Color.White.WithAlpha(0.6f));

    private readonly LineRenderer band, dashes;
    private readonly Gradient bandColor;
    private float attackTime;

    /// <param name="band">The line's background. The dashes run along its centre.</param>
    /// <param name="dashWidth">Width of the dashes in units.</param>
    private AimLine(LineRenderer band, float dashWidth)
    {
        (this.band, bandColor) = (band, band.Color);
        dashes = new LineRenderer
        {
            Width = dashWidth, Sprite = Art.Sprite("fx/aim_dash"), Tiled = true, Color = DashColor, Order = BattleOrder.AimLine + 1,
        };
        dashes.SetPoints([.. band.Points]);
    }

    /// <summary>Seconds from the activation of the line until the attack.</summary>
    public required float Seconds { get; init; }

    /// <summary>Builds the line of a gun that aims at the ship.</summary>
    public static SceneObject Build(float seconds)
    {
        var band = new LineRenderer
        {
            Width = 0.13f, Color = new Gradient(Glow.Red.Middle.WithAlpha(0.6f), Glow.Red.Middle.WithAlpha(0.35f)),
            Material = Bullets.Side.Enemy.LightMaterial, Order = BattleOrder.AimLine,
        };
        band.SetPoints(new Vector2(0f, 0.3f), new Vector2(0f, 14f));
        return Build(band, 0.1f, seconds);
    }

    /// <summary>Builds the line that warns of a beam.</summary>
    /// <param name="width">Width of the beam.</param>
    public static SceneObject BuildForBeam(float width, Vector2 from, Vector2 to, float seconds)
    {
        var band = new LineRenderer
        {
            Width = width, Sprite = Art.Sprite("fx/beam_warning"), Color = Glow.Red.Middle, Material = Bullets.Side.Enemy.LightMaterial,
            Order = BattleOrder.AimLine,
        };
        band.SetPoints(from, to);
        return Build(band, 0.16f, seconds);
    }

    private static SceneObject Build(LineRenderer band, float dashWidth, float seconds)
    {
        var line = new AimLine(band, dashWidth) { Seconds = seconds };
        return new SceneObject("aim line") { line, band, new SceneObject("dashes") { line.dashes } };
    }

    protected override void OnEnabled() => attackTime = Time.Now + Seconds;

    protected override void OnUpdate()
    {
        dashes.TextureOffset = Time.Now * DashesPerSecond % 1f;
        var secondsLeft = attackTime - Time.Now;
        var isAboutToFire = secondsLeft is > 0f and < FlashSeconds;
        band.Color = isAboutToFire ? White : bandColor;
        dashes.Color = isAboutToFire ? DashColor : DashColor.WithAlpha(QuietAlpha);
    }
}
