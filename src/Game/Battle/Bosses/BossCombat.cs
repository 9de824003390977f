using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for boss attacks. An attack is a coroutine that fires guns.</summary>
public abstract class BossCombat : EnemyCombat_UseOriginalData
{
    protected Routine? crAttack;

    /// <summary>Seconds until the first shot, in addition to the start delay.</summary>
    public virtual float SecondsBeforeFirstShot => 0f;

    /// <summary>Seconds from the last shot to the end of the attack.</summary>
    public virtual float SecondsAfterLastShot => 0f;

    protected abstract IEnumerator AttackTimeline();

    /// <summary>Refuses to start while inactive, because the attack would never end.</summary>
    protected override bool ExecuteStartEngine(EngineParameters parameters) => IsActiveAndEnabled && base.ExecuteStartEngine(parameters);

    protected override void ExecuteStartCombat(bool useDelayStart) => Begin(RunThen(DelayedTimeline(useDelayStart), () => EndCombat(true)));

    protected void Begin(IEnumerator attack)
    {
        crAttack?.Stop();
        crAttack = StartRoutine(attack);
    }

    /// <summary>Stops the attack's coroutine. Guns that are already firing finish their shot.</summary>
    protected override void ExecuteEndCombat(bool isComplete)
    {
        crAttack?.Stop();
        crAttack = null;
    }

    protected override void OnDisabled()
    {
        if (IsRunning) EndCombat(false);
    }

    private IEnumerator DelayedTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        for (var timeline = AttackTimeline(); timeline.MoveNext();) yield return timeline.Current;
    }

    protected static WaitWhile EndOf(IReadOnlyList<Gun> guns) => new(() => guns.Any(x => x.IsAlive() && x.IsRunning));

    protected static WaitWhile EndOf(Gun gun) => new(() => gun.IsAlive() && gun.IsRunning);

    protected static void FireForce(params IReadOnlyList<Gun> guns)
    {
        // A gun may have been destroyed along with its part of the boss.
        foreach (var gun in guns)
            if (gun.IsAlive()) gun.FireForce();
    }
}

/// <summary>Base class for attacks that fire a list of guns.</summary>
public abstract class BossGunCombat : BossCombat
{
    public List<Gun> listGun = [];

    protected WaitSeconds TurnGunsDown(float seconds)
    {
        listGun.DoYRotate(-Vector2.UnitY, seconds);
        return new WaitSeconds(seconds);
    }
}

/// <summary>Fires all guns at the same time, without aiming.</summary>
public class BossCombat_JustFire : BossGunCombat
{
    protected override IEnumerator AttackTimeline()
    {
        FireForce(listGun);
        yield return EndOf(listGun);
    }
}

/// <summary>Fires the guns one after another, in one or more loops.</summary>
public class BossCombat_JustFireAdvanced : BossGunCombat
{
    /// <summary>True if the next gun may fire while the previous one is still firing.</summary>
    public bool gunParallel = true;

    public float restTimeBetweenGuns = 1f;
    public int loopCount = 1;
    public float restTimeBetweenLoop = 0.5f;

    public override float SecondsAfterLastShot => restTimeBetweenGuns + restTimeBetweenLoop;

    protected override IEnumerator AttackTimeline()
    {
        for (var loop = 0; loop < loopCount; loop++)
        {
            foreach (var gun in listGun)
            {
                FireForce(gun);
                if (!gunParallel) yield return EndOf(gun);
                if (restTimeBetweenGuns > 0f) yield return new WaitSeconds(restTimeBetweenGuns);
            }
            yield return EndOf(listGun);
            if (restTimeBetweenLoop > 0f) yield return new WaitSeconds(restTimeBetweenLoop);
        }
    }
}

/// <summary>Base class for attacks that aim at the player's ship.</summary>
public abstract class BossAimingCombat : BossGunCombat
{
    /// <summary>Sensor that finds the ship. If null, the guns fire straight down.</summary>
    public TargetSensor? sensor;

    protected SceneObject? FindTarget() => sensor?.FindTarget();
}

/// <summary>Rotates all guns towards the ship, then fires them.</summary>
public class BossCombat_AimThenFire : BossAimingCombat
{
    private const float AimSeconds = 0.15f, TurnDownSeconds = 0.25f;

    public override float SecondsBeforeFirstShot => AimSeconds;

    public override float SecondsAfterLastShot => TurnDownSeconds;

    protected override IEnumerator AttackTimeline()
    {
        yield return BossAimTargetUtility.DoYRotateToTarget(listGun, FindTarget(), AimSeconds).WaitForCompletion();
        FireForce(listGun);
        yield return EndOf(listGun);
        yield return TurnGunsDown(TurnDownSeconds);
    }
}

