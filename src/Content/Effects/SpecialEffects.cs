using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Effects;

/// <summary>Effects of the ships' special attacks and of pickups.</summary>
public static class SpecialEffects
{
    [Template("Effect/electric explosion")]
    public static readonly Template<ParticleEmitter> ElectricExplosion = Effect("electric explosion", () =>
    [
        Light(Glow.Cyan, 1.4f, 0.16f, "fx/flash"),
        Ring(Glow.Cyan.Faint, 3.2f, 0.35f, "fx/shockwave"),
        Sparks(Glow.Cyan, 18, 0.6f, 8f, 0.4f),
    ]);

    /// <summary>A ring and sparks, played when the saw-like rotating shield damages an enemy.</summary>
    [Template("Effect/saw cuts")]
    public static readonly Template<ParticleEmitter> SawCuts = Effect("saw cuts", () =>
    [
        Ring(Glow.Cyan.Faint, 3.2f, 0.2f),
        Sparks(Glow.Cyan, 8, 0.35f, 13f, 0.3f),
    ]);

    /// <summary>Explosion of a rotating shield. Its ring covers the damage radius of 3 units.</summary>
    [Template("Effect/shield explosion")]
    public static readonly Template<ParticleEmitter> ShieldExplosion = Effect("shield explosion", () =>
    [
        Light(Glow.Cyan, 2.4f, 0.2f, "fx/flash"),
        Ring(Glow.Cyan.Faint, 6f, 0.4f, "fx/shockwave"),
        Debris(8, "fx/shard_blue_", 0.42f, 10f, 0.5f),
        Sparks(Glow.Cyan, 16, 0.6f, 16f, 0.4f),
    ]);

    /// <summary>Played when the ship collects something, together with a burst in the colour of the pickup.</summary>
    [Template("Effect/catch")]
    public static readonly Template<ParticleEmitter> Catch = Effect("catch", () => [Backlight(Glow.Cyan.Faint, 1.4f, 0.2f)]);

    [Template("Effect/taken amber")]
    public static readonly Template<ParticleEmitter> TakenAmber = BuildTaken(Glow.Amber);

    [Template("Effect/taken green")]
    public static readonly Template<ParticleEmitter> TakenGreen = BuildTaken(Glow.Green);

    [Template("Effect/taken cyan")]
    public static readonly Template<ParticleEmitter> TakenCyan = BuildTaken(Glow.Cyan);

    [Template("Effect/taken violet")]
    public static readonly Template<ParticleEmitter> TakenViolet = BuildTaken(Glow.Violet);

    [Template("Effect/feather appears")]
    public static readonly Template<ParticleEmitter> FeatherAppears =
        Effect("feather appears", () => [Bits(Glow.Cyan, 2, "fx/sparkle", 0.25f, 1.5f)]);

    [Template("Effect/feather flies")]
    public static readonly Template<ParticleEmitter> FeatherFlies = Effect("feather flies", () => [Light(Glow.Cyan, 0.5f)]);

    private static ParticleEmitter Backlight(Glow glow, float size, float seconds, string art = "fx/glow") =>
        Light(glow, size, seconds, art).DrawnAt(BattleOrder.PlayerFlash);

    private static Template<ParticleEmitter> BuildTaken(Glow glow) => Effect("taken", () =>
    {
        // Leave out the white core, because it would make all colours look the same on the bright ship.
        var pure = glow with { Core = glow.Middle };
        return
        [
            Backlight(pure, 2f, 0.22f, "fx/flare"), Ring(pure, 2f, 0.4f, "fx/ring").DrawnAt(BattleOrder.PlayerFlash),
            Bits(pure, 12, "fx/sparkle", 0.45f, 6f),
        ];
    });
}
