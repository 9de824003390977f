namespace Vantoria.Content.Bosses;

/// <summary>Hit points and pace of the bosses in boss mode and endless mode.</summary>
public static class NonCampaignBosses
{
    /// <summary>Intended length of each fight in boss mode, before <see cref="BossPlan.HpFactor"/>, and pace of the attacks.</summary>
    private static readonly (int Seconds, float Pace)[] Hunt =
    [
        // Bosses whose attacks the first ship can hardly dodge have a lower pace.
        (52, 1f), (50, 1f), (46, 1f), (39, 0.85f), (35, 0.85f),
        (33, 0.9f), (35, 0.82f), (42, 0.8f), (39, 0.7f), (36, 0.86f),
        (34, 0.82f), (38, 0.63f), (33, 0.72f), (30, 0.7f), (32, 0.75f),
        (30, 0.58f), (42, 0.75f), (33, 0.75f), (34, 0.85f), (38, 0.82f),
        (38, 0.95f), (32, 1f), (38, 0.7f), (42, 0.85f), (34, 0.65f),
        (33, 0.8f), (38, 0.65f), (32, 0.9f), (34, 0.7f), (26, 0.7f),
    ];

    /// <summary>Seconds that a boss in the middle and at the end of an endless stage is meant to survive, long enough to show all attacks.</summary>
    private const float MiddleSeconds = 32f, LastSeconds = 38f;

    /// <summary>Measured damage per second that players deal to each of the first bosses in boss mode. Later bosses use the last value.</summary>
    private static readonly float[] HuntDamage =
    [
        // BossHitPoints.cs says when to measure this again. Run "boss 1-5 --tries 16" in tests/Pilot. See the column "damage per second to boss".
        335f, 420f, 535f, 645f, 780f,
    ];

    /// <summary>Measured damage per second that a typical player deals to the boss in the middle and at the end of each stage.</summary>
    private static readonly (float Middle, float Last)[] EndlessDamage =
    [
        // BossHitPoints.cs says when to measure this again. Run "endless 1-20 --tries 16" in tests/Pilot. See the columns
        // "damage per second to mini or earlier boss" and "damage per second to boss". The last bosses of the last three stages have
        // less, because they are the most dangerous.
        (610f, 530f), (540f, 520f), (770f, 700f), (800f, 720f), (1100f, 1070f),
        (1300f, 1280f), (1430f, 1400f), (1320f, 1350f), (1370f, 1700f), (1820f, 2110f),
        (2600f, 2670f), (2420f, 2850f), (2690f, 2580f), (2670f, 2900f), (2810f, 2500f),
        (2600f, 3220f), (3300f, 3450f), (4000f, 3550f), (3300f, 3400f), (3420f, 4300f),
    ];

    /// <summary>Multiplier for the hit points, by difficulty. Lower on higher difficulties, because their attacks are harder to dodge.</summary>
    private static readonly float[] Toughness = [1f, 0.95f, 0.9f];

    /// <summary>Returns the hit points of a boss in boss mode, which is called "hunt" in names, before <see cref="BossPlan.HpFactor"/>.</summary>
    /// <param name="number">Number of the boss, counted from 1.</param>
    public static float HpInHunt(int number, DifficultType difficult)
    {
        // Players upgrade their ship between difficulties, so use the damage measured two bosses later on Medium and four later on Hard.
        var damage = GetOrLast(HuntDamage, number + 2 * (int)difficult);
        return MathF.Round(GetOrLast(Hunt, number).Seconds * damage * Toughness[(int)difficult]);
    }

    /// <summary>Returns the speed multiplier for a boss's bullets in boss mode, which is called "hunt" in names.</summary>
    /// <param name="number">Number of the boss, counted from 1.</param>
    public static float PaceInHunt(int number) => GetOrLast(Hunt, number).Pace;

    /// <summary>Returns the hit points of a boss on a stage of endless mode, before <see cref="BossPlan.HpFactor"/>.</summary>
    /// <param name="isLast">Whether the stage ends with this boss.</param>
    public static float HpInEndless(int stage, bool isLast)
    {
        var (middle, last) = GetOrLast(EndlessDamage, stage);
        return isLast ? last * LastSeconds : middle * MiddleSeconds;
    }

    /// <summary>Returns the value at a 1-based position, or the last value if the position is past the end.</summary>
    private static T GetOrLast<T>(T[] values, int number) => values[Math.Clamp(number, 1, values.Length) - 1];
}