/// <summary>Fires the guns one after another. Each gun aims at the ship before it fires.</summary>
public class BossCombat_AimThenFireAdvanced : BossAimingCombat
{
    private const float TurnDownSeconds = 0.25f;

    /// <summary>True if the guns may also aim upwards.</summary>
    public bool canAimBack;

    public bool gunParallel = true;
    public float restTimeBetweenGuns = 1f;
    public int loopCount = 1;
    public float restTimeBetweenLoop = 0.5f;

    public override float SecondsAfterLastShot => restTimeBetweenGuns + restTimeBetweenLoop + TurnDownSeconds;

    protected override IEnumerator AttackTimeline()
    {
        for (var loop = 0; loop < loopCount; loop++)
        {
            var target = FindTarget();
            foreach (var gun in listGun)
            {
                gun.Transform.Up = BossAimTargetUtility.GetDirectionToTarget(gun.Transform.Position, target, canAimBack);
                FireForce(gun);
                if (!gunParallel) yield return EndOf(gun);
                if (restTimeBetweenGuns > 0f) yield return new WaitSeconds(restTimeBetweenGuns);
            }
            yield return EndOf(listGun);
            if (restTimeBetweenLoop > 0f) yield return new WaitSeconds(restTimeBetweenLoop);
        }
        yield return TurnGunsDown(TurnDownSeconds);
    }
}

/// <summary>Base class for attacks that show aim lines and track the ship while firing.</summary>
public abstract class BossTrackingCombat : BossAimingCombat
{
    protected const float TurnDownSeconds = 0.5f;
    private const float TurnDegreesPerSecond = 360f;
    private bool aimTarget;
    private SceneObject? target;

    public List<SceneObject?> listAimLine = [];
    public bool canAimBack;

    /// <summary>Seconds for which the guns track the ship before they fire.</summary>
    public float intoTime = 0.75f;

    public override float SecondsBeforeFirstShot => intoTime;

    public override float SecondsAfterLastShot => TurnDownSeconds;

    public void SetActiveListAimLine(bool active)
    {
        foreach (var line in listAimLine)
            if (line.IsAlive()) line.Active = active;
    }

    protected abstract IEnumerator FireTimeline();

    /// <summary>Also hides the aim lines, in case the boss dies while aiming.</summary>
    protected override void ExecuteEndCombat(bool isComplete)
    {
        aimTarget = false;
        SetActiveListAimLine(false);
        base.ExecuteEndCombat(isComplete);
    }

    // Does not call the base method, because it could start this attack out of turn.
    protected override void OnStart() => SetActiveListAimLine(IsRunning && aimTarget);

    protected sealed override IEnumerator AttackTimeline()
    {
        target = FindTarget();
        SetActiveListAimLine(true);
        aimTarget = true;
        yield return new WaitSeconds(intoTime);
        for (var fire = FireTimeline(); fire.MoveNext();) yield return fire.Current;
        SetActiveListAimLine(false);
        aimTarget = false;
        yield return TurnGunsDown(TurnDownSeconds);
    }

    protected override void OnUpdate()
    {
        if (!aimTarget) return;
        foreach (var gun in listGun)
            if (gun.IsAlive()) gun.Transform.RotateToward(BossAimTargetUtility.GetDirectionToTarget(gun.Transform.Position, target, canAimBack),
                TurnDegreesPerSecond * Time.Delta);
    }
}

public class BossCombat_AimWhileFire : BossTrackingCombat
{
    protected override IEnumerator FireTimeline()
    {
        foreach (var gun in listGun)
            if (gun.IsAlive()) gun.Fire();
        while (listGun.Exists(x => x.IsAlive() && x.IsRunning)) yield return WaitEndOfFrame.Instance;
    }
}

/// <summary>Works like <see cref="BossCombat_AimWhileFire"/>, but fires the guns one after another, in one or more rounds.</summary>
public class BossCombat_AimWhileFireAdvanced : BossTrackingCombat
{
    public float restTimeBetweenGuns;
    public int loopCount = 1;
    public float restTimeBetweenLoop = 0.5f;

    public override float SecondsAfterLastShot => restTimeBetweenGuns + restTimeBetweenLoop + TurnDownSeconds;

    protected override IEnumerator FireTimeline()
    {
        for (var loop = 0; loop < loopCount; loop++)
        {
            foreach (var gun in listGun)
            {
                if (gun.IsAlive()) gun.Fire();
                if (restTimeBetweenGuns > 0f) yield return new WaitSeconds(restTimeBetweenGuns);
            }
            yield return EndOf(listGun);
            if (restTimeBetweenLoop > 0f) yield return new WaitSeconds(restTimeBetweenLoop);
        }
    }
}
