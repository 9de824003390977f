namespace Vantoria.Content.Bosses;

/// <summary>
/// How tough the campaign's bosses are: each stands the fire of whoever first comes there for about as long, time enough to show what he can do.
/// </summary>
internal static class BossHitPoints
{
    private const float Seconds = 39f;

    /// <summary>
    /// What the ship of a typical player deals to the boss of a level in a second, on each difficulty: "boss takes a second" of the pilot
    /// ("campaign 4,8,12 --difficulty Hard" in tests/Pilot), less where he is hard to dodge, and more where he is easy. Measure it anew when guns,
    /// prices or the waves before him change.
    /// </summary>
    private static readonly (int Level, float Easy, float Medium, float Hard)[] Damage =
    [
        (4, 175f, 230f, 260f), (8, 260f, 440f, 620f), (12, 360f, 480f, 850f),
        (16, 480f, 510f, 1400f), (20, 570f, 980f, 1600f), (24, 780f, 900f, 1550f),
        (28, 680f, 740f, 1550f), (32, 830f, 1000f, 1950f), (36, 1150f, 1600f, 2050f),
        (40, 1200f, 1450f, 3100f), (44, 1100f, 1250f, 2650f), (48, 1150f, 1250f, 3100f),
        (52, 1200f, 1250f, 3400f), (56, 1200f, 1450f, 2850f), (60, 1450f, 1400f, 3700f),
        (64, 1450f, 2100f, 8200f), (68, 2300f, 1750f, 8450f), (72, 1600f, 1700f, 6600f),
        (76, 1750f, 1650f, 6850f), (80, 2200f, 2200f, 10050f), (84, 2250f, 2550f, 9350f),
        (88, 2650f, 3000f, 8950f), (92, 2250f, 2500f, 5000f), (96, 2300f, 3350f, 9350f),
        (100, 2700f, 3850f, 7050f), (104, 3000f, 4800f, 9300f), (108, 3500f, 5900f, 5950f),
        (112, 2600f, 6550f, 7350f), (116, 3000f, 4400f, 5050f), (120, 3850f, 4900f, 6600f),
    ];

    public static float At(int level, DifficultType difficult)
    {
        var above = Math.Max(Array.FindIndex(Damage, x => x.Level >= level), 0);
        var (from, to) = (Damage[Math.Max(above - 1, 0)], Damage[above]);
        if (level > Damage[^1].Level) from = to = Damage[^1];
        var way = to.Level == from.Level ? 0f : Math.Clamp((level - from.Level) / (float)(to.Level - from.Level), 0f, 1f);
        return MathF.Round(float.Lerp(Of(from), Of(to), way) * Seconds);

        float Of((int Level, float Easy, float Medium, float Hard) row) => difficult switch
        {
            DifficultType.Medium => row.Medium,
            DifficultType.Hard => row.Hard,
            _ => row.Easy,
        };
    }
}
