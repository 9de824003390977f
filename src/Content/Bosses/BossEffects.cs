using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Bosses;

/// <summary>Effects that only bosses use.</summary>
public static class BossEffects
{
    /// <summary>Seconds of game time until the glow of a boss's explosion has faded.</summary>
    internal const float AfterglowSeconds = 4.5f;

    /// <summary>Played where a boss lands.</summary>
    [Template("Effect/boss landing")]
    public static readonly Template<ParticleEmitter> LandingEffect = Effect("boss landing", () =>
    [
        Blast(9f, 0.35f, Glow.Violet.Middle),
        Smoke(10, 2.2f, 1.1f),
        Debris(12, size: 0.4f, speed: 8f, life: 1f),
    ]);

    [Template("Effect/boss last hit")]
    public static readonly Template<ParticleEmitter> LastHitEffect = Effect("boss last hit", () =>
    [
        Blink(6f),
        Blast(7f, 0.35f, Glow.Cyan.Middle),
        Spikes(16, 0.8f, 16f, 0.5f, Glow.Cyan.Middle),
    ]);

    [Template("Effect/mini boss last hit")]
    public static readonly Template<ParticleEmitter> MiniLastHitEffect = Effect("mini boss last hit", () =>
        [Blink(3f), Spikes(8, 0.5f, 11f, 0.4f, Glow.Cyan.Middle)]);

    /// <summary>Splinters that fly off a boss when it flinches.</summary>
    [Template("Effect/boss chips")]
    public static readonly Template<ParticleEmitter> Chips = Effect("boss chips", () =>
        [Debris(5, size: 0.3f, speed: 7f, life: 0.7f), Spikes(5, 0.4f, 9f, 0.35f)]);

    /// <summary>A red shockwave with a fireball and debris.</summary>
    [Template("Effect/boss phase")]
    public static readonly Template<ParticleEmitter> PhaseEffect = Effect("boss phase", () =>
    [
        .. Fireball(2.8f, 12, 0.7f),
        .. Fireball(1.6f).Shifted(new(-1.1f, 0.6f), 0.1f),
        .. Fireball(1.7f).Shifted(new(1.1f, 0.2f), 0.2f),
        Blast(9f, 0.35f, Glow.Violet.Middle),
        Spikes(18, 0.8f, 16f, 0.5f),
        Debris(18, size: 0.45f, speed: 9f, life: 1.2f),
        Smoke(7, 1.9f, 1.3f),
    ]);

    /// <summary>Set off when a boss enters its next phase.</summary>
    public static readonly Explosion PhaseChange = new(PhaseEffect, BattleSounds.MediumExplosion, 2f, 0.2f) { HitStop = (0.25f, 0.3f, 0f) };

    /// <summary>Small explosions all over a dying boss.</summary>
    [Template("Effect/boss chain")]
    public static readonly Template<ParticleEmitter> Chain = ChainOf("boss chain", 22, BossClips.BreaksAt, 1.1f);

    [Template("Effect/mini boss chain")]
    public static readonly Template<ParticleEmitter> ShortChain = ChainOf("mini boss chain", 7, BossClips.MiniBreaksAt, 0.6f);

    public static readonly Explosion LastHit = new(LastHitEffect, BattleSounds.MediumExplosion, 1f, 0.2f) { HitStop = (0.08f, 0.6f, 0f) };
    public static readonly Explosion MiniLastHit =
        new(MiniLastHitEffect, BattleSounds.SmallExplosion, 0.6f, 0.08f) { HitStop = (0.1f, 0.25f, 0f) };

    /// <summary>A big explosion whose glow, embers and wreckage last until the ship leaves the battle.</summary>
    [Template("Effect/boss explosion")]
    public static readonly Template<ParticleEmitter> FinalEffect = Effect("boss explosion", () =>
    [
        .. Explosions.BigParts(),
        Afterglow(11f, AfterglowSeconds),
        Wreckage(10, size: 0.5f, speed: 9f),
        SlowEmbers(AfterglowSeconds),
        Haze(0.6f * AfterglowSeconds),
    ]);

    /// <summary>Explosion of a dying boss. It slows the game down for a moment.</summary>
    public static readonly Explosion FinalExplosion =
        Explosions.Big with { Effect = FinalEffect, Seconds = AfterglowSeconds, HitStop = (0.2f, 1f, 0.3f) };

    /// <summary>Marks the gap in a wall of bullets.</summary>
    [Template("Effect/boss lamp")]
    public static readonly Template<ParticleEmitter> GapMarker = Effect("boss lamp", () =>
    [
        Steady("fx/arrow_up", 0.55f, Glow.Green.Middle, 180f),
        Steady("fx/glow", 2.2f, Glow.Green.Middle.WithAlpha(0.45f)),
    ]);

    /// <summary>Builds the light that marks where eggs will hatch, to warn the player away from it.</summary>
    public static SceneObject BuildNestMarker(float seconds) => new("nest")
    {
        Steady("fx/ring", 2.4f, Glow.Red.Middle, seconds: seconds),
        Steady("fx/glow", 3f, Glow.Red.Middle.WithAlpha(0.5f), seconds: seconds),
    };

