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
        (4, 270f, 200f, 250f), (8, 390f, 410f, 560f), (12, 440f, 600f, 900f),
        (16, 540f, 410f, 1300f), (20, 660f, 1120f, 2000f), (24, 580f, 710f, 2100f),
        (28, 940f, 840f, 2000f), (32, 800f, 1150f, 2250f), (36, 1050f, 1350f, 2350f),
        (40, 1700f, 1250f, 2800f), (44, 1400f, 1350f, 2150f), (48, 1200f, 1200f, 3450f),
        (52, 1500f, 1150f, 4050f), (56, 1550f, 1300f, 3950f), (60, 1250f, 1300f, 4400f),
        (64, 1450f, 2050f, 7450f), (68, 1900f, 2650f, 8450f), (72, 1850f, 2150f, 8250f),
        (76, 2500f, 2350f, 7300f), (80, 2150f, 2300f, 10000f), (84, 3300f, 2100f, 9000f),
        (88, 2550f, 2850f, 8200f), (92, 2300f, 3250f, 7500f), (96, 2400f, 5000f, 11750f),
        (100, 3100f, 3750f, 6800f), (104, 3250f, 4200f, 8900f), (108, 3600f, 7050f, 7700f),
        (112, 3650f, 6900f, 6400f), (116, 3550f, 5300f, 5250f), (120, 5100f, 6650f, 8800f),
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
