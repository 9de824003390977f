namespace Vantoria.Battle;

/// <summary>Stops ordinary enemies that it touches for a while. Bosses do not feel the cold.</summary>
public sealed class FreezeMonster : Component
{
    /// <summary>Game seconds.</summary>
    public float freezeDuration = 1f;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Tag != TagLibrary.Monster) return;
        if (other.Object.GetInChildren<EnemyMovement>() is { } movement)
        {
            // A second touch changes nothing: the first one's end counts.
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