    /// <summary>Returns a very short flash of light.</summary>
    private static ParticleEmitter Blink(float size)
    {
        var light = Light(Glow.Cyan, size, 0.045f, "fx/flare");
        // A hit stop starts at the same moment and would prolong the flash.
        light.Unscaled = true;
        return light;
    }

    private static ParticleEmitter Afterglow(float size, float seconds)
    {
        var light = SkyLight(size, seconds);
        light.Color = new Gradient(Glow.Amber.Edge.WithAlpha(0.35f), Glow.Amber.Edge.WithAlpha(0.2f), Color.Clear);
        return light;
    }

    /// <summary>Returns an emitter of debris that sinks slowly until <see cref="AfterglowSeconds"/> have passed.</summary>
    internal static ParticleEmitter Wreckage(int count, float size, float speed)
    {
        var pieces = Debris(count, size: size, speed: speed, life: AfterglowSeconds);
        (pieces.Gravity, pieces.Spin) = (new Vector2(0f, -1.6f), (-160f, 160f));
        return pieces;
    }

    /// <summary>Returns an emitter of smoke that drifts and shrinks slowly.</summary>
    private static ParticleEmitter Haze(float seconds)
    {
        var haze = Smoke(12, 2.4f, seconds);
        (haze.Drag, haze.Speed, haze.Radius) = (1.2f, (0.4f, 3.4f), 1.6f);
        return haze;
    }

    private static ParticleEmitter SlowEmbers(float seconds)
    {
        var embers = Embers(40);
        (embers.Life, embers.Speed, embers.Gravity) = ((seconds * 0.5f, seconds), (0.5f, 7f), new Vector2(0f, -1.4f));
        return embers;
    }

    /// <summary>Builds a chain of explosions that follow each other faster and faster.</summary>
    private static Template<ParticleEmitter> ChainOf(string name, int count, float seconds, float spread) => Effect(name, () =>
    [
        Spikes(8, 0.6f, 10f, 0.5f),
        .. Enumerable.Range(0, count).SelectMany(i =>
        {
            // The golden angle spreads the explosions evenly. Their distances from the centre alternate.
            var offset = new Vector2(0f, spread * MathF.Sqrt((i * 5 % count + 0.5f) / count)).Rotated(i * 137.5f);
            return Fireball(1f + 0.9f * i / count, 5, 0.42f).Shifted(offset, delay: seconds * MathF.Pow(i / (float)count, 0.6f));
        }),
    ]);

    private static ParticleEmitter Steady(string art, float size, Color color, float angle = 0f, float seconds = 2.1f) => new()
    {
        Sprites = [Art.Sprite(art)], Material = Material.Additive, Bursts = [new Burst(0f, 1)], Duration = 0.05f, Life = seconds, Speed = 0f,
        Size = size, Angle = angle,
        SizeOverLife = new Curve(0.4f, 1f, 0.85f, 1f, 0.85f, 1f, 0.85f, 1f, 0.4f),
        Color = new Gradient(color.WithAlpha(0f), color, color, color, color.WithAlpha(0f)),
    };
}

/// <summary>Bullets that only bosses fire.</summary>
public static class BossBullets
{
    /// <summary>Bullet that flies to its position in a wall of bullets, waits there, then flies down.</summary>
    [Template("Bullet/enemy/brick")]
    public static readonly Template<Bullet> Brick = BrickOf("enemy_orb");

    /// <summary>Bullet that stops and drops smaller bullets, one after another.</summary>
    [Template("Bullet/enemy/dumpling")]
    public static readonly Template<Bullet> Dumpling = Shot.Of(Side.Enemy, new("enemy_big", HitEffects.HostileSpark) { Radius = 0.24f },
        (body, _) => new BulletRainy
        {
            rigidbody2D = body, delaySpawnSubBullet = 1.2f, subBulletTemplate = EnemyBullets.Orb, numberSubBullet = 8,
            restTimeBetweenSubBullet = 0.4f,
            subBulletInheritSpeed = true, subBulletInheritSpeedMultiplier = 1.5f,
        });

    /// <summary>Bullet that first draws back beyond the edge of the screen, then lunges.</summary>
    [Template("Bullet/enemy/far saw")]
    public static readonly Template<Bullet> FarSaw = Shot.Of(Side.Enemy, new("enemy_saw", HitEffects.HostileShards) { Radius = 0.22f, Spin = 500f },
        (body, side) =>
    {
        var saw = Flight.BackThenForward(body, side);
        saw.ignoreScreenBorder = true;
        return saw;
    });

    /// <summary>Queen Umbra's star-shaped bullet, which flies back to her.</summary>
    [Template("Bullet/enemy/stolen star")]
    public static readonly Template<Bullet> StolenStar =
        Shot.Of(Side.Enemy, new("enemy_star", HitEffects.HostileShards) { Radius = 0.16f, Scale = 1.2f, Spin = 300f }, Flight.Boomerang);

    public static Template<Bullet> BrickOf(string art) => Shot.Of(Side.Enemy, new(art, HitEffects.HostileSpark), (body, _) => new AimBullet
    {
        rigidbody2D = body, moveToPreparedPosDuration = 0.6f, moveToPreparedPosEase = Ease.OutCubic, preparedTime = 0.9f,
    });
}
