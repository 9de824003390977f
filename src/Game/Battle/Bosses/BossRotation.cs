using System.Collections;

namespace Vantoria.Battle;

/// <summary>
/// Leads a boss from one attack to the next; each ends itself. What goes wrong in one never keeps him from the next, and a boss who was switched
/// off in the middle of a fight goes on with it.
/// </summary>
public abstract class BossRotation : EnemyCombatTimeline
{
    /// <summary>Goes on for ever.</summary>
    protected abstract IEnumerator Rotate();

    protected override void OnEnabled()
    {
        if (IsRunning) crCombat = StartRoutine(GoOn());
    }

    /// <summary>An attack may also be lost together with the part of the boss that it stood on.</summary>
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

    /// <summary>In the next frame, when his attacks are there again too.</summary>
    private IEnumerator GoOn()
    {
        yield return null;
        ExecuteStartCombat(useDelayStart: false);
    }
}
