using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Effects;

/// <summary>Effects shown at the point where a bullet hits. Hundreds appear at once, so they are small and brief.</summary>
public static class HitEffects
{
    private static readonly Color Cyan = Glow.Cyan.Middle;

    /// <summary>Colour of an enemy bullet that has hit something. Not red, because it no longer hurts.</summary>
    private static readonly Color Spent = Glow.Violet.Middle;

    [Template("Effect/hit spark")]
    public static readonly Template<ParticleEmitter> Spark = Effect("hit spark", () => [Mark(0.6f), Spikes(4, 0.34f, 8f, 0.26f, Cyan)]);

    [Template("Effect/hit lance")]
    public static readonly Template<ParticleEmitter> Lance = Effect("hit lance", () => [Mark(0.7f), Spikes(6, 0.38f, 9f, 0.26f, Cyan)]);

    [Template("Effect/hit splash")]
    public static readonly Template<ParticleEmitter> Splash = Effect("hit splash", () => [Mark(0.62f), Drops(5, Cyan)]);

    [Template("Effect/hit ring")]
    public static readonly Template<ParticleEmitter> Ring = Effect("hit ring", () => [Mark(0.5f), Blast(0.9f, 0.2f, Cyan)]);

    [Template("Effect/hit crystal")]
    public static readonly Template<ParticleEmitter> Crystal =
        Effect("hit crystal", () => [Mark(0.6f), Debris(4, "fx/shard_blue_", 0.2f, 5f, 0.3f)]);

    [Template("Effect/hit star")]
    public static readonly Template<ParticleEmitter> Star = Effect("hit star", () => [Mark(0.62f), Twinkles(4, 0.26f, 4f, Cyan)]);

    [Template("Effect/hit blade")]
    public static readonly Template<ParticleEmitter> Blade = Effect("hit blade", () => [Mark(0.72f), Spikes(4, 0.34f, 9f, 0.26f, Cyan)]);

    [Template("Effect/hit fire")]
    public static readonly Template<ParticleEmitter> Fire = Effect("hit fire", () => [Mark(0.62f), Drops(5, Cyan)]);

    /// <summary>A small fireball, for missiles and rockets.</summary>
    [Template("Effect/hit blast")]
    public static readonly Template<ParticleEmitter> Blast =
        Effect("hit blast", () => [.. Fireball(0.85f, 4, 0.35f), Spikes(5, 0.3f, 7f, 0.25f)]);

    /// <summary>Effect of a bullet that explodes with a radius of 2 units.</summary>
    [Template("Effect/hit nova")]
    public static readonly Template<ParticleEmitter> Nova = Effect("hit nova",
        () => [Flash(1.4f, "fx/burst_cyan"), Blast(4f, 0.35f, Cyan), Spikes(10, 0.5f, 12f, 0.35f, Cyan)]);

    [Template("Effect/hostile spark")]
    public static readonly Template<ParticleEmitter> HostileSpark =
        Effect("hostile spark", () => [HostileMark(0.8f), Spikes(6, 0.34f, 7f, 0.26f, Spent)]);

    [Template("Effect/hostile splash")]
    public static readonly Template<ParticleEmitter> HostileSplash = Effect("hostile splash", () => [HostileMark(0.85f), Drops(7, Spent)]);

    [Template("Effect/hostile ring")]
    public static readonly Template<ParticleEmitter> HostileRing = Effect("hostile ring", () => [HostileMark(0.7f), Blast(1.2f, 0.25f, Spent)]);

    [Template("Effect/hostile shards")]
    public static readonly Template<ParticleEmitter> HostileShards =
        Effect("hostile shards", () => [HostileMark(0.8f), Debris(5, size: 0.24f, life: 0.4f)]);

    [Template("Effect/hostile nova")]
    public static readonly Template<ParticleEmitter> HostileNova =
        Effect("hostile nova", () => [HostileMark(1.4f), Blast(4f, 0.35f, Glow.Red.Middle), Spikes(10, 0.5f, 12f, 0.35f, Spent)]);

    /// <summary>Appears where a shield stops a bullet.</summary>
    [Template("Effect/shield hit")]
    public static readonly Template<ParticleEmitter> Shield =
        Effect("shield hit", () => [Light(Glow.Violet, 0.8f, 0.2f, "fx/hexagon"), Twinkles(4, 0.26f, 3f, Glow.Violet.Middle)]);

    /// <summary>Returns an emitter of the star that marks the point of impact.</summary>
    private static ParticleEmitter Mark(float size, string art = "fx/hit")
    {
        var mark = Flash(size, art);
        (mark.Size, mark.Life, mark.SizeOverLife) = (size, 0.12f, new Curve(0.7f, 1f, 0.8f, 0.2f));
        return mark;
    }

    private static ParticleEmitter HostileMark(float size) => Mark(size, "fx/hit_violet");

    private static ParticleEmitter Drops(int count, Color color)
    {
        var drops = Puffs(count, 0.18f, 0.36f);
        (drops.Speed, drops.Color) = ((1.5f, 5f), color);
        return drops;
    }
}
