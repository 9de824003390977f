namespace Vantoria.Battle;

/// <summary>Base class for drone attacks. An attack starts when the drone has reached its slot.</summary>
public abstract class DroneCombat : ObjectCombat;

/// <summary>Attack that activates the drone's guns. They fire automatically.</summary>
public sealed class DroneCombatSimple : DroneCombat
{
    public required SceneObject attack;

    protected override void ExecuteStartCombat(bool useDelayStart) => attack.Active = true;

    protected override void ExecuteEndCombat(bool isComplete) => attack.Active = false;
}
