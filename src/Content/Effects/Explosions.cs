using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Effects;

/// <summary>The explosions of the game, by size.</summary>
public static class Explosions
{
    private static readonly Color BlastColor = Color.Hex("#ffe6a0");

    [Template("Effect/small explosion")]
    public static readonly Template<ParticleEmitter> SmallEffect = Effect("small explosion", () =>
    [
        .. Fireball(1.7f),
        Glare(2.4f),
        SkyLight(4.5f, 0.3f),
        Spikes(8, 0.5f, 10f, 0.35f),
        Embers(5),
        Debris(6),
    ]);

    [Template("Effect/medium explosion")]
    public static readonly Template<ParticleEmitter> MediumEffect = Effect("medium explosion", () =>
    [
        .. Fireball(2.6f, 11, 0.7f),
        .. Fireball(1.3f, 5).Shifted(new(-1f, 0.5f), 0.12f),
        .. Fireball(1.5f, 5).Shifted(new(0.9f, -0.5f), 0.2f),
        Glare(4.2f),
        SkyLight(7f, 0.4f),
        Blast(4.4f, 0.35f, BlastColor),
        Spikes(14, 0.8f, 15f, 0.45f),
        Embers(12),
        Debris(14, size: 0.42f, speed: 8f, life: 1.1f),
        Smoke(6, 1.9f, 1.2f),
    ]);

    [Template("Effect/big explosion")]
    public static readonly Template<ParticleEmitter> BigEffect = Effect("big explosion", BigParts);

    /// <summary>Explosion of a ship that has lives left. Drawn behind the next ship, and in real time, because a hit starts slow motion.</summary>
    [Template("Effect/lost life")]
    public static readonly Template<ParticleEmitter> LostLifeEffect = Effect("lost life", () =>
    {
        ParticleEmitter[] parts =
        [
            .. Fireball(1.7f, 9, 0.45f),
            Blast(2.7f, 0.35f, BlastColor),
            Spikes(12, 0.6f, 12f, 0.35f),
            Debris(8, size: 0.3f, life: 0.45f),
        ];
        foreach (var part in parts) (part.Order, part.Unscaled) = (part.Order + BattleOrder.PlayerFlash - 2 - BattleOrder.Effect, true);
        return parts;
    });

    public static readonly Explosion Small = new(SmallEffect, BattleSounds.SmallExplosion, 2f, 0.04f);
    public static readonly Explosion Medium = new(MediumEffect, BattleSounds.MediumExplosion, 2f, 0.12f);
    public static readonly Explosion LostLife = Medium with { Effect = LostLifeEffect };
    public static readonly Explosion Big = new(BigEffect, BattleSounds.BigExplosion, 2f);

    internal static ParticleEmitter[] BigParts() =>
    [
        .. Fireball(4.6f, 22, 1.3f),
        .. Fireball(2f).Shifted(new(-1.9f, 0.9f), 0.18f),
        .. Fireball(2.3f).Shifted(new(1.8f, 0.4f), 0.3f),
        .. Fireball(1.8f).Shifted(new(-0.9f, -1.6f), 0.42f),
        .. Fireball(2f).Shifted(new(0.7f, 1.9f), 0.55f),
        Glare(8f),
        SkyLight(16f, 0.8f),
        Blast(9f, 0.35f, BlastColor),
        Spikes(26, 1.3f, 22f, 0.7f),
        Embers(30),
        Debris(34, size: 0.55f, speed: 11f, life: 1.6f),
        Smoke(14, 3f, 1.9f),
    ];
}
