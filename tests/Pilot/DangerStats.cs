namespace Vantoria.Pilot;

/// <summary>Measures for how long enemies are in sight without threatening the ship.</summary>
/// <remarks>
/// Threats are bosses, enemy bullets, enemies that wind up for an attack, and enemies in the ship's part of the screen, whether they attack or fall.
/// </remarks>
internal sealed class DangerStats
{
    /// <summary>Upper edge of the part of the screen that levels leave to the ship.</summary>
    private const float ShipSpaceTop = -2.1f;

    private readonly HashSet<EnemyMovement> known = [];
    private float lastLook = float.NaN, harmless;
    private int wave;

    /// <summary>
    /// Longest time in seconds within a wave with enemies in sight, but without a threat. Moments without enemies are not counted, but do not end it.
    /// </summary>
    public float LongestHarmless { get; private set; }

    /// <summary>Index of the wave with <see cref="LongestHarmless"/>.</summary>
    public int HarmlessWave { get; private set; }

    public void Look(int currentWave)
    {
        var passed = float.IsNaN(lastLook) ? 0f : Time.Now - lastLook;
        if (currentWave != wave) harmless = 0f;
        (lastLook, wave) = (Time.Now, currentWave);
        var enemies = FindInScreen(LayerLibrary.EnemyMask).Select(x => x.Object.GetInParents<EnemyInfo>()).OfType<EnemyInfo>().ToHashSet();
        foreach (var movement in enemies.Select(x => x.Object.GetInChildren<EnemyMovement>()).OfType<EnemyMovement>())
            if (known.Add(movement)) movement.onWindUp += () => harmless = 0f;
        if (enemies.Count == 0) return;
        harmless = enemies.Any(IsThreat) || FindInScreen(LayerLibrary.EnemyBulletMask).Count > 0 ? 0f : harmless + passed;
        if (harmless > LongestHarmless) (LongestHarmless, HarmlessWave) = (harmless, wave);
    }

    private static bool IsThreat(EnemyInfo enemy) => enemy.Object.Tag is TagLibrary.Boss or TagLibrary.MiniBoss
        || enemy.Transform.Position.Y < ShipSpaceTop && enemy.Object.GetInChildren<DamageOnTouch>() is not null;

    private static List<Collider> FindInScreen(int layers)
    {
        var found = new List<Collider>();
        ScreenInWorld.Instance.OverlapInScreenAll(layers, found);
        return found;
    }
}
