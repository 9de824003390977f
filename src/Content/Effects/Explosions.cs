using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Effects;

/// <summary>The explosions of the game, by size.</summary>
public static class Explosions
{
    /// <summary>Colours of lights and sparks. The core is not white, because a white core would look like an enemy bullet.</summary>
    private static readonly Glow Warm = Glow.Amber with { Core = Glow.Amber.Middle };

    [Template("Effect/small explosion")]
    public static readonly Template<ParticleEmitter> SmallEffect = Effect("small explosion", () =>
    [
        SkyLight(5.5f, 0.32f),
        Fireball(1.9f),
        Light(Warm, 1.1f, 0.07f),
        Ring(Warm, 1.9f, 0.3f),
        Sparks(Warm, 12, 0.45f, 9f, 0.45f),
        Embers(6),
        Debris(6),
        Smoke(3, 1.2f),
    ]);

    [Template("Effect/medium explosion")]
    public static readonly Template<ParticleEmitter> MediumEffect = Effect("medium explosion", () =>
    [
        SkyLight(9f, 0.45f),
        Fireball(2.8f, 4, 0.6f, 0.22f),
        Light(Warm, 1.8f, 0.1f),
        Light(Warm, 2.8f, 0.14f, "fx/flare"),
        Ring(Warm, 3.6f, 0.4f, "fx/ring"),
        Sparks(Warm, 26, 0.6f, 13f, 0.6f),
        Embers(14),
        Debris(14, size: 0.42f, speed: 8f, life: 1.1f),
        Smoke(7, 1.9f, 1.3f),
    ]);

    [Template("Effect/big explosion")]
    public static readonly Template<ParticleEmitter> BigEffect = Effect("big explosion", BigParts);

    public static readonly Explosion Small = new(SmallEffect, BattleSounds.SmallExplosion, 1.5f, 0.04f, 0.18f);
    public static readonly Explosion Medium = new(MediumEffect, BattleSounds.MediumExplosion, 2f, 0.12f, 0.35f);
    public static readonly Explosion Big = new(BigEffect, BattleSounds.BigExplosion, 3f, 0.3f, 0.8f);

    internal static ParticleEmitter[] BigParts() =>
    [
        SkyLight(20f, 0.9f),
        Fireball(3.2f, 14, 1.7f, 0.9f),
        Light(Warm, 5f, 0.14f, "fx/flash"),
        Light(Warm, 6f, 0.3f, "fx/flare"),
        Ring(Warm, 8f, 0.6f, "fx/shockwave"),
        Ring(Glow.Violet, 5.5f, 0.8f, "fx/ring"),
        Sparks(Warm, 60, 0.9f, 18f, 0.9f),
        Embers(40),
        Debris(34, size: 0.55f, speed: 11f, life: 1.6f),
        Smoke(14, 2.8f, 1.9f),
    ];
}
