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
    private const float EarliestShot = 1.8f, LeastWait = 0.4f, MostWait = 0.9f;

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
        data.isLoop ? MathF.Max(MathF.Min(EarliestShot, data.delayStart), data.delayStart * Rng.Range(LeastWait, MostWait)) : data.delayStart;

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

/// <summary>Volleys of several guns, one after another. How they are aimed is up to the kind.</summary>
public abstract class EnemyCombatCommon : EnemyCombatTimeline
{
    public List<Gun> listGun = [];
    public float delayBetweenGun;

    /// <summary>Volleys.</summary>
    public int numberFire = 1;

    public float delayBetweenFire = 0.3f;

    protected IEnumerator FireVolleys(Action<Gun>? aim = null)
    {
        for (var i = 0; i < numberFire; i++)
        {
            foreach (var gun in listGun)
            {
                aim?.Invoke(gun);
                gun.FireForce();
                if (delayBetweenGun > 0f) yield return new WaitSeconds(delayBetweenGun);
            }
            if (delayBetweenFire > 0f && i < numberFire - 1) yield return new WaitSeconds(delayBetweenFire);
        }
    }

    /// <summary>No enemy aims upward: at a ship that is level with it or above, it fires past, along the ship's column.</summary>
    protected static Vector2 AimPoint(Vector2 from, Vector2 target) =>
        from.Y < target.Y + 1f ? target with { Y = ScreenInWorld.Instance.minPosY + 2f } : target;
}

/// <summary>Fires as its guns stand.</summary>
public class EnemyCombatCommon_Simple : EnemyCombatCommon
{
    protected override IEnumerator CombatTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        yield return StartRoutine(FireVolleys());
    }
}

/// <summary>Aims once and keeps firing there.</summary>
public class EnemyCombatCommon_AimWhenStartFire : EnemyCombatCommon
{
    public required TargetSensor sensor;

    protected override IEnumerator CombatTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        var target = sensor.FindTarget();
        var point = target is null ? default : target.Transform.Position;
        // Only a ship that is clearly above is fired past.
        if (point.Y > Transform.Position.Y + 1f) point.Y = ScreenInWorld.Instance.minPosY + 2f;
        yield return StartRoutine(FireVolleys(gun => gun.Transform.Up = target is null ? -Vector2.UnitY : point - gun.Transform.Position));
    }
}

/// <summary>Turns its guns to the ship, follows it while it fires, and turns them down again.</summary>
public class EnemyCombatCommon_AimContinuously : EnemyCombatCommon
{
    private const float AimSpeed = 180f;
    private readonly List<Routine> parts = [];

    public required TargetSensor sensor;
    public float intoCombatTime = 1f;
    public float gunRotationSpeedWhenInto = 180f;
    public float leaveCombatTime = 1f;
    public float gunRotationSpeedWhenLeave = 90f;

    public static Vector2 CalculateGunDirection(Transform gun, SceneObject? target) =>
        target.IsAlive() ? AimPoint(gun.Position, target.Transform.Position) - gun.Position : -Vector2.UnitY;

    protected override void ExecuteEndCombat(bool isComplete)
    {
        base.ExecuteEndCombat(isComplete);
        foreach (var part in parts) part.Stop();
        parts.Clear();
    }

    protected override IEnumerator CombatTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        var target = sensor.FindTarget();
        yield return Run(IntoCombatTimeline(target));
        var aiming = Run(AimContinuously(target));
        yield return Run(FireVolleys());
        while (listGun.Exists(gun => gun.IsRunning)) yield return new WaitEndOfFrame();
        aiming.Stop();
        yield return Run(LeaveCombatTimeline());
        EndCombat(true);
    }

    protected virtual IEnumerator IntoCombatTimeline(SceneObject? target)
    {
        listGun.DoYLookAtTarget(target, -Vector2.UnitY, gunRotationSpeedWhenInto, intoCombatTime);
        yield return new WaitSeconds(intoCombatTime);
    }

    protected virtual IEnumerator LeaveCombatTimeline()
    {
        listGun.DoYRotate(-Vector2.UnitY, gunRotationSpeedWhenLeave, leaveCombatTime);
        yield return new WaitSeconds(leaveCombatTime);
    }

    private IEnumerator AimContinuously(SceneObject? target)
    {
        while (true)
        {
            yield return new WaitEndOfFrame();
            foreach (var gun in listGun) gun.Transform.TurnToward(CalculateGunDirection(gun.Transform, target), AimSpeed * Time.Delta);
        }
    }

    private Routine Run(IEnumerator part)
    {
        var routine = StartRoutine(part);
        parts.Add(routine);
        return routine;
    }
}
