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
        (4, 290f, 280f, 490f), (8, 410f, 480f, 680f), (12, 450f, 670f, 1050f),
        (16, 600f, 770f, 1650f), (20, 780f, 770f, 1300f), (24, 750f, 1100f, 2850f),
        (28, 690f, 950f, 2350f), (32, 760f, 1050f, 2800f), (36, 1100f, 1650f, 2950f),
        (40, 1050f, 1450f, 2950f), (44, 960f, 1450f, 3200f), (48, 970f, 1200f, 3400f),
        (52, 1500f, 1250f, 3600f), (56, 1500f, 2150f, 4200f), (60, 1500f, 2250f, 6700f),
        (64, 1200f, 2300f, 6300f), (68, 1300f, 2600f, 7000f), (72, 1250f, 2600f, 7900f),
        (76, 2050f, 2600f, 7200f), (80, 2400f, 2750f, 8400f), (84, 2600f, 2950f, 7800f),
        (88, 2400f, 3000f, 8000f), (92, 2550f, 2750f, 7400f), (96, 2650f, 3800f, 8700f),
        (100, 2300f, 3900f, 7000f), (104, 2550f, 6200f, 7700f), (108, 2750f, 6400f, 8400f),
        (112, 2850f, 6100f, 7400f), (116, 2550f, 5800f, 6000f), (120, 4000f, 8500f, 8900f),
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
