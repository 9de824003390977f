using System.Collections;

namespace Vantoria.Tutorial;

/// <summary>
/// Opens the first battle: nobody fires until the player has touched the screen. From then on his guns grow fast, and soon all at once.
/// </summary>
public sealed class CinematicTimeline2 : Component
{
    private const float FirstBulletLevel = 2f, LevelOfLeap = 4f, FullBulletLevel = 11f;
    private const int PercentWhoFire = 20;

    private int enemyDeadCount;

    /// <summary>Asks for the first touch, which hides it.</summary>
    public required SceneObject objectWaitClick { get; init; }

    public required TutorialModeManager tutorialModeManager { get; init; }

    /// <summary>All guns are awake.</summary>
    public Action? onFullPower { get; init; }

    protected override void OnStart()
    {
        objectWaitClick.Active = true;
        StartRoutine(Timeline());
        GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(OnEnemyDead, this);
        DropItemManager.Instance?.OnlyDropShipId("");
        tutorialModeManager.shipOutScreenToUpAfter = 0.2f;
    }

    private IEnumerator Timeline()
    {
        while (PlayerShipSingleton.GetShipObject(0) is null) yield return null;
        var ship = PlayerShipSingleton.GetShipObject(0)!;
        var (guns, stats) = (ship.Require<ShipManager>(), ship.Require<ObjectAttribute>().ListAttribute);
        while (WaveSpawner.ListWaveStartedSpawn.Count == 0) yield return null;
        var wave = WaveSpawner.ListWaveStartedSpawn[0];
        wave.Object.Get<WaveMovement>()?.Destroy();
        var enemies = new List<EnemyCombatClassic>();
        wave.onSpawnEnemy += enemy =>
        {
            if (enemy.GetInChildren<EnemyCombatClassic>() is { } combat) enemies.Add(combat);
        };
        while (objectWaitClick.Active)
        {
            guns.StopAllCombat();
            foreach (var enemy in enemies)
                if (enemy is { IsRunning: true }) enemy.StopEngineForce(Time.Now, new EngineParameters(true));
            yield return WaitEndOfFrame.Instance;
        }

        stats.SetFillValue(AttributeId.BulletLevel, FirstBulletLevel);
        guns.StartCombatCurrentShip();
        foreach (var enemy in enemies)
        {
            if (!enemy.IsAlive() || enemy.IsRunning) continue;
            if (enemy.combatData is { isLoop: true }) enemy.StartCombat(useDelayStart: true);
            else if (Rng.Range(0, 100) < PercentWhoFire) enemy.StartCombat(useDelayStart: false);
        }
        while (stats.GetFillValue(AttributeId.BulletLevel) < LevelOfLeap) yield return WaitEndOfFrame.Instance;
        // The gauge ends where the guns do.
        stats.SetBaseValueRoot(AttributeId.BulletLevel, MathF.Max(FullBulletLevel, stats.GetValue(AttributeId.BulletLevel)));
        stats.SetFillValue(AttributeId.BulletLevel, FullBulletLevel);
        onFullPower?.Invoke();
    }

    private void OnEnemyDead(EnemyDeadInfo enemyDeadInfo)
    {
        enemyDeadCount++;
        if (enemyDeadCount is 1 or 5) DropItemManager.Instance?.DropBulletLevelUp(enemyDeadInfo.enemy.Transform.Position);
    }
}

/// <summary>Asks for the first touch, and is gone with it: when the finger comes down, so that the same stroke already flies the ship.</summary>
public sealed class TouchPrompt : Component
{
    protected override void OnUpdate()
    {
        // Before the ship can be steered a touch would be lost.
        if (FirstTouch.IsHeld && PlayerShipSingleton.GetShipObject(0)?.Get<PlayerShipInput>() is { Enabled: true } && !Ui.IsTouchOver)
            Object.Active = false;
    }
}

/// <summary>Whether the player has to be shown how to fly: before the first touch, and again when he has touched but not slid.</summary>
public sealed class FlyingLesson : Component
{
    private const float Patience = 4f, Slide = 30f;

    /// <summary>Where the finger lay when it began to steer: it may have come down before there was a ship.</summary>
    private Vector2? touched;

    private float waited;

    /// <summary>The one that the first touch hides.</summary>
    public required SceneObject prompt { get; init; }

    public bool IsNeeded => Enabled && (prompt.Active || waited > Patience);

    protected override void OnUpdate()
    {
        if (prompt.Active) return;
        waited += Time.Delta;
        touched = FirstTouch.IsHeld ? touched ?? Input.Touches[0].Position : null;
        if (touched is { } from && Vector2.Distance(from, Input.Touches[0].Position) > Slide) Enabled = false;
    }
}
