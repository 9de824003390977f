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
        (4, 250f, 280f, 360f), (8, 370f, 390f, 880f), (12, 440f, 430f, 1300f),
        (16, 420f, 910f, 1300f), (20, 720f, 1200f, 2600f), (24, 780f, 1200f, 3600f),
        (28, 820f, 1200f, 2800f), (32, 940f, 1300f, 3400f), (36, 1200f, 1300f, 4500f),
        (40, 1000f, 1200f, 3900f), (44, 1100f, 1300f, 4500f), (48, 1200f, 2100f, 5500f),
        (52, 1300f, 2300f, 7600f), (56, 1400f, 2400f, 8800f), (60, 1300f, 2300f, 8100f),
        (64, 1200f, 2600f, 8300f), (68, 1300f, 2900f, 8400f), (72, 1300f, 2900f, 8100f),
        (76, 1500f, 3400f, 7900f), (80, 2200f, 3900f, 8300f), (84, 2300f, 3700f, 7800f),
        (88, 2200f, 3600f, 7700f), (92, 2400f, 7600f, 7700f), (96, 3000f, 8700f, 11000f),
        (100, 2800f, 7500f, 6800f), (104, 2600f, 7900f, 7900f), (108, 3200f, 9400f, 7900f),
        (112, 3400f, 7500f, 7700f), (116, 2800f, 6800f, 5900f), (120, 3500f, 8500f, 8300f),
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
