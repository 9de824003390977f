namespace Vantoria.Content.Bosses;

/// <summary>
/// How tough bosses are who come without a crowd, in the hunt and in the endless flight. The campaign's hit points do not fit there: everybody hunts
/// in the first ship, which is as good as it gets when its owner has met four bosses, and in the endless flight each life that is lost takes half
/// of the guns with it.
/// </summary>
public static class LoneBosses
{
    /// <summary>
    /// Seconds that each boss withstands the first ship's fire on the lowest difficulty, long enough to show its attacks, and the pace at which it
    /// fights. Attacks that this ship can hardly dodge come at a slower pace.
    /// </summary>
    private static readonly (int Seconds, float Pace)[] Hunt =
    [
        (52, 1f), (50, 1f), (48, 1f), (39, 0.85f), (35, 0.85f),
        (40, 1f), (37, 0.85f), (39, 0.8f), (39, 0.7f), (42, 0.8f),
        (50, 1f), (45, 0.75f), (38, 0.75f), (38, 0.7f), (40, 0.85f),
        (40, 0.7f), (48, 1f), (42, 0.7f), (42, 1f), (50, 1f),
        (52, 1f), (42, 1f), (38, 0.7f), (42, 0.85f), (38, 0.7f),
        (38, 0.8f), (42, 0.7f), (40, 0.75f), (42, 0.75f), (48, 0.75f),
    ];

    /// <summary>Seconds that each boss withstands the fire of the endless flight. Those whose attacks are hard to dodge fall sooner.</summary>
    private static readonly int[] EndlessSeconds =
    [
        45, 45, 38, 25, 45, 32, 38, 29, 35, 45,
        42, 32, 28, 37, 31, 28, 45, 39, 35, 44,
        45, 31, 28, 30, 24, 36, 29, 23, 16, 20,
    ];

    /// <summary>What the first ship deals in a second while it dodges, as measured: before the first boss, the second and so on.</summary>
    private static readonly float[] HuntDamage = [335f, 420f, 535f, 645f, 780f];

    /// <summary>The same for the best ship of a typical player, stage by stage; more where the waves before the boss are gentle.</summary>
    private static readonly float[] EndlessDamage =
    [
        300f, 480f, 560f, 500f, 640f, 800f, 780f, 1100f, 1450f, 1450f,
        1400f, 1250f, 1350f, 1450f, 1500f, 1900f, 2400f, 2200f, 2000f, 2900f,
    ];

    /// <summary>By difficulty; the harder attacks do the rest.</summary>
    private static readonly float[] Toughness = [1f, 1f, 0.95f];

    /// <param name="number">Of the boss, from 1.</param>
    public static float HpInHunt(int number, DifficultType difficult)
    {
        // Who comes back for a harder fight has a better ship by then.
        var damage = At(HuntDamage, number + 2 * (int)difficult);
        return MathF.Round(At(Hunt, number).Seconds * damage * Toughness[(int)difficult]);
    }

    /// <summary>Factor for the speed of the boss's bullets in the hunt; its rests are longer by as much.</summary>
    /// <param name="number">Of the boss, from 1.</param>
    public static float PaceInHunt(int number) => At(Hunt, number).Pace;

    /// <inheritdoc cref="HpInHunt"/>
    public static float HpInEndless(int number, int stage) => At(EndlessSeconds, number) * At(EndlessDamage, stage);

    /// <summary>A moment's fire, also for a ship that has lost most of its guns.</summary>
    public static float PostmanHp(int stage) => 0.1f * At(EndlessDamage, stage);

    /// <summary>Who comes after the last one is like him.</summary>
    private static T At<T>(T[] values, int number) => values[Math.Clamp(number, 1, values.Length) - 1];
}
