namespace Vantoria.Content.Bosses;

/// <summary>Hit points of campaign bosses, high enough for a boss to show every attack.</summary>
internal static class BossHitPoints
{
    /// <summary>Up to this level, fights are shorter, because the bosses have fewer attacks.</summary>
    private const int LastShortLevel = 36;

    /// <summary>Seconds that a boss is meant to survive under fire, on levels up to <see cref="LastShortLevel"/> and on later ones.</summary>
    private const float ShortFight = 28f, LongFight = 35f;

    /// <summary>Multiplier for the length of fights on Medium and Hard, where attacks are harder to dodge.</summary>
    private const float HarderFightFactor = 0.9f;

    /// <summary>Measured damage per second that a typical player deals to a boss, by level and difficulty.</summary>
    private static readonly (int Level, float Easy, float Medium, float Hard)[] Damage =
    [
        // Hit points are calculated from this damage, and must not decrease from Easy to Hard. Raise measured values if necessary.
        // Measure it again after changes to ships, guns, drones, upgrades or their prices, and if the Pilot's summary names bosses that die too soon.
        // Run "campaign 4,8,12 --difficulty Hard --tries 16" in tests/Pilot. See the column "damage per second to boss".
        (4, 320f, 360f, 550f), (8, 450f, 530f, 1100f), (12, 750f, 840f, 2000f),
        (16, 660f, 790f, 2100f), (20, 630f, 1200f, 2900f), (24, 1250f, 1400f, 5100f),
        (28, 1050f, 1600f, 4200f), (32, 1350f, 2250f, 5050f), (36, 1300f, 2000f, 5000f),
        (40, 1350f, 2550f, 5350f), (44, 1700f, 3200f, 9850f), (48, 1850f, 3200f, 9050f),
        (52, 2400f, 3300f, 9400f), (56, 2300f, 3450f, 8750f), (60, 2000f, 3500f, 8350f),
        (64, 2550f, 3700f, 10550f), (68, 2400f, 4400f, 9100f), (72, 3100f, 4750f, 8500f),
        (76, 2900f, 4900f, 10250f), (80, 3250f, 9100f, 11150f), (84, 3200f, 8900f, 10750f),
        (88, 3050f, 8050f, 10400f), (92, 3300f, 8650f, 10600f), (96, 3750f, 9700f, 11250f),
        (100, 3350f, 10900f, 10900f), (104, 2950f, 9500f, 9500f), (108, 4350f, 11650f, 11800f),
        (112, 4800f, 10800f, 10800f), (116, 4300f, 9450f, 9450f), (120, 6550f, 13450f, 13450f),
    ];

    public static float At(int level, DifficultType difficult)
    {
        var above = Math.Max(Array.FindIndex(Damage, x => x.Level >= level), 0);
        var (from, to) = (Damage[Math.Max(above - 1, 0)], Damage[above]);
        if (level > Damage[^1].Level) from = to = Damage[^1];
        var fraction = to.Level == from.Level ? 0f : Math.Clamp((level - from.Level) / (float)(to.Level - from.Level), 0f, 1f);
        var seconds = (level <= LastShortLevel ? ShortFight : LongFight) * (difficult == DifficultType.Easy ? 1f : HarderFightFactor);
        return MathF.Round(float.Lerp(Of(from), Of(to), fraction) * seconds);

        float Of((int Level, float Easy, float Medium, float Hard) row) => difficult switch
        {
            DifficultType.Medium => row.Medium,
            DifficultType.Hard => row.Hard,
            _ => row.Easy,
        };
    }
}
