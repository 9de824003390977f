using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for temporary powers of the ship.</summary>
public abstract class Booster : ObjectEngine
{
    private Routine? crTimer;

    private float endTime;

    private float timeRemainingWhenDisable;

    public float defaultDuration = 10f;

    /// <summary>True if the booster runs until <see cref="EndBoost"/> is called.</summary>
    public bool infinityDuration;

    public Subject<Booster> onBoostStart { get; } = new();
    public Subject<Booster> onBoostEnd { get; } = new();

    /// <summary>Starts the booster for its default duration. Returns false if it is already running.</summary>
    public bool StartBoost() => StartBoost(defaultDuration);

    public bool StartBoost(float duration) => StartEngine(Time.Now, new EngineParameters(Number: duration));

    public void EndBoost() => QueueStopEngine(Time.Now, EngineParameters.None);

    protected abstract void ExecuteBoost();

    protected abstract void EndExecuteBoost();

    protected override bool ExecuteStartEngine(EngineParameters parameters)
    {
        ExecuteBoost();
        endTime = Time.Now + parameters.Number;
        StartTimer();
        return true;
    }

    protected override bool ExecuteStopEngine(EngineParameters parameters)
    {
        crTimer?.Stop();
        EndExecuteBoost();
        return true;
    }

    protected override void OnEngineStart(EngineParameters parameters) => onBoostStart.Emit(this);

    protected override void OnEngineStop(EngineParameters parameters) => onBoostEnd.Emit(this);

    protected override void OnDisabled() => timeRemainingWhenDisable = endTime - Time.Now;

    protected override void OnEnabled()
    {
        if (!IsRunning) return;
        endTime = Time.Now + timeRemainingWhenDisable;
        StartTimer();
    }

    private void StartTimer()
    {
        crTimer?.Stop();
        // While the ship is inactive, the booster's countdown waits.
        if (!Object.ActiveInHierarchy) timeRemainingWhenDisable = endTime - Time.Now;
        else if (!infinityDuration) crTimer = StartRoutine(EndAfterDuration());
    }

    private IEnumerator EndAfterDuration()
    {
        yield return new WaitSeconds(MathF.Max(endTime - Time.Now, 0f));
        EndBoost();
    }
}

/// <summary>Booster that makes the ship invulnerable.</summary>
public sealed class ShieldInvulnerable : Booster
{
    public required ObjectDamageable shipDamageable;
    public required Collider shieldCollider;

    protected override void OnWake() => shieldCollider.Enabled = false;

    protected override void ExecuteBoost()
    {
        shipDamageable.invulnerableCount++;
        shieldCollider.Enabled = true;
    }

    protected override void EndExecuteBoost()
    {
        shipDamageable.invulnerableCount--;
        shieldCollider.Enabled = false;
    }
}

/// <summary>Booster with a shield that absorbs a single hit, because it has only one hit point.</summary>
public sealed class ShieldWithHP : Booster
{
    /// <summary>Seconds for which the ship stays invulnerable after a hit has broken the shield.</summary>
    private const float SecondsSafeAfterHit = 0.3f;

    public required ObjectDamageable shipDamageable;
    public required ObjectDamageable shieldDamageable;
    public required Collider shieldCollider;

    protected override void OnWake()
    {
        shieldCollider.Enabled = false;
        shieldDamageable.Events.OnTakeDamage.Add(result =>
        {
            if (result.resultType != DamageResultType.Dead) return;
            // An enemy that flies into the shield touches the ship a moment later.
            shipDamageable.invulnerableCount++;
            NimbrelRx.RunActionDelayScaledTime(() => shipDamageable.invulnerableCount--, SecondsSafeAfterHit);
            EndBoost();
        });
        // Beams and explosions ignore the shield's collider and hit the ship itself.
        shipDamageable.Events.OnTakeDamage.Add(result =>
        {
            if (IsRunning) shieldDamageable.TakeDamage(result.damageMessage!);
        });
    }

    protected override void ExecuteBoost()
    {
        shieldDamageable.objectAttribute.ListAttribute.SetBaseValueRootForce(AttributeId.Hp, 1f);
        shieldDamageable.ResetDamage();
        shieldCollider.Enabled = true;
        shipDamageable.invulnerableCount++;
    }

    protected override void EndExecuteBoost()
    {
        shieldCollider.Enabled = false;
        shipDamageable.invulnerableCount--;
    }
}

/// <summary>Booster that raises the ship's guns to their highest bullet level.</summary>
public sealed class SuperPower : Booster
{
    public required ObjectAttribute objectAttribute;
    public int bulletLevelWhenBoost = 15;

    protected override void ExecuteBoost() => OverrideBulletLevel(bulletLevelWhenBoost);

    protected override void EndExecuteBoost() => OverrideBulletLevel(null);

    private void OverrideBulletLevel(float? level) => objectAttribute.ListAttribute.GetAttribute(AttributeId.BulletLevel)!.OverrideFillValue = level;
}
