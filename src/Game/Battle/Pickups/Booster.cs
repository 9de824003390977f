using System.Collections;

namespace Vantoria.Battle;

/// <summary>A power that the ship has for a time. Whoever shows it listens to its start and its end.</summary>
public abstract class Booster : ObjectEngine
{
    private Routine? crTimer;

    /// <summary>The moment of game time at which it ends.</summary>
    private float endTime;

    private float timeRemainingWhenDisable;

    public float defaultDuration = 10f;

    /// <summary>Lasts until it is ended.</summary>
    public bool infinityDuration;

    public Subject<Booster> onBoostStart { get; } = new();
    public Subject<Booster> onBoostEnd { get; } = new();

    /// <summary>False, with an error in the log, when it runs already.</summary>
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
        // Given to a hidden ship, its time begins when the ship is back.
        if (!Object.ActiveInHierarchy) timeRemainingWhenDisable = endTime - Time.Now;
        else if (!infinityDuration) crTimer = StartRoutine(EndLater());
    }

    private IEnumerator EndLater()
    {
        yield return new WaitSeconds(MathF.Max(endTime - Time.Now, 0f));
        EndBoost();
    }
}

/// <summary>Nothing hurts the ship.</summary>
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

/// <summary>Takes one hit for the ship.</summary>
public sealed class ShieldWithHP : Booster
{
    public required ObjectDamageable shipDamageable;
    public required ObjectDamageable shieldDamageable;
    public required Collider shieldCollider;

    protected override void OnWake()
    {
        shieldCollider.Enabled = false;
        shieldDamageable.Events.OnTakeDamage.Add(result =>
        {
            if (result.resultType == DamageResultType.Dead) EndBoost();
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

/// <summary>The guns fire as at their highest level, whatever the ship has reached.</summary>
public sealed class SuperPower : Booster
{
    public required ObjectAttribute objectAttribute;
    public int bulletLevelWhenBoost = 15;

    protected override void ExecuteBoost() => Override(bulletLevelWhenBoost);

    protected override void EndExecuteBoost() => Override(null);

    private void Override(float? level) => objectAttribute.ListAttribute.GetAttribute(AttributeId.BulletLevel)!.OverrideFillValue = level;
}
