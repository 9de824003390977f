namespace Vantoria.Battle;

/// <summary>Freezes ordinary enemies that it touches. Bosses are immune.</summary>
public sealed class FreezeMonster : Component
{
    /// <summary>Duration of the freeze in seconds of game time.</summary>
    public float freezeDuration = 1f;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Tag != TagLibrary.Monster) return;
        if (other.Object.GetInChildren<EnemyMovement>() is { } movement)
        {
            // A second hit does not extend the freeze, because the first hit's timer ends it.
            if (movement.IsRunning) movement.PauseMove();
            NimbrelRx.RunActionDelayScaledTime(() =>
            {
                if (movement.IsAlive() && movement.EngineState == EngineState.Pausing) movement.ResumeMove();
            }, freezeDuration);
        }
        if (other.Object.GetInChildren<EnemyCombat>() is { } combat)
        {
            if (combat.IsRunning) combat.PauseCombat();
            NimbrelRx.RunActionDelayScaledTime(() =>
            {
                if (combat.IsAlive() && combat.EngineState == EngineState.Pausing) combat.ResumeCombat();
            }, freezeDuration);
        }
    }
}
