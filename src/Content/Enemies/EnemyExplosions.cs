using Vantoria.Content.Effects;
using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Enemies;

/// <summary>
/// The explosions of ordinary enemies. Each chapter has its own: enemies burst into ice in "Glass Winter", and into bubbles in "Drowned Stars".
/// </summary>
internal static class EnemyExplosions
{
    private static readonly Sprite[] CloudFrames = Art.Sprites("fx/cloud_", 5);

    [Template("Effect/enemy explosion")]
    public static readonly Template<ParticleEmitter> SmallEffect = Effect("enemy explosion", () => Build(6));

    [Template("Effect/large enemy explosion")]
    public static readonly Template<ParticleEmitter> LargeEffect = Effect("large enemy explosion", () => Build(12));

    private static readonly Explosion Small = Explosions.Small with { Effect = SmallEffect, Seconds = 1f };
    private static readonly Explosion Large = Explosions.Medium with { Effect = LargeEffect, Seconds = 1.4f };

    /// <summary>Returns the explosion of an enemy that is <paramref name="width"/> units wide.</summary>
    public static Explosion ForWidth(float width, bool isLarge) => (isLarge ? Large : Small) with { Scale = Math.Clamp(width, 0.7f, 2f) };

    /// <summary>Returns the parts of an explosion for an enemy that is one unit wide.</summary>
    private static ParticleEmitter[] Build(int pieces)
    {
        var look = Look.Of(Costumes.CurrentSky);
        var ring = Ring(look.Light, 1.8f, 0.3f);
        ring.Tint = Color.White.WithAlpha(0.33f);
        return
        [
            // Solid instead of additive, so that the core is equally bright on every sky.
            Core(1.45f),
            Cloud(look.Light, 1.75f),
            SkyLight(3.6f, 0.3f),
            ring,
            Sparks(look.Light, pieces, 0.36f, 8f, 0.3f),
            look.Art is { } art ? Pieces(art, look, pieces) : Debris(pieces, size: 0.36f, life: 0.7f),
        ];
    }

    /// <summary>Returns an emitter of an opaque burst that lasts a few frames.</summary>
    private static ParticleEmitter Core(float size) => new()
    {
        Sprites = [Art.Sprite("fx/burst")], Order = 1, Bursts = [new(0f, 1)], Duration = 0.05f, Life = 0.09f, Speed = 0f, Size = size,
        Angle = (0f, 360f), SizeOverLife = new Curve(0.8f, 1f, 0.9f),
    };

    /// <summary>Returns an emitter of an outlined cloud that breaks into puffs.</summary>
    private static ParticleEmitter Cloud(Glow light, float size) => new()
    {
        Sprites = CloudFrames, Animated = true, Order = -1, Bursts = [new(0f, 1)], Duration = 0.05f, Life = 0.36f, Speed = 0f, Size = size,
        Angle = (0f, 360f), SizeOverLife = new Curve(0.7f, 0.9f, 1f, 1.05f), Color = new Gradient(light.Middle, light.Middle, light.Edge),
    };

    /// <summary>Returns an emitter of debris in the style of the chapter, such as petals. They slow down quickly, then sink or rise.</summary>
    private static ParticleEmitter Pieces(string art, Look look, int count)
    {
        var pieces = Debris(count, size: 0.5f, speed: 7f, life: 0.75f);
        (pieces.Sprites, pieces.Drag, pieces.Gravity) = (Art.Sprites(art, 3), 4.5f, new Vector2(0f, look.Rise));
        (pieces.SizeOverLife, pieces.Tint) = (new Curve(0.7f, 1f, 0.9f, 0.5f), look.Tint);
        return pieces;
    }

    /// <summary>Look of a chapter's explosions.</summary>
    /// <param name="Art">Prefix of the pieces' sprites. Null for iron shards.</param>
    /// <param name="Rise">Vertical acceleration of the pieces, in units per second squared.</param>
    private sealed record Look(Glow Light, string? Art = null, float Rise = -4f)
    {
        // The core is not white, because a white core would look like an enemy bullet.
        private static readonly Look Fire = new(Glow.Amber with { Core = Glow.Amber.Middle });

        /// <summary>Tint of the pieces.</summary>
        public Color Tint { get; init; } = Color.White;

        public static Look Of(string? sky) => sky switch
        {
            "hive" => new(Coloured("#ffe27a", "#e09a1a"), "fx/bit_hive_", -9f),
            "ocean" => new(Coloured("#7af5e6", "#1aa6b0"), "fx/bit_ocean_", 5f),
            "winter" => new(Coloured("#c8efff", "#5aa6f0"), "fx/bit_winter_"),
            "carnival" => new(Coloured("#ffa6e6", "#b03ad0"), "fx/bit_carnival_", -3f),
            "storm" => new(Coloured("#dcd8ff", "#7a78a8"), "fx/smoke_", 1f) { Tint = new(0.75f, 0.75f, 0.9f, 0.6f) },
            "garden" => new(Coloured("#b6f58a", "#3aa04a"), "fx/bit_garden_", -2f),
            "clock" => new(Coloured("#ffe0a0", "#a87830"), "fx/bit_clock_", -7f),
            "court" => new(Coloured("#d6b0ff", "#7a3ae0"), "fx/bit_court_", -3f),
            _ => Fire,
        };

        private static Glow Coloured(string middle, string edge) => new("burst", Color.Hex(middle), Color.Hex(middle), Color.Hex(edge));
    }
}
