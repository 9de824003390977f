namespace Vantoria.Battle;

/// <summary>Attacks by activating an object that fires by itself.</summary>
public sealed class ShipCombatSimple : ShipCombat
{
    public required SceneObject attack;

    protected override void ExecuteStartCombat(bool useDelayStart) => attack.Active = true;

    protected override void ExecuteEndCombat(bool isComplete) => attack.Active = false;
}

/// <summary>Attacks by activating its object, whose guns fire while they are active.</summary>
public sealed class Ship1CombatDummy : ShipCombat
{
    protected override void ExecuteStartCombat(bool useDelayStart) => Object.Active = true;

    protected override void ExecuteEndCombat(bool isComplete) => Object.Active = false;
}
