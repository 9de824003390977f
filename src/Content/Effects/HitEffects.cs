using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Effects;

/// <summary>Effects shown at the point where a bullet hits. Hundreds appear at once, so they are small and brief.</summary>
public static class HitEffects
{
    /// <summary>Cyan light without a white core, because many white cores would add up and hide the enemy.</summary>
    private static readonly Glow Cool = Glow.Cyan with { Core = Glow.Cyan.Middle };

    /// <summary>Light of an enemy bullet that has hit something. Not red and without a white core, because it no longer hurts.</summary>
    private static readonly Glow Spent = Glow.Violet with { Core = Glow.Violet.Middle };

    [Template("Effect/hit spark")]
    public static readonly Template<ParticleEmitter> Spark = Effect("hit spark", () => [Mark(0.62f), Sparks(Cool, 4, 0.28f, 8f)]);

    [Template("Effect/hit lance")]
    public static readonly Template<ParticleEmitter> Lance = Effect("hit lance", () => [Mark(0.75f), Sparks(Cool, 6, 0.34f, 9f)]);

    [Template("Effect/hit splash")]
    public static readonly Template<ParticleEmitter> Splash = Effect("hit splash", () => [Mark(0.66f), Bits(Cool, 5, size: 0.19f, speed: 5f)]);

    [Template("Effect/hit ring")]
    public static readonly Template<ParticleEmitter> Ring = Effect("hit ring", () => [Mark(0.5f), EffectParts.Ring(Cool, 0.85f, 0.18f)]);

    [Template("Effect/hit crystal")]
    public static readonly Template<ParticleEmitter> Crystal =
        Effect("hit crystal", () => [Mark(0.62f), Debris(4, "fx/shard_blue_", 0.2f, 5f, 0.3f)]);

    [Template("Effect/hit star")]
    public static readonly Template<ParticleEmitter> Star = Effect("hit star", () => [Mark(0.66f), Bits(Cool, 4, "fx/sparkle", 0.3f, 4f)]);

    [Template("Effect/hit blade")]
    public static readonly Template<ParticleEmitter> Blade = Effect("hit blade", () => [Mark(0.78f), Sparks(Cool, 4, 0.3f, 9f)]);

    [Template("Effect/hit fire")]
    public static readonly Template<ParticleEmitter> Fire = Effect("hit fire", () => [Mark(0.66f), Bits(Cool, 5, size: 0.21f, speed: 5f)]);

    /// <summary>A small fireball, for missiles and rockets.</summary>
    [Template("Effect/hit blast")]
    public static readonly Template<ParticleEmitter> Blast =
        Effect("hit blast", () => [Fireball(0.9f), Light(Glow.Amber, 0.7f), Sparks(Glow.Amber, 6, 0.3f)]);

    /// <summary>Effect of a bullet that explodes with a radius of 2 units.</summary>
    [Template("Effect/hit nova")]
    public static readonly Template<ParticleEmitter> Nova = Effect("hit nova",
        () => [EffectParts.Ring(Glow.Cyan.Faint, 4f, 0.35f, "fx/shockwave"), Shine(Glow.Cyan.Faint, 3f), Sparks(Glow.Cyan, 14, 0.5f, 12f, 0.35f)]);

    [Template("Effect/hostile spark")]
    public static readonly Template<ParticleEmitter> HostileSpark = Effect("hostile spark", () => [Sparks(Spent, 6), Light(Spent, 0.9f)]);

    [Template("Effect/hostile splash")]
    public static readonly Template<ParticleEmitter> HostileSplash = Effect("hostile splash", () => [Bits(Spent, 8), Light(Spent, 1f)]);

    [Template("Effect/hostile ring")]
    public static readonly Template<ParticleEmitter> HostileRing =
        Effect("hostile ring", () => [EffectParts.Ring(Spent, 1.2f), Light(Spent, 0.8f)]);

    [Template("Effect/hostile shards")]
    public static readonly Template<ParticleEmitter> HostileShards =
        Effect("hostile shards", () => [Debris(5, size: 0.24f, life: 0.4f), Light(Spent, 0.9f)]);

    [Template("Effect/hostile nova")]
    public static readonly Template<ParticleEmitter> HostileNova = Effect("hostile nova",
        () => [EffectParts.Ring(Glow.Red, 4f, 0.35f, "fx/shockwave"), Shine(Glow.Red, 3f), Sparks(Spent, 14, 0.5f, 12f, 0.35f)]);

    /// <summary>Appears where a shield stops a bullet.</summary>
    [Template("Effect/shield hit")]
    public static readonly Template<ParticleEmitter> Shield =
        Effect("shield hit", () => [Light(Glow.Violet, 0.8f, 0.2f, "fx/hexagon"), Bits(Glow.Violet, 4, "fx/sparkle", 0.3f, 3f)]);

    private static ParticleEmitter Mark(float size) => Light(Cool, 0.85f * size, 0.1f, "fx/hit");
}
