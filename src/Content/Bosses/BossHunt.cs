namespace Vantoria.Content.Bosses;

/// <summary>
/// How tough the bosses of the hunt are. Everybody flies the first ship there, which is as good as it gets when its owner has met four of them, so
/// that the campaign's hit points would make the later ones endless.
/// </summary>
public static class BossHunt
{
    /// <summary>So long they stand the fire on the lowest difficulty, boss by boss. Whose attacks are hard to dodge falls sooner.</summary>
    private static readonly int[] Seconds =
    [
        50, 38, 50, 30, 72, 72, 30, 38, 39, 51,
        30, 72, 30, 30, 44, 41, 72, 72, 39, 72,
        72, 30, 41, 72, 72, 72, 54, 70, 30, 65,
    ];

    /// <summary>What the ship deals in a second while it dodges, as measured: before the first boss, the second and so on.</summary>
    private static readonly float[] Damage = [150f, 185f, 235f, 450f];

    /// <summary>By difficulty; the harder attacks do the rest.</summary>
    private static readonly float[] Toughness = [1f, 1.1f, 1.2f];

    /// <param name="number">From 1.</param>
    public static float HpOf(int number, DifficultType difficult)
    {
        // Who comes back for a harder fight has a better ship by then.
        var ship = Math.Min(number - 1 + 2 * (int)difficult, Damage.Length - 1);
        return MathF.Round(Seconds[Math.Min(number, Seconds.Length) - 1] * Damage[ship] * Toughness[(int)difficult]);
    }
}
