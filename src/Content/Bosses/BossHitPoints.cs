namespace Vantoria.Content.Bosses;

/// <summary>
/// How tough the campaign's bosses are: each stands the fire of whoever first comes there for about as long, time enough to show what he can do.
/// </summary>
internal static class BossHitPoints
{
    private const float Seconds = 37f;

    /// <summary>
    /// What the ship of a typical player deals to the boss of a level in a second, on each difficulty: the last column of the pilot
    /// ("campaign 4,8,12 --difficulty Hard" in tests/Pilot). Measure it anew when guns, prices or the waves before him change.
    /// </summary>
    private static readonly (int Level, float Easy, float Medium, float Hard)[] Damage =
    [
        (4, 240f, 280f, 350f), (8, 390f, 390f, 830f), (12, 460f, 440f, 1300f),
        (16, 430f, 950f, 1300f), (20, 840f, 1100f, 2400f), (24, 650f, 1300f, 4800f),
        (28, 820f, 1100f, 2900f), (32, 900f, 1200f, 3500f), (36, 1100f, 1300f, 4100f),
        (40, 1000f, 1200f, 3600f), (44, 1100f, 1300f, 4800f), (48, 1300f, 2100f, 4200f),
        (52, 1300f, 2300f, 8100f), (56, 1300f, 2400f, 10000f), (60, 1400f, 2400f, 8100f),
        (64, 1200f, 2700f, 8300f), (68, 1400f, 2700f, 8600f), (72, 1300f, 2900f, 8000f),
        (76, 1200f, 2800f, 7400f), (80, 2000f, 3700f, 8400f), (84, 2300f, 3400f, 7600f),
        (88, 2300f, 3500f, 8200f), (92, 2300f, 8300f, 8100f), (96, 2900f, 11000f, 10000f),
        (100, 2800f, 6800f, 7000f), (104, 2500f, 7400f, 7500f), (108, 3200f, 9200f, 9400f),
        (112, 3400f, 7700f, 7800f), (116, 3000f, 6100f, 6100f), (120, 3600f, 8500f, 7800f),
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
