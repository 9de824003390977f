using Vantoria.Content.Effects;
using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Enemies;

/// <summary>
/// The explosions of ordinary enemies. Each chapter has its own: enemies burst into ice in "Glass Winter", and into bubbles in "Drowned Stars".
/// </summary>
internal static class EnemyExplosions
{
    [Template("Effect/enemy explosion")]
    public static readonly Template<ParticleEmitter> SmallEffect = Effect("enemy explosion", () => Build(isLarge: false));

    [Template("Effect/large enemy explosion")]
    public static readonly Template<ParticleEmitter> LargeEffect = Effect("large enemy explosion", () => Build(isLarge: true));

    [Template("Effect/leader explosion")]
    public static readonly Template<ParticleEmitter> LeaderEffect = Effect("leader explosion", () =>
    [
        .. Build(isLarge: true),
        Blast(3.4f, 0.4f, Look.Of(Costumes.CurrentSky).Flame.Bright),
        Embers(14),
        Smoke(5, 1.5f, 1.1f),
    ]);

    /// <summary>Maximum number of seconds from the flash to the fireball.</summary>
    private const float MaxDelay = 0.12f;

    private static readonly Explosion Small = Explosions.Small with { Effect = SmallEffect };
    private static readonly Explosion Large = Explosions.Medium with { Effect = LargeEffect };

    /// <summary>Returns the explosion of an enemy that is <paramref name="width"/> units wide.</summary>
    public static Explosion ForWidth(float width, bool isLarge) =>
        (isLarge ? Large : Small) with { Scale = Math.Clamp(width, 0.7f, 2f), DebrisSound = Look.Of(Costumes.CurrentSky).Sound };

    /// <summary>Returns the explosion of a leader that is normally <paramref name="width"/> units wide.</summary>
    public static Explosion ForLeader(float width) =>
        ForWidth(width, isLarge: true) with { Effect = LeaderEffect, Scale = Math.Clamp(1.4f * width, 1.2f, 2.6f), Shake = 0.16f };

    /// <summary>Returns the parts of an explosion for an enemy that is one unit wide.</summary>
    private static ParticleEmitter[] Build(bool isLarge)
    {
        var pieces = isLarge ? 12 : 6;
        var look = Look.Of(Costumes.CurrentSky);
        var flame = look.Flame with { Haze = Costumes.CurrentHaze };
        return
        [
            // Each instance has its own delay, so that the fireballs of a group that dies at once do not look alike.
            .. Fireball(1.45f, isLarge ? 9 : 6, isLarge ? 0.6f : 0.46f, flame, MaxDelay * Rng.ForEffects.NextSingle()),
            Glare(1.5f, look.Flame),
            SkyLight(3.2f, 0.25f),
            Spikes(pieces, 0.42f, 9f, 0.3f, look.Flame.Bright),
            look.Art is { } art ? Pieces(art, look, pieces) : Debris(pieces, size: 0.36f, life: 0.7f),
        ];
    }

    /// <summary>Returns an emitter of debris in the style of the chapter, such as petals. They slow down quickly, then sink or rise.</summary>
    private static ParticleEmitter Pieces(string art, Look look, int count)
    {
        var pieces = Debris(count, size: 0.5f, speed: 7f, life: 0.75f);
        (pieces.Sprites, pieces.Drag, pieces.Gravity) = (Art.Sprites(art, 3), 4.5f, new Vector2(0f, look.Rise));
        pieces.SizeOverLife = new Curve(0.7f, 1f, 0.9f, 0f);
        return pieces;
    }

    /// <summary>Look of a chapter's explosions.</summary>
    /// <param name="Art">Prefix of the pieces' sprites. Null for iron shards.</param>
    /// <param name="Rise">Vertical acceleration of the pieces, in units per second squared.</param>
    /// <param name="Sound">Sound of the pieces. Null for none.</param>
    private sealed record Look(Flame Flame, string? Art = null, float Rise = -4f, SoundData? Sound = null)
    {
        private static readonly SoundData
            Ice = new("Battle", "Debris Ice"), Bubbles = new("Battle", "Debris Bubbles"),
            Leaves = new("Battle", "Debris Leaves"), Clockwork = new("Battle", "Debris Clockwork");

        public static Look Of(string? sky) => sky switch
        {
            "hive" => new(new("#ffd84a", "#e8921a"), "fx/bit_hive_", -9f),
            "ocean" => new(new("#7af5e6", "#1fa9c0"), "fx/bit_ocean_", 5f, Bubbles),
            "winter" => new(new("#c8efff", "#5aa6f0"), "fx/bit_winter_", Sound: Ice),
            "carnival" => new(new("#ff9ae2", "#c23ad0"), "fx/bit_carnival_", -3f, Leaves),
            "storm" => new(new("#e2dcff", "#8a7ce0"), "fx/bit_storm_", -6f),
            "garden" => new(new("#c2f57a", "#3fae4a"), "fx/bit_garden_", -2f, Leaves),
            "clock" => new(new("#ffdc94", "#c8823a"), "fx/bit_clock_", -7f, Clockwork),
            "court" => new(new("#d6b0ff", "#8a40ea"), "fx/bit_court_", -3f, Ice),
            _ => new(Flame.Fire),
        };
    }
}
