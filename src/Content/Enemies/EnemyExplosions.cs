using Vantoria.Content.Effects;
using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Enemies;

/// <summary>
/// The explosions of ordinary enemies. Each chapter has its own: enemies burst into ice in "Glass Winter", and into bubbles in "Drowned Stars".
/// </summary>
internal static class EnemyExplosions
{
    [Template("Effect/enemy explosion")]
    public static readonly Template<ParticleEmitter> SmallEffect = Effect("enemy explosion", () => Build(1f, 9));

    [Template("Effect/large enemy explosion")]
    public static readonly Template<ParticleEmitter> LargeEffect = Effect("large enemy explosion", () => Build(1.6f, 18));

    public static readonly Explosion Small = Explosions.Small with { Effect = SmallEffect, Seconds = 1f };
    public static readonly Explosion Large = Explosions.Medium with { Effect = LargeEffect, Seconds = 1.4f };

    /// <param name="size">Size relative to a small enemy's explosion.</param>
    private static ParticleEmitter[] Build(float size, int pieces)
    {
        var look = Look.Of(Costumes.CurrentSky);
        var (light, seconds) = (look.Light, 0.3f * MathF.Sqrt(size));
        return
        [
            Light(light.Faint, 1.35f * size, 0.1f, "fx/flash"),
            Ring(light, 1.5f * size, seconds),
            Sparks(light, pieces, 0.36f * size, 8f * size, seconds),
            .. look.Art is { } art ? [Pieces(art, look, pieces, size), Puff(light, 1.25f * size)] : Fire(pieces, size),
        ];
    }

    private static ParticleEmitter[] Fire(int pieces, float size) =>
        [SkyLight(3.6f * size, 0.3f), Fireball(1.35f * size), Debris(pieces * 2 / 3, size: 0.28f * size, life: 0.7f)];

    /// <summary>Returns an emitter of debris that suits the chapter, such as petals. The pieces slow down quickly, then sink or rise.</summary>
    private static ParticleEmitter Pieces(string art, Look look, int count, float size)
    {
        var pieces = Debris(count, size: 0.46f * MathF.Sqrt(size), speed: 7f * size, life: 0.75f);
        (pieces.Sprites, pieces.Drag, pieces.Gravity) = (Art.Sprites(art, 3), 4.5f, new Vector2(0f, look.Rise));
        (pieces.SizeOverLife, pieces.Tint) = (new Curve(0.7f, 1f, 0.9f, 0.5f), look.Tint);
        return pieces;
    }

    /// <summary>Returns an emitter for a coloured puff of smoke that disappears within a third of a second.</summary>
    private static ParticleEmitter Puff(Glow light, float size) => new()
    {
        Sprites = Art.Sprites("fx/smoke_", 3), Bursts = [new(0f, 3)], Duration = 0.05f, Order = -1,
        Life = (0.22f, 0.34f), Speed = (0.3f, 1.6f * size), Drag = 3f, Size = (0.7f * size, size), Angle = (0f, 360f),
        SizeOverLife = new Curve(0.5f, 1f, 1.15f),
        Color = new Gradient(light.Middle.WithAlpha(0.75f), light.Middle.WithAlpha(0.35f), light.Edge.WithAlpha(0f)),
    };

    /// <summary>Look of a chapter's explosions.</summary>
    /// <param name="Art">Prefix of the pieces' sprites. Null for a fireball.</param>
    /// <param name="Rise">Vertical acceleration of the pieces, in units per second squared.</param>
    private sealed record Look(Glow Light, string? Art = null, float Rise = -4f)
    {
        // The core is not white, because it would look like an enemy bullet.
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
