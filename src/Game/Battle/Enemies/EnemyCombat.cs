using System.Collections;

namespace Vantoria.Battle;

/// <summary>The attack of an enemy, a mini boss or a boss, by a record that comes with its wave or stands in its template.</summary>
public abstract class EnemyCombat : ObjectCombat
{
    public abstract EnemyCombatData? combatDataOriginal { get; }

    /// <summary>False when the record is not of this combat's kind; then the old one stays.</summary>
    public abstract bool SetCombatData(EnemyCombatData? data);
}

/// <summary>
/// Takes any record as it is and reads nothing but its delay. Whatever attack ends by itself says so with <see cref="ObjectCombat.EndCombat"/>:
/// a boss waits for that before his next one.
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

    /// <summary>The wait before the first action, for a start that asks for it.</summary>
    protected WaitSeconds? StartDelay(bool useDelayStart) =>
        useDelayStart && combatData is { delayStart: > 0f } data ? new WaitSeconds(data.delayStart) : null;
}

/// <summary>Ordinary enemies: one gun that fires once or for ever, and never without a warning.</summary>
public sealed class EnemyCombatClassic : EnemyCombat
{
    /// <summary>Seconds that the player has between the warning and the shot.</summary>
    public const float WarningSeconds = 0.4f;

    /// <summary>Whoever has just come lets the player see him first, and no two of a row fire as one.</summary>
    private const float EarliestShot = 1.8f, MinWaitSeconds = 0.4f, MaxWaitSeconds = 0.9f;

    private Routine? crStartCombatDelay;

    public EnemyCombatDataClassic? combatData;
    public required GunUseBulletData gun;
    public float fireRateModifier = 1f;

    /// <summary>Raised that long before each shot; whoever aims does it now.</summary>
    public Action? onWarning;

    public override EnemyCombatData? combatDataOriginal => combatData;

    /// <summary>Nobody fires from outside the screen, nor from the third of it where the ship is at home.</summary>
    private bool MayFire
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
        if (combatData is not { } mine) return true;
        gun.fireRate = mine.delayStart > 0f ? fireRateModifier / mine.delayStart : 0f;
        gun.autoFire = false;
        // The template's rows say in which figure it fires; the record only how fast.
        if (gun.listBulletData.Count == 0) gun.listBulletData = [new BulletData { physicDamage = 1f }];
        if (mine.speedBullet > 0f)
            foreach (var row in gun.listBulletData) row.speed = mine.speedBullet;
        return true;
    }

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        crStartCombatDelay?.Stop();
        if (combatData is not { isFire: true } data) EndCombat(true);
        else crStartCombatDelay = StartRoutine(FireAgainAndAgain(data, useDelayStart ? FirstWait(data) : data.isLoop ? Interval : 0f));
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        gun.autoFire = false;
        crStartCombatDelay?.Stop();
        crStartCombatDelay = null;
    }

    // The shot waits until the pause is over.
    protected override void ExecutePauseCombat() { }

    protected override void ExecuteResumeCombat() { }

    private static float FirstWait(EnemyCombatDataClassic data) =>
        data.isLoop ? MathF.Max(MathF.Min(EarliestShot, data.delayStart), data.delayStart * Rng.Range(MinWaitSeconds, MaxWaitSeconds)) : data.delayStart;

    private float Interval => gun.fireRate > 0f ? 1f / gun.fireRate : 0f;

    private IEnumerator FireAgainAndAgain(EnemyCombatDataClassic data, float wait)
    {
        do
        {
            var due = Time.Now + wait;
            if (wait > WarningSeconds) yield return new WaitSeconds(wait - WarningSeconds);
            while (!MayFire || !IsRunning) yield return null;
            onWarning?.Invoke();
            yield return new WaitSeconds(MathF.Max(due - Time.Now, MathF.Min(wait, WarningSeconds)));
            while (!IsRunning) yield return null;
            gun.FireForce();
            wait = Interval;
        }
        // Without a rate it would fire in every frame.
        while (data.isLoop && wait > 0f);
    }
}

/// <summary>Fights along one timeline; a new start begins it anew.</summary>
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
