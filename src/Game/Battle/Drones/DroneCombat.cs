namespace Vantoria.Battle;

/// <summary>A drone's attack, which its installer starts when the drone has reached its place.</summary>
public abstract class DroneCombat : ObjectCombat;

/// <summary>Shows the object that holds the drone's guns; they fire by themselves.</summary>
public sealed class DroneCombatSimple : DroneCombat
{
    public required SceneObject attack;

    protected override void ExecuteStartCombat(bool useDelayStart) => attack.Active = true;

    protected override void ExecuteEndCombat(bool isComplete) => attack.Active = false;
}
