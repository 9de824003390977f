using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for the attack of an enemy, mini boss or boss. The attack is configured by the wave or in the enemy's template.</summary>
public abstract class EnemyCombat : ObjectCombat
{
    public abstract EnemyCombatData? combatDataOriginal { get; }

    /// <summary>Sets the combat data. If the data has the wrong type, keeps the current data and returns false.</summary>
    public abstract bool SetCombatData(EnemyCombatData? data);
}

/// <summary>
/// Base class for attacks that accept any combat data, but use only its start delay. An attack must call <see cref="ObjectCombat.EndCombat"/> when it
/// is over, because a boss only starts its next attack after that.
/// </summary>
public abstract class EnemyCombat_UseOriginalData : EnemyCombat
{
    public EnemyCombatData? combatData;

    public override EnemyCombatData? combatDataOriginal => combatData;

    public override bool SetCombatData(EnemyCombatData? data)
    {
        combatData = data;
        return true;
    }

    /// <summary>Returns the wait before the first action, or null if there is none.</summary>
    protected WaitSeconds? StartDelay(bool useDelayStart) =>
        useDelayStart && combatData is { delayStart: > 0f } data ? new WaitSeconds(data.delayStart) : null;
}

/// <summary>Combat of ordinary enemies: one gun that fires once or repeatedly, always after a warning.</summary>
public sealed class EnemyCombatClassic : EnemyCombat
{
    /// <summary>Seconds from the warning to the shot.</summary>
    public const float WarningSeconds = 0.4f;

    /// <summary>
    /// Minimum seconds before the first shot, so that the player has time to see the enemy. If the start delay is shorter, it is used instead.
    /// </summary>
    private const float EarliestShotSeconds = 1.8f;

    // The start delay is multiplied by a random factor in this range, so that the enemies of a row do not all fire at the same time.
    private const float MinWaitFactor = 0.4f, MaxWaitFactor = 0.9f;

    private Routine? crStartCombatDelay;

    public EnemyCombatDataClassic? combatData;
    public required GunUseBulletData gun;
    public float fireRateModifier = 1f;

    /// <summary>Raised <see cref="WarningSeconds"/> before each shot. Guns that aim at the ship take aim at this moment.</summary>
    public Action? onWarning;

    public override EnemyCombatData? combatDataOriginal => combatData;

    /// <summary>True if the enemy is on the screen, but not in the bottom third, where the player's ship usually is.</summary>
    private bool CanFire
    {
        get
        {
            var screen = ScreenInWorld.Instance;
            return screen.IsInScreen(Transform.Position) && Transform.Position.Y > screen.minPosY + screen.BoxSizeInWorld.Y / 3f;
        }
    }

    public override bool SetCombatData(EnemyCombatData? data)
    {
        if (data is not null and not EnemyCombatDataClassic)
        {
            Log.Error("EnemyAttackClassic cần EnemyAttackDataClassic!", this);
            return false;
        }
        combatData = (EnemyCombatDataClassic?)data;
        if (combatData is not { } classicData) return true;
        gun.fireRate = classicData.delayStart > 0f ? fireRateModifier / classicData.delayStart : 0f;
        gun.autoFire = false;
        // The gun's own bullet data defines the pattern. The wave's data only changes the speed and the fire rate.
        if (gun.listBulletData.Count == 0) gun.listBulletData = [new BulletData { physicDamage = 1f }];
        if (classicData.speedBullet > 0f)
            foreach (var row in gun.listBulletData) row.speed = classicData.speedBullet;
        return true;
    }

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        crStartCombatDelay?.Stop();
        if (combatData is not { isFire: true } data) EndCombat(true);
        else crStartCombatDelay = StartRoutine(FireRepeatedly(data, useDelayStart ? GetFirstWait(data) : data.isLoop ? SecondsBetweenShots : 0f));
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        gun.autoFire = false;
        crStartCombatDelay?.Stop();
        crStartCombatDelay = null;
    }

    // Does nothing, because FireRepeatedly itself delays the next shot until the pause is over.
    protected override void ExecutePauseCombat() { }

    protected override void ExecuteResumeCombat() { }

    private static float GetFirstWait(EnemyCombatDataClassic data) =>
        data.isLoop
            ? MathF.Max(MathF.Min(EarliestShotSeconds, data.delayStart), data.delayStart * Rng.Range(MinWaitFactor, MaxWaitFactor))
            : data.delayStart;

    private float SecondsBetweenShots => gun.fireRate > 0f ? 1f / gun.fireRate : 0f;

    private IEnumerator FireRepeatedly(EnemyCombatDataClassic data, float wait)
    {
        do
        {
            var due = Time.Now + wait;
            if (wait > WarningSeconds) yield return new WaitSeconds(wait - WarningSeconds);
            while (!CanFire || !IsRunning) yield return null;
            onWarning?.Invoke();
            yield return new WaitSeconds(MathF.Max(due - Time.Now, MathF.Min(wait, WarningSeconds)));
            while (!IsRunning) yield return null;
            gun.FireForce();
            wait = SecondsBetweenShots;
        }
        // A fire rate of 0 means a single shot. Without an interval between shots, the loop would fire in every frame.
        while (data.isLoop && wait > 0f);
    }
}

/// <summary>Base class for attacks that consist of a single routine. Starting the attack again restarts the routine.</summary>
public abstract class EnemyCombatTimeline : EnemyCombat_UseOriginalData
{
    protected Routine? crCombat;

    protected abstract IEnumerator CombatTimeline(bool useDelayStart);

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        crCombat?.Stop();
        crCombat = StartRoutine(CombatTimeline(useDelayStart));
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        crCombat?.Stop();
        crCombat = null;
    }
}
