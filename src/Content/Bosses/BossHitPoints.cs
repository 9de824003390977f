namespace Vantoria.Content.Bosses;

/// <summary>Hit points of campaign bosses, high enough for a boss to show every attack.</summary>
internal static class BossHitPoints
{
    /// <summary>Up to this level, fights are shorter, because the bosses have fewer attacks.</summary>
    private const int LastShortLevel = 36;

    /// <summary>Seconds that a boss is meant to survive under fire on levels up to <see cref="LastShortLevel"/>.</summary>
    private const float ShortFight = 30f;

    /// <summary>Seconds that a boss is meant to survive under fire on later levels.</summary>
    private const float LongFight = 32f;

    /// <summary>Measured damage per second that a typical player deals to a boss, by level and difficulty.</summary>
    private static readonly (int Level, float Easy, float Medium, float Hard)[] Damage =
    [
        // Damage per second that players deal to a boss. Hit points are calculated from it, so it must not decrease from Easy to Hard.
        // To measure the damage, run "campaign 4,8,12 --difficulty Hard" in tests/Pilot. See the column "damage per second to boss".
        (4, 260f, 260f, 550f), (8, 410f, 600f, 950f), (12, 560f, 650f, 1300f),
        (16, 690f, 690f, 2100f), (20, 730f, 1050f, 2200f), (24, 1050f, 1250f, 3700f),
        (28, 910f, 1150f, 2750f), (32, 1080f, 1300f, 3250f), (36, 1580f, 1650f, 3600f),
        (40, 1600f, 1750f, 3150f), (44, 1700f, 2300f, 4350f), (48, 1600f, 2200f, 3700f),
        (52, 2250f, 2450f, 4950f), (56, 2050f, 2300f, 5000f), (60, 2000f, 2050f, 7400f),
        (64, 2150f, 2750f, 7900f), (68, 2450f, 3200f, 8300f), (72, 2400f, 3150f, 7700f),
        (76, 2450f, 3150f, 7400f), (80, 3250f, 3600f, 8400f), (84, 3200f, 3200f, 9200f),
        (88, 3700f, 4000f, 9400f), (92, 3800f, 4100f, 9400f), (96, 4400f, 5700f, 12200f),
        (100, 4200f, 5400f, 8800f), (104, 4000f, 7400f, 8800f), (108, 4900f, 8300f, 10800f),
        (112, 4800f, 8200f, 10200f), (116, 4500f, 7000f, 8200f), (120, 4450f, 8800f, 10900f),
    ];

    public static float At(int level, DifficultType difficult)
    {
        var above = Math.Max(Array.FindIndex(Damage, x => x.Level >= level), 0);
        var (from, to) = (Damage[Math.Max(above - 1, 0)], Damage[above]);
        if (level > Damage[^1].Level) from = to = Damage[^1];
        var fraction = to.Level == from.Level ? 0f : Math.Clamp((level - from.Level) / (float)(to.Level - from.Level), 0f, 1f);
        return MathF.Round(float.Lerp(Of(from), Of(to), fraction) * (level <= LastShortLevel ? ShortFight : LongFight));

        float Of((int Level, float Easy, float Medium, float Hard) row) => difficult switch
        {
            DifficultType.Medium => row.Medium,
            DifficultType.Hard => row.Hard,
            _ => row.Easy,
        };
    }
}
