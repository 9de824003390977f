using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for the attack of an enemy, mini boss or boss.</summary>
public abstract class EnemyCombat : ObjectCombat
{
    public abstract EnemyCombatData? combatDataOriginal { get; }

    /// <summary>Sets the combat data. Returns false and changes nothing if this attack needs another type of data.</summary>
    public abstract bool SetCombatData(EnemyCombatData? data);
}

/// <summary>Base class for attacks whose only data is a start delay. Subclasses must call <see cref="ObjectCombat.EndCombat"/> at the end.</summary>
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

    private Routine? crStartCombatDelay;

    public EnemyCombatDataClassic? combatData;
    public required GunUseBulletData gun;
    public float fireRateModifier = 1f;

    /// <summary>Raised <see cref="WarningSeconds"/> before each shot. Guns that aim at the ship take aim at this moment.</summary>
    public Action? onWarning;

    public override EnemyCombatData? combatDataOriginal => combatData;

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
        gun.listBulletData = [.. gun.listBulletData, new BulletData { physicDamage = 1f, speed = classicData.speedBullet }];
        return true;
    }

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        crStartCombatDelay?.Stop();
        if (combatData is not { isFire: true } data) EndCombat(true);
        else crStartCombatDelay = StartRoutine(FireRepeatedly(data, useDelayStart ? data.delayStart : data.isLoop ? SecondsBetweenShots : 0f));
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

    private float SecondsBetweenShots => gun.fireRate > 0f ? 1f / gun.fireRate : 0f;

    private IEnumerator FireRepeatedly(EnemyCombatDataClassic data, float wait)
    {
        do
        {
            var due = Time.Now + wait;
            if (wait > WarningSeconds) yield return new WaitSeconds(wait - WarningSeconds);
            // Warn again if the enemy is frozen when the shot is due. Otherwise, it would fire as soon as it can move.
            do
            {
                while (!IsRunning) yield return null;
                onWarning?.Invoke();
                yield return new WaitSeconds(MathF.Max(due - Time.Now, MathF.Min(wait, WarningSeconds)));
            }
            while (!IsRunning);
            gun.FireForce();
            wait = SecondsBetweenShots;
        }
        // Without a fire rate, the wait is 0 and the gun fires only once.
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
