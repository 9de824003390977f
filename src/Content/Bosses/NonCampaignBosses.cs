namespace Vantoria.Content.Bosses;

/// <summary>Hit points and pace of the bosses in boss mode and endless mode.</summary>
public static class NonCampaignBosses
{
    /// <summary>Intended length of each fight in boss mode, and pace of the attacks.</summary>
    private static readonly (int Seconds, float Pace)[] Hunt =
    [
        // Bosses whose attacks the first ship can hardly dodge have a lower pace.
        (52, 1f), (50, 1f), (46, 1f), (39, 0.85f), (35, 0.85f),
        (33, 0.9f), (35, 0.82f), (42, 0.8f), (39, 0.7f), (36, 0.86f),
        (34, 0.82f), (38, 0.63f), (33, 0.72f), (30, 0.7f), (32, 0.75f),
        (30, 0.58f), (42, 0.75f), (33, 0.75f), (34, 0.85f), (38, 0.82f),
        (38, 0.95f), (32, 1f), (38, 0.7f), (42, 0.85f), (34, 0.65f),
        (33, 0.8f), (38, 0.65f), (32, 0.9f), (34, 0.7f), (40, 0.7f),
    ];

    /// <summary>Seconds that each boss is meant to survive in endless mode.</summary>
    private static readonly int[] EndlessSeconds =
    [
        // Bosses whose attacks are hard to dodge have shorter fights.
        45, 45, 38, 25, 45, 32, 38, 29, 35, 45,
        42, 32, 28, 37, 31, 28, 45, 39, 35, 44,
        45, 31, 28, 30, 24, 36, 29, 23, 16, 20,
    ];

    /// <summary>Measured damage per second that players deal to each of the first bosses in boss mode. Later bosses use the last value.</summary>
    private static readonly float[] HuntDamage = [335f, 420f, 535f, 645f, 780f];

    /// <summary>Damage per second that a typical player deals to the boss, by stage.</summary>
    private static readonly float[] EndlessDamage =
    [
        // The damage is higher after easy waves: players lose fewer gun levels there, so they reach the boss with a stronger gun.
        300f, 480f, 560f, 500f, 640f, 800f, 780f, 1100f, 1450f, 1450f,
        1400f, 1250f, 1350f, 1450f, 1500f, 1900f, 2400f, 2200f, 2000f, 2900f,
    ];

    /// <summary>Multiplier for the hit points, by difficulty. Lower on higher difficulties, because their attacks are harder to dodge.</summary>
    private static readonly float[] Toughness = [1f, 0.95f, 0.9f];

    /// <summary>Returns the hit points of a boss in boss mode, which is called "hunt" in names.</summary>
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

    /// <summary>Returns the hit points of a boss on a stage of endless mode.</summary>
    /// <param name="number">Number of the boss, counted from 1.</param>
    public static float HpInEndless(int number, int stage) => GetOrLast(EndlessSeconds, number) * GetOrLast(EndlessDamage, stage);

    /// <summary>Returns the value at a 1-based position, or the last value if the position is past the end.</summary>
    private static T GetOrLast<T>(T[] values, int number) => values[Math.Clamp(number, 1, values.Length) - 1];
}
