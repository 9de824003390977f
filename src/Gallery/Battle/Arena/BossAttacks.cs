namespace Vantoria.Gallery;

/// <summary>Finds and starts single attacks of a boss. The two of a pair have the same ones, and strike together.</summary>
public static class BossAttacks
{
    /// <summary>Without the combat that leads them; none for a mini boss, whose script is one.</summary>
    public static List<EnemyCombat> Of(SceneObject boss) =>
        boss.GetInChildren<EnemyCombat>(includeInactive: true)!.Object.GetAllInChildren<EnemyCombat>(includeInactive: true)[1..];

    public static void Start(SceneObject boss, EnemyCombat attack)
    {
        foreach (var one in Same(boss, attack)) one.StartCombat(useDelayStart: true);
    }

    public static bool IsRunning(SceneObject boss, EnemyCombat attack) => Same(boss, attack).Exists(x => x.IsRunning);

    private static List<EnemyCombat> Same(SceneObject boss, EnemyCombat attack) =>
        boss.GetAllInChildren<EnemyCombat>().FindAll(x => x.GetType() == attack.GetType());
}
