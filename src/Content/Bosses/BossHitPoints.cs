namespace Vantoria.Content.Bosses;

/// <summary>
/// How tough the campaign's bosses are: each stands the fire of whoever first comes there for about as long, time enough to show what he can do.
/// </summary>
internal static class BossHitPoints
{
    private const float Seconds = 37f;

    /// <summary>
    /// What the ship of a typical player deals to the boss of a level in a second, on each difficulty: "boss takes a second" of the pilot
    /// ("campaign 4,8,12 --difficulty Hard" in tests/Pilot). Measure it anew when guns, prices or the waves before him change.
    /// </summary>
    private static readonly (int Level, float Easy, float Medium, float Hard)[] Damage =
    [
        (4, 260f, 190f, 220f), (8, 410f, 430f, 600f), (12, 390f, 500f, 900f),
        (16, 560f, 420f, 1300f), (20, 690f, 1160f, 2050f), (24, 540f, 730f, 2150f),
        (28, 670f, 780f, 1950f), (32, 800f, 1550f, 2300f), (36, 950f, 1350f, 2400f),
        (40, 1750f, 1450f, 3450f), (44, 1200f, 1250f, 2150f), (48, 1100f, 1050f, 3550f),
        (52, 1500f, 1100f, 4200f), (56, 1600f, 1350f, 3900f), (60, 1650f, 1350f, 4100f),
        (64, 1250f, 1850f, 7700f), (68, 2000f, 3050f, 8800f), (72, 1850f, 2200f, 7700f),
        (76, 2400f, 2250f, 7600f), (80, 2200f, 2350f, 10150f), (84, 3500f, 2150f, 8950f),
        (88, 3100f, 2950f, 8500f), (92, 2400f, 2650f, 7700f), (96, 2450f, 4850f, 8950f),
        (100, 3150f, 3400f, 7150f), (104, 3400f, 4450f, 8900f), (108, 3650f, 6550f, 6400f),
        (112, 3350f, 6450f, 6050f), (116, 3600f, 4600f, 4850f), (120, 4650f, 6300f, 7000f),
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
            DifficultType.Medium => row.Medium, DifficultType.Hard => row.Hard, _ => row.Easy,
        };
    }
}
