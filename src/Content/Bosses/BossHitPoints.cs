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
        (4, 270f, 200f, 250f), (8, 390f, 410f, 570f), (12, 420f, 610f, 900f),
        (16, 540f, 420f, 1300f), (20, 660f, 1120f, 2000f), (24, 600f, 720f, 2100f),
        (28, 710f, 840f, 2000f), (32, 800f, 1300f, 2250f), (36, 1050f, 1350f, 2400f),
        (40, 1700f, 1300f, 3000f), (44, 1400f, 1350f, 2100f), (48, 1250f, 1150f, 3400f),
        (52, 1450f, 1100f, 4050f), (56, 1550f, 1300f, 3900f), (60, 1350f, 1400f, 4350f),
        (64, 1300f, 2200f, 7450f), (68, 1900f, 2750f, 8500f), (72, 1850f, 2150f, 8000f),
        (76, 2500f, 2400f, 7300f), (80, 2150f, 2300f, 9900f), (84, 3350f, 2100f, 9050f),
        (88, 2700f, 2850f, 7850f), (92, 2450f, 3150f, 7750f), (96, 2450f, 4950f, 10800f),
        (100, 3100f, 3850f, 6900f), (104, 3250f, 4250f, 8900f), (108, 3600f, 6900f, 6750f),
        (112, 3650f, 7050f, 6650f), (116, 3500f, 5100f, 5150f), (120, 5050f, 7100f, 8400f),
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
