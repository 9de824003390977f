namespace Vantoria.Battle;

/// <summary>Base class for a drone's attack. It starts when the drone has reached its slot beside the ship.</summary>
public abstract class DroneCombat : ObjectCombat;

/// <summary>Attack that activates the object that holds the drone's guns. The guns then fire automatically.</summary>
public sealed class DroneCombatSimple : DroneCombat
{
    public required SceneObject attack;

    protected override void ExecuteStartCombat(bool useDelayStart) => attack.Active = true;

    protected override void ExecuteEndCombat(bool isComplete) => attack.Active = false;
}
