using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for attacks that fire several volleys. Subclasses decide how to aim.</summary>
public abstract class EnemyCombatCommon : EnemyCombatTimeline
{
    public List<Gun> listGun = [];
    public float delayBetweenGun;

    /// <summary>Number of volleys per attack.</summary>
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

    /// <summary>Returns the target's position if it is at least 1 unit below the enemy, otherwise a point near the bottom edge.</summary>
    protected static Vector2 GetAimPoint(Vector2 from, Vector2 target) =>
        from.Y < target.Y + 1f ? target with { Y = ScreenInWorld.Instance.minPosY + 2f } : target;
}

/// <summary>Enemy attack that fires without aiming.</summary>
public class EnemyCombatCommon_Simple : EnemyCombatCommon
{
    protected override IEnumerator CombatTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        yield return FireVolleys();
    }
}

/// <summary>Aims once and keeps firing in that direction.</summary>
public class EnemyCombatCommon_AimWhenStartFire : EnemyCombatCommon
{
    public required TargetSensor sensor;

    protected override IEnumerator CombatTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        var target = sensor.FindTarget();
        var point = target is null ? default : target.Transform.Position;
        // If the target is more than 1 unit above the enemy, aim near the bottom of the screen instead.
        if (point.Y > Transform.Position.Y + 1f) point.Y = ScreenInWorld.Instance.minPosY + 2f;
        yield return FireVolleys(gun => gun.Transform.Up = target is null ? -Vector2.UnitY : point - gun.Transform.Position);
    }
}

/// <summary>Keeps the guns aimed at the ship while they fire.</summary>
public class EnemyCombatCommon_AimContinuously : EnemyCombatCommon
{
    private const float AimDegreesPerSecond = 180f;
    private Routine? aiming;

    public required TargetSensor sensor;
    public float intoCombatTime = 1f;
    public float gunRotationSpeedWhenInto = 180f;
    public float leaveCombatTime = 1f;
    public float gunRotationSpeedWhenLeave = 90f;

    public static Vector2 CalculateGunDirection(Transform gun, SceneObject? target) =>
        target.IsAlive() ? GetAimPoint(gun.Position, target.Transform.Position) - gun.Position : -Vector2.UnitY;

    protected override void ExecuteEndCombat(bool isComplete)
    {
        base.ExecuteEndCombat(isComplete);
        aiming?.Stop();
    }

    protected override IEnumerator CombatTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        var target = sensor.FindTarget();
        yield return IntoCombatTimeline(target);
        aiming = StartRoutine(AimContinuously(target));
        yield return FireVolleys();
        while (listGun.Exists(gun => gun.IsRunning)) yield return new WaitEndOfFrame();
        aiming.Stop();
        yield return LeaveCombatTimeline();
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
            foreach (var gun in listGun) gun.Transform.RotateToward(CalculateGunDirection(gun.Transform, target), AimDegreesPerSecond * Time.Delta);
        }
    }
}
