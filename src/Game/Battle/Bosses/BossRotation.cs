using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for components that run a boss's attacks one after another.</summary>
public abstract class BossRotation : EnemyCombatTimeline
{
    /// <summary>Runs the attacks in an endless loop.</summary>
    protected abstract IEnumerator Rotate();

    protected override void OnEnabled()
    {
        if (IsRunning) crCombat = StartRoutine(ResumeNextFrame());
    }

    /// <summary>Returns an object that a routine can yield to wait until the attack has ended or been destroyed.</summary>
    protected static WaitWhile EndOf(EnemyCombat? combat) => new(() => combat.IsAlive() && combat.IsRunning);

    protected static void Begin(EnemyCombat? combat)
    {
        if (combat.IsAlive()) combat.StartCombat(useDelayStart: true);
    }

    protected sealed override IEnumerator CombatTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        for (var rotation = Rotate(); rotation.MoveNext();) yield return rotation.Current;
    }

    /// <summary>Waits a frame before restarting the attacks, because they may still be inactive.</summary>
    private IEnumerator ResumeNextFrame()
    {
        yield return null;
        ExecuteStartCombat(useDelayStart: false);
    }
}
