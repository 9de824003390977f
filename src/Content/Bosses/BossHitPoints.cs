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
        (4, 260f, 210f, 220f), (8, 400f, 410f, 590f), (12, 360f, 510f, 950f),
        (16, 500f, 440f, 1350f), (20, 670f, 1130f, 2000f), (24, 470f, 760f, 2200f),
        (28, 690f, 810f, 2000f), (32, 850f, 1550f, 2400f), (36, 1000f, 1400f, 2500f),
        (40, 1750f, 1450f, 3400f), (44, 1200f, 1100f, 2250f), (48, 1050f, 1050f, 3500f),
        (52, 1450f, 1150f, 4100f), (56, 1400f, 1400f, 4050f), (60, 1600f, 1400f, 3850f),
        (64, 1300f, 1850f, 7550f), (68, 1950f, 3000f, 8650f), (72, 1900f, 2250f, 6700f),
        (76, 2400f, 2300f, 7600f), (80, 2250f, 2400f, 9900f), (84, 3350f, 2200f, 9050f),
        (88, 3250f, 2900f, 9300f), (92, 2250f, 2350f, 8000f), (96, 2550f, 4500f, 8350f),
        (100, 3050f, 3350f, 7050f), (104, 3300f, 4350f, 9050f), (108, 3600f, 6450f, 6600f),
        (112, 3250f, 5850f, 6250f), (116, 3500f, 4400f, 5050f), (120, 4000f, 6700f, 8250f),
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
