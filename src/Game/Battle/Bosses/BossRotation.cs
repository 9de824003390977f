using System.Collections;

namespace Vantoria.Battle;

/// <summary>
/// Runs a boss's attacks one after another; each attack ends itself. An attack that fails does not stop the rotation, and a boss that is reactivated
/// in the middle of a fight continues it.
/// </summary>
public abstract class BossRotation : EnemyCombatTimeline
{
    /// <summary>Runs the attacks in an endless loop.</summary>
    protected abstract IEnumerator Rotate();

    protected override void OnEnabled()
    {
        if (IsRunning) crCombat = StartRoutine(ResumeNextFrame());
    }

    /// <summary>Waits until the attack ends or is destroyed with its part of the boss.</summary>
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

    /// <summary>Restarts the rotation in the next frame, when the boss's attacks have been reactivated, too.</summary>
    private IEnumerator ResumeNextFrame()
    {
        yield return null;
        ExecuteStartCombat(useDelayStart: false);
    }
}
