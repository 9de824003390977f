using Vantoria.Content.Effects;
using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Enemies;

/// <summary>Effects for enemies that appear or land, and for rocks that break.</summary>
internal static class EnemyEffects
{
    [Template("Effect/enemy flash")]
    public static readonly Template<ParticleEmitter> Flash = Effect("enemy flash", () =>
    [
        Light(Glow.Violet, 2.6f, 0.3f, "fx/flash"),
        Ring(Glow.Violet, 1.9f, 0.4f),
        Sparks(Glow.Violet, 10, 0.4f, 6f, 0.4f),
    ]);

    [Template("Effect/enemy glimmer")]
    public static readonly Template<ParticleEmitter> Glimmer = Effect("enemy glimmer", () => [Light(Glow.Violet, 1.5f, 0.3f)]);

    /// <summary>Marks the position where an enemy is about to appear.</summary>
    [Template("Effect/enemy mark")]
    public static readonly Template<ParticleEmitter> Mark = Effect("enemy mark", () => [Target(1.1f, Glow.Pink.Middle, Glow.Red.Middle)]);

    /// <summary>Marks the position where a leaping enemy will land, for the duration of the leap.</summary>
    [Template("Effect/enemy landing")]
    public static readonly Template<ParticleEmitter> Landing = Effect("enemy landing", () => [Target(1.5f, Glow.Red.Middle, Glow.Red.Middle)]);

    [Template("Effect/rubble")]
    public static readonly Template<ParticleEmitter> RubbleEffect = Effect("rubble", () =>
    [
        Smoke(5, 1.5f),
        Light(Glow.Amber, 1.8f, 0.14f),
        new ParticleEmitter
        {
            Sprites = Art.Sprites("enemy/rock_piece_", 3), Bursts = [new Burst(0f, 7)], Duration = 0.05f, Life = (0.5f, 1f), Speed = (1.5f, 5f),
            Drag = 1.5f, Gravity = new(0f, -3f), Size = (0.2f, 0.45f), Angle = (0f, 360f), Spin = (-400f, 400f),
            Color = new Gradient(Color.White, Color.White, Color.White, Color.Clear),
        },
    ]);

    public static readonly Explosion Rubble = new(RubbleEffect, BattleSounds.SmallExplosion, 1.5f, 0.04f, 0.18f);

    private static ParticleEmitter Target(float seconds, Color first, Color last) => new()
    {
        Sprites = [Art.Sprite("fx/target")], Bursts = [new Burst(0f, 1)], Duration = 0.05f, Life = seconds, Speed = 0f, Size = 1.3f, Spin = 90f,
        SizeOverLife = new Curve(1.4f, 1f, 1.1f, 0.9f),
        Color = new Gradient(first.WithAlpha(0f), first, first, last),
    };
}
