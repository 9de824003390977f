using System.Collections;

namespace Vantoria.Battle;

/// <summary>
/// One attack of a boss: a timeline that fires guns and ends the combat itself, which is what his next attack waits for. Also a timeline that
/// fails, or is cut short because its object was switched off, ends the combat.
/// </summary>
public abstract class BossCombat : EnemyCombat_UseOriginalData
{
    protected Routine? crAttack;

    protected abstract IEnumerator AttackTimeline();

    /// <summary>Refused while it is switched off, when nothing would run and end it: its turn passes.</summary>
    protected override bool ExecuteStartEngine(EngineParameters parameters) => IsActiveAndEnabled && base.ExecuteStartEngine(parameters);

    protected override void ExecuteStartCombat(bool useDelayStart) => Begin(RunThen(DelayedTimeline(useDelayStart), () => EndCombat(true)));

    protected void Begin(IEnumerator attack)
    {
        crAttack?.Stop();
        crAttack = StartRoutine(attack);
    }

    /// <summary>Shots under way go on, and guns stay turned as they are.</summary>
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
        // One may have broken off.
        foreach (var gun in guns)
            if (gun.IsAlive()) gun.FireForce();
    }
}

/// <summary>An attack that is no more than its guns.</summary>
public abstract class BossGunCombat : BossCombat
{
    public List<Gun> listGun = [];

    protected WaitSeconds TurnBack(float seconds)
    {
        listGun.DoYRotate(-Vector2.UnitY, seconds);
        return new WaitSeconds(seconds);
    }
}

/// <summary>Fires all guns as they stand.</summary>
public class BossCombat_JustFire : BossGunCombat
{
    protected override IEnumerator AttackTimeline()
    {
        FireForce(listGun);
        yield return EndOf(listGun);
    }
}

/// <summary>Fires gun by gun, over and over.</summary>
public class BossCombat_JustFireAdvanced : BossGunCombat
{
    /// <summary>Goes on to the next gun while one still fires.</summary>
    public bool gunParallel = true;

    public float restTimeBetweenGuns = 1f;
    public int loopCount = 1;
    public float restTimeBetweenLoop = 0.5f;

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

/// <summary>An attack that looks for the ship.</summary>
public abstract class BossAimingCombat : BossGunCombat
{
    /// <summary>Without one it fires straight down.</summary>
    public TargetSensor? sensor;

    protected SceneObject? FindTarget() => sensor?.FindTarget();
}

/// <summary>Turns its guns to the ship and fires.</summary>
public class BossCombat_AimThenFire : BossAimingCombat
{
    private const float AimSeconds = 0.15f;

    protected override IEnumerator AttackTimeline()
    {
        yield return BossAimTargetUtility.DoYRotateToTarget(listGun, FindTarget(), AimSeconds).WaitForCompletion();
        FireForce(listGun);
        yield return EndOf(listGun);
        yield return TurnBack(0.25f);
    }
}

/// <summary>Takes aim anew for each gun, over and over.</summary>
public class BossCombat_AimThenFireAdvanced : BossAimingCombat
{
    /// <summary>Also fires at what is above it.</summary>
    public bool canAimBack;

    public bool gunParallel = true;
    public float restTimeBetweenGuns = 1f;
    public int loopCount = 1;
    public float restTimeBetweenLoop = 0.5f;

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
        yield return TurnBack(0.25f);
    }
}

/// <summary>Shows where its guns point, and follows the ship with them while it fires.</summary>
public abstract class BossTrackingCombat : BossAimingCombat
{
    private const float TurnSpeed = 360f;
    private bool aimTarget;
    private SceneObject? target;

    public List<SceneObject?> listAimLine = [];
    public bool canAimBack;

    /// <summary>Seconds that it follows the ship before it fires.</summary>
    public float intoTime = 0.75f;

    public void SetActiveListAimLine(bool active)
    {
        foreach (var line in listAimLine)
            if (line.IsAlive()) line.Active = active;
    }

    protected abstract IEnumerator FireTimeline();

    /// <summary>Also when a boss dies while he aims.</summary>
    protected override void ExecuteEndCombat(bool isComplete)
    {
        aimTarget = false;
        SetActiveListAimLine(false);
        base.ExecuteEndCombat(isComplete);
    }

    // It never starts by itself: whatever autoStart says, it waits for its turn.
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
        yield return TurnBack(0.5f);
    }

    protected override void OnUpdate()
    {
        if (!aimTarget) return;
        foreach (var gun in listGun)
            if (gun.IsAlive()) gun.Transform.RotateToward(BossAimTargetUtility.GetDirectionToTarget(gun.Transform.Position, target, canAimBack),
                TurnSpeed * Time.Delta);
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

/// <summary>The same gun by gun, over and over.</summary>
public class BossCombat_AimWhileFireAdvanced : BossTrackingCombat
{
    public float restTimeBetweenGuns;
    public int loopCount = 1;
    public float restTimeBetweenLoop = 0.5f;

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
