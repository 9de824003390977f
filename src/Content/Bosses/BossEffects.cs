using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Bosses;

/// <summary>What only bosses need.</summary>
public static class BossEffects
{
    /// <summary>Small explosions all over a dying boss.</summary>
    [Template("Effect/boss chain")]
    public static readonly Template<ParticleEmitter> Chain = ChainOf("boss chain", 11, BossClips.BreaksAt, 1.1f);

    [Template("Effect/mini boss chain")]
    public static readonly Template<ParticleEmitter> ShortChain = ChainOf("mini boss chain", 5, BossClips.MiniBreaksAt, 0.6f);

    /// <summary>Lights the hole in a wall.</summary>
    [Template("Effect/boss lamp")]
    public static readonly Template<ParticleEmitter> Lamp = Effect("boss lamp", () =>
    [
        Steady("fx/arrow_up", 0.55f, Glow.Green.Middle, 180f),
        Steady("fx/glow", 2.2f, Glow.Green.Middle.WithAlpha(0.45f)),
    ]);

    /// <summary>Marks a place that one should leave.</summary>
    [Template("Effect/boss nest")]
    public static readonly Template<ParticleEmitter> Nest = Effect("boss nest", () =>
    [
        Steady("fx/ring", 2.4f, Glow.Amber.Middle),
        Steady("fx/glow", 3f, Glow.Amber.Middle.WithAlpha(0.5f)),
    ]);

    /// <summary>Lights the lower edge of the screen, from where an echo comes.</summary>
    [Template("Effect/boss edge")]
    public static readonly Template<ParticleEmitter> Edge = Effect("boss edge", () => [Steady("fx/glow", 8f, Glow.Amber.Middle.WithAlpha(0.7f))]);

    private static Template<ParticleEmitter> ChainOf(string name, int count, float seconds, float spread) =>
        Effect(name, () => [Fireball(1.4f, count, spread, seconds), Sparks(Glow.Amber, 12, 0.5f, 9f, 0.5f)]);

    private static ParticleEmitter Steady(string art, float size, Color color, float angle = 0f) => new()
    {
        Sprites = [Art.Sprite(art)], Material = Material.Additive, Bursts = [new Burst(0f, 1)], Duration = 0.05f, Life = 2.1f, Speed = 0f,
        Size = size, Angle = angle,
        SizeOverLife = new Curve(0.4f, 1f, 0.85f, 1f, 0.85f, 1f, 0.85f, 1f, 0.4f),
        Color = new Gradient(color.WithAlpha(0f), color, color, color, color.WithAlpha(0f)),
    };
}

/// <summary>Bullets that only bosses fire.</summary>
public static class BossBullets
{
    /// <summary>Takes its place in a wall, rests, and comes down.</summary>
    [Template("Bullet/enemy/brick")]
    public static readonly Template<Bullet> Brick = Shot.Of(Side.Enemy, new("enemy_orb", HitEffects.HostileSpark), (body, _) => new AimBullet
    {
        rigidbody2D = body, moveToPreparedPosDuration = 0.6f, moveToPreparedPosEase = Ease.OutCubic, preparedTime = 0.9f,
    });

    /// <summary>Stops and drips, so slowly that one can pass between two drops.</summary>
    [Template("Bullet/enemy/dumpling")]
    public static readonly Template<Bullet> Dumpling = Shot.Of(Side.Enemy, new("enemy_big_amber", HitEffects.HostileAmber) { Radius = 0.24f },
        (body, _) => new BulletRainy
    {
        rigidbody2D = body, delaySpawnSubBullet = 1.2f, subBulletTemplate = EnemyBullets.OrbAmber, numberSubBullet = 8,
        restTimeBetweenSubBullet = 0.4f,
        subBulletInheritSpeed = true, subBulletInheritSpeedMultiplier = 1.5f,
    });

    /// <summary>Draws back so far that it leaves the screen for a moment.</summary>
    [Template("Bullet/enemy/far saw")]
    public static readonly Template<Bullet> FarSaw = Shot.Of(Side.Enemy, new("enemy_saw", HitEffects.HostileShards) { Radius = 0.22f, Spin = 500f },
        (body, side) =>
    {
        var saw = Flight.BackThenForward(body, side);
        saw.ignoreScreenBorder = true;
        return saw;
    });

    /// <summary>One of those that Queen Umbra wears; it comes home.</summary>
    [Template("Bullet/enemy/stolen star")]
    public static readonly Template<Bullet> StolenStar =
        Shot.Of(Side.Enemy, new("enemy_star", HitEffects.HostileShards) { Radius = 0.16f, Scale = 1.2f, Spin = 300f }, Flight.Boomerang);
}
