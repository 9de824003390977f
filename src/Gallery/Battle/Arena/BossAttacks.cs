namespace Vantoria.Gallery;

/// <summary>Finds and starts individual attacks of a boss. Both bosses of a pair have the same attacks and start them together.</summary>
public static class BossAttacks
{
    /// <summary>
    /// Returns a boss's attacks. The first <see cref="EnemyCombat"/> is left out, because it only starts the others. Empty for a mini boss, whose
    /// whole fight is a single <see cref="EnemyCombat"/>.
    /// </summary>
    public static List<EnemyCombat> Of(SceneObject boss) =>
        boss.GetInChildren<EnemyCombat>(includeInactive: true)!.Object.GetAllInChildren<EnemyCombat>(includeInactive: true)[1..];

    public static void Start(SceneObject boss, EnemyCombat attack)
    {
        foreach (var combat in FindSameAttacks(boss, attack)) combat.StartCombat(useDelayStart: true);
    }

    public static bool IsRunning(SceneObject boss, EnemyCombat attack) => FindSameAttacks(boss, attack).Exists(x => x.IsRunning);

    private static List<EnemyCombat> FindSameAttacks(SceneObject boss, EnemyCombat attack) =>
        boss.GetAllInChildren<EnemyCombat>().FindAll(x => x.GetType() == attack.GetType());
}
