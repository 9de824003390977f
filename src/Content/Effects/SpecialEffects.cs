using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Effects;

/// <summary>Effects of the ships' special attacks and of pickups.</summary>
public static class SpecialEffects
{
    /// <summary>Colour of the rotating shield and of the other shots of its ship.</summary>
    private static readonly Color Emerald = Color.Hex("#2ee8a0");

    [Template("Effect/electric explosion")]
    public static readonly Template<ParticleEmitter> ElectricExplosion = Effect("electric explosion", () =>
    [
        Flash(1.3f, "fx/burst_cyan"),
        Blast(3.2f, 0.35f, Glow.Cyan.Middle),
        Spikes(10, 0.5f, 10f, 0.4f, Glow.Cyan.Middle),
    ]);

    /// <summary>A ring and sparks, played when the saw-like rotating shield damages an enemy.</summary>
    [Template("Effect/saw cuts")]
    public static readonly Template<ParticleEmitter> SawCuts = Effect("saw cuts", () =>
    [
        Blast(3.2f, 0.25f, Emerald.WithAlpha(0.5f)),
        Spikes(6, 0.4f, 13f, 0.3f, Emerald),
    ]);

    /// <summary>Explosion of a rotating shield. Its ring covers the damage radius of 3 units.</summary>
    [Template("Effect/shield explosion")]
    public static readonly Template<ParticleEmitter> ShieldExplosion = Effect("shield explosion", () =>
    [
        Flash(2.2f, "fx/burst_green"),
        Blast(6f, 0.35f, Emerald),
        Twinkles(8, 0.42f, 10f, Emerald),
        Spikes(12, 0.6f, 16f, 0.4f, Emerald),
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
        Effect("feather appears", () => [Twinkles(2, 0.25f, 1.5f, Glow.Cyan.Middle)]);

    [Template("Effect/feather flies")]
    public static readonly Template<ParticleEmitter> FeatherFlies = Effect("feather flies", () => [Light(Glow.Cyan, 0.5f)]);

    /// <summary>Played when a shield around a ship is used up: its bubble bursts.</summary>
    [Template("Effect/bubble bursts")]
    public static readonly Template<ParticleEmitter> BubbleBursts = Effect("bubble bursts", () =>
    [
        Blast(1.3f, 0.3f, Glow.Cyan.Middle),
        Debris(8, "fx/shard_blue_", 0.16f, 4f, 0.4f),
        Twinkles(6, 0.2f, 4f, Glow.Cyan.Middle),
    ]);

    private static ParticleEmitter Backlight(Glow glow, float size, float seconds) =>
        Light(glow, size, seconds).DrawnAt(BattleOrder.PlayerFlash);

    private static Template<ParticleEmitter> BuildTaken(Glow glow) => Effect("taken", () =>
    [
        // Without a white core, because it would make all colours look the same on the bright ship.
        Backlight(glow with { Core = glow.Middle }, 1.8f, 0.22f),
        Blast(2.1f, 0.35f, glow.Middle).DrawnAt(BattleOrder.PlayerFlash),
        Twinkles(10, 0.42f, 6.5f, glow.Middle),
    ]);
}
