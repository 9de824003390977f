namespace Vantoria.Gallery;

/// <summary>Finds and starts individual attacks of a boss or of a pair of bosses.</summary>
public static class BossAttacks
{
    /// <summary>Returns the boss's attacks that can be started separately. Empty for a mini boss, which has only one.</summary>
    public static List<EnemyCombat> Of(SceneObject boss) =>
        // Skip the first EnemyCombat. It starts the others or is a mini boss's only attack, which leaves nothing to choose.
        boss.GetInChildren<EnemyCombat>(includeInactive: true)!.Object.GetAllInChildren<EnemyCombat>(includeInactive: true)[1..];

    public static void Start(SceneObject boss, EnemyCombat attack)
    {
        foreach (var combat in FindSameAttacks(boss, attack)) combat.StartCombat(useDelayStart: true);
    }

    public static bool IsRunning(SceneObject boss, EnemyCombat attack) => FindSameAttacks(boss, attack).Exists(x => x.IsRunning);

    private static List<EnemyCombat> FindSameAttacks(SceneObject boss, EnemyCombat attack) =>
        boss.GetAllInChildren<EnemyCombat>().FindAll(x => x.GetType() == attack.GetType());
}
