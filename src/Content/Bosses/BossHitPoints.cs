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
        (4, 240f, 270f, 350f), (8, 360f, 390f, 840f), (12, 410f, 470f, 1400f),
        (16, 440f, 900f, 1300f), (20, 770f, 1300f, 2000f), (24, 850f, 1100f, 3500f),
        (28, 810f, 1050f, 2800f), (32, 960f, 1300f, 3400f), (36, 1200f, 1150f, 4400f),
        (40, 1100f, 1200f, 3800f), (44, 1200f, 1200f, 4000f), (48, 1200f, 2100f, 6700f),
        (52, 1300f, 1900f, 6400f), (56, 1400f, 2000f, 7800f), (60, 1300f, 2200f, 8100f),
        (64, 1200f, 2500f, 7400f), (68, 1300f, 2800f, 8400f), (72, 1300f, 3000f, 7900f),
        (76, 1050f, 3200f, 7500f), (80, 2100f, 3400f, 8400f), (84, 2300f, 3500f, 7500f),
        (88, 2000f, 3600f, 7700f), (92, 2100f, 6300f, 7300f), (96, 2900f, 8200f, 9400f),
        (100, 2700f, 6300f, 7100f), (104, 2800f, 7700f, 7400f), (108, 3300f, 8000f, 8800f),
        (112, 3200f, 7600f, 7900f), (116, 3000f, 6200f, 6200f), (120, 3600f, 9300f, 8800f),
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
