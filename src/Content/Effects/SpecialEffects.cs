using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Effects;

/// <summary>What the ships' specials set off.</summary>
public static class SpecialEffects
{
    [Template("Effect/electric explosion")]
    public static readonly Template<ParticleEmitter> ElectricExplosion = Effect("electric explosion", () =>
    [
        Light(Glow.Cyan, 2.6f, 0.16f, "fx/flash"),
        Ring(Glow.Cyan.Faint, 6f, 0.35f, "fx/shockwave"),
        Sparks(Glow.Cyan, 18, 0.6f, 15f, 0.4f),
    ]);

    [Template("Effect/shield explosion")]
    public static readonly Template<ParticleEmitter> ShieldExplosion = Effect("shield explosion", () =>
    [
        Light(Glow.Green, 2.2f, 0.2f, "fx/hexagon"),
        Ring(Glow.Green.Faint, 6f, 0.4f, "fx/ring"),
        Bits(Glow.Green, 14, "fx/hexagon", 0.4f, 8f),
    ]);

    [Template("Effect/feather appears")]
    public static readonly Template<ParticleEmitter> FeatherAppears =
        Effect("feather appears", () => [Bits(Glow.Amber, 2, "fx/sparkle", 0.25f, 1.5f)]);

    [Template("Effect/feather flies")]
    public static readonly Template<ParticleEmitter> FeatherFlies = Effect("feather flies", () => [Light(Glow.Amber, 0.5f)]);
}
