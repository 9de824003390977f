using System.Collections;

namespace Vantoria.Tutorial;

/// <summary>Scripts the first battle. Nobody fires until the player touches the screen.</summary>
public sealed class CinematicTimeline2 : Component
{
    private const float FirstBulletLevel = 2f, LevelBeforeLeap = 4f, FullBulletLevel = 11f;
    private const int FiringEnemiesPercent = 20;

    private int enemyDeadCount;

    /// <summary>Prompt for the first touch. Hidden by that touch.</summary>
    public required SceneObject objectWaitClick { get; init; }

    public required TutorialModeManager tutorialModeManager { get; init; }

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
        guns.StartAllCombat();
        foreach (var enemy in enemies)
        {
            if (!enemy.IsAlive() || enemy.IsRunning) continue;
            if (enemy.combatData is { isLoop: true }) enemy.StartCombat(useDelayStart: true);
            else if (Rng.Range(0, 100) < FiringEnemiesPercent) enemy.StartCombat(useDelayStart: false);
        }
        while (stats.GetFillValue(AttributeId.BulletLevel) < LevelBeforeLeap) yield return WaitEndOfFrame.Instance;
        stats.SetFillValue(AttributeId.BulletLevel, FullBulletLevel);
    }

    private void OnEnemyDead(EnemyDeadInfo enemyDeadInfo)
    {
        enemyDeadCount++;
        if (enemyDeadCount is 1 or 5) DropItemManager.Instance?.DropBulletLevelUp(enemyDeadInfo.enemy.Transform.Position);
    }
}

/// <summary>Prompt to touch the screen. The touch that hides it can also steer the ship.</summary>
public sealed class TouchPrompt : Component
{
    protected override void OnUpdate()
    {
        // The first touch hides this object, but only once the ship can be steered.
        if (FirstTouch.IsHeld && PlayerShipSingleton.GetShipObject(0)?.Get<PlayerShipInput>() is { Enabled: true } && !Ui.IsTouchOver)
            Object.Active = false;
    }
}
