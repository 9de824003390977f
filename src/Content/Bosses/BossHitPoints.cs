namespace Vantoria.Content.Bosses;

/// <summary>
/// How tough the campaign's bosses are: each stands the fire of whoever first comes there for about as long, time enough to show what he can do.
/// </summary>
internal static class BossHitPoints
{
    private const float Seconds = 37f;

    /// <summary>
    /// What the ship of a typical player deals to the boss of a level in a second, on each difficulty: "boss takes a second" of the pilot
    /// ("campaign 4,8,12 --difficulty Hard" in tests/Pilot), less where he is hard to dodge, and more where he is easy. Measure it anew when guns,
    /// prices or the waves before him change.
    /// </summary>
    private static readonly (int Level, float Easy, float Medium, float Hard)[] Damage =
    [
        (4, 180f, 180f, 200f), (8, 310f, 390f, 560f), (12, 370f, 480f, 850f),
        (16, 440f, 400f, 1250f), (20, 570f, 1100f, 1400f), (24, 460f, 590f, 1800f),
        (28, 680f, 740f, 1700f), (32, 850f, 1150f, 1950f), (36, 1000f, 1150f, 2300f),
        (40, 1500f, 1400f, 2450f), (44, 1250f, 1250f, 2100f), (48, 1000f, 1000f, 3100f),
        (52, 1050f, 990f, 3400f), (56, 1200f, 1250f, 2850f), (60, 1100f, 1250f, 3300f),
        (64, 1300f, 1700f, 8200f), (68, 2050f, 2150f, 8450f), (72, 1300f, 2050f, 5850f),
        (76, 2000f, 2100f, 6850f), (80, 2200f, 2200f, 10050f), (84, 2250f, 2100f, 8300f),
        (88, 3000f, 3000f, 8950f), (92, 2200f, 2550f, 6250f), (96, 2350f, 3350f, 8300f),
        (100, 2700f, 3000f, 5550f), (104, 3450f, 4250f, 9300f), (108, 3500f, 5450f, 5450f),
        (112, 2950f, 5150f, 5750f), (116, 3350f, 4400f, 5050f), (120, 3850f, 6200f, 7600f),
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
