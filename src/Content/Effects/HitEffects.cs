using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Effects;

/// <summary>What a shot leaves where it hits. Small and short, because hundreds come at once.</summary>
public static class HitEffects
{
    [Template("Effect/hit spark")]
    public static readonly Template<ParticleEmitter> Spark = Effect("hit spark", () => [Sparks(Glow.Cyan, 5), Light(Glow.Cyan.Faint, 0.7f)]);

    [Template("Effect/hit lance")]
    public static readonly Template<ParticleEmitter> Lance =
        Effect("hit lance", () => [Sparks(Glow.Cyan, 9, 0.5f, 10f), Light(Glow.Cyan.Faint, 1.1f, art: "fx/flash")]);

    [Template("Effect/hit splash")]
    public static readonly Template<ParticleEmitter> Splash = Effect("hit splash", () => [Bits(Glow.Cyan, 8), Light(Glow.Cyan.Faint, 1f)]);

    [Template("Effect/hit ring")]
    public static readonly Template<ParticleEmitter> Ring = Effect("hit ring", () => [EffectParts.Ring(Glow.Cyan, 1.1f), Light(Glow.Cyan.Faint, 0.7f)]);

    [Template("Effect/hit crystal")]
    public static readonly Template<ParticleEmitter> Crystal =
        Effect("hit crystal", () => [Debris(5, "fx/shard_blue_", 0.24f, 5f, 0.4f), Light(Glow.Cyan.Faint, 0.8f)]);

    [Template("Effect/hit star")]
    public static readonly Template<ParticleEmitter> Star =
        Effect("hit star", () => [Bits(Glow.Cyan, 5, "fx/sparkle", 0.45f, 3f), Light(Glow.Cyan.Faint, 0.9f)]);

    [Template("Effect/hit blade")]
    public static readonly Template<ParticleEmitter> Blade =
        Effect("hit blade", () => [Light(Glow.Cyan.Faint, 1.5f, 0.16f, "fx/flare"), Sparks(Glow.Cyan, 4, 0.35f, 9f)]);

    [Template("Effect/hit fire")]
    public static readonly Template<ParticleEmitter> Fire = Effect("hit fire", () => [Bits(Glow.Cyan, 7, size: 0.34f), Light(Glow.Cyan.Faint, 1f)]);

    /// <summary>For warheads: a small fireball of their own.</summary>
    [Template("Effect/hit blast")]
    public static readonly Template<ParticleEmitter> Blast =
        Effect("hit blast", () => [Fireball(1.1f), Light(Glow.Amber, 1.3f), Sparks(Glow.Amber, 6, 0.4f)]);

    /// <summary>For what bursts over a wide circle, 2 units to each side.</summary>
    [Template("Effect/hit nova")]
    public static readonly Template<ParticleEmitter> Nova = Effect("hit nova",
        () => [EffectParts.Ring(Glow.Cyan.Faint, 4f, 0.35f, "fx/shockwave"), Shine(Glow.Cyan.Faint, 3f), Sparks(Glow.Cyan, 14, 0.5f, 12f, 0.35f)]);

    [Template("Effect/hostile spark")]
    public static readonly Template<ParticleEmitter> HostileSpark = Effect("hostile spark", () => [Sparks(Glow.Red, 6), Light(Glow.Red, 0.9f)]);

    [Template("Effect/hostile amber")]
    public static readonly Template<ParticleEmitter> HostileAmber = Effect("hostile amber", () => [Sparks(Glow.Amber, 6), Light(Glow.Amber, 0.9f)]);

    [Template("Effect/hostile splash")]
    public static readonly Template<ParticleEmitter> HostileSplash = Effect("hostile splash", () => [Bits(Glow.Red, 8), Light(Glow.Red, 1f)]);

    [Template("Effect/hostile ring")]
    public static readonly Template<ParticleEmitter> HostileRing =
        Effect("hostile ring", () => [EffectParts.Ring(Glow.Red, 1.2f), Light(Glow.Red, 0.8f)]);

    [Template("Effect/hostile shards")]
    public static readonly Template<ParticleEmitter> HostileShards =
        Effect("hostile shards", () => [Debris(5, size: 0.24f, life: 0.4f), Light(Glow.Red, 0.9f)]);

    [Template("Effect/hostile nova")]
    public static readonly Template<ParticleEmitter> HostileNova = Effect("hostile nova",
        () => [EffectParts.Ring(Glow.Red, 4f, 0.35f, "fx/shockwave"), Shine(Glow.Red, 3f), Sparks(Glow.Red, 14, 0.5f, 12f, 0.35f)]);

    /// <summary>Shots that a shield swallows.</summary>
    [Template("Effect/shield hit")]
    public static readonly Template<ParticleEmitter> Shield =
        Effect("shield hit", () => [Light(Glow.Violet, 0.8f, 0.2f, "fx/hexagon"), Bits(Glow.Violet, 4, "fx/sparkle", 0.3f, 3f)]);
}
