using System.Collections;

namespace Vantoria.Battle;

/// <summary>Live preview of a ship for screens such as the hangar. The ship does not fire.</summary>
public sealed class ShipPreviewer : Previewer<ShipPreviewer>
{
    public required SceneObject ship;

    public static ShipPreviewer? Instance => GetOrCreate("Ship/Ship Preview");

    protected override Vector2 ParkingPosition => new(8000f, 8000f);

    private ListAttribute Stats => ship.Require<ObjectAttribute>().ListAttribute;

    /// <summary>Creates the previewer ahead of its first use, so that no screen has to wait for it.</summary>
    public static void PreLoad() => _ = Instance;

    public void SwitchShip(string shipId)
    {
        ship.Require<ShipManager>().SwitchToShip(shipId, startCombat: false);
        SetEvolutionLevel(ShipDI.GetEvolutionLevel(shipId));
    }

    public void SetEvolutionLevel(int evolutionLevel) => Stats.SetBaseValueRootForce(AttributeId.EvolutionLevel, evolutionLevel);

    public void SwitchSkin(string shipId, string skinId) => ship.Require<ShipManager>().GetShip(shipId)?.Get<SkinManager>()?.InstallSkin(skinId);

    /// <summary>Shows the ship at its first evolution level, and a second later at its current one.</summary>
    public Routine TimerIncreaseEvolution(string shipId, SceneObject shipChild) => StartRoutine(Evolve(shipId, shipChild));

    protected override void OnSingletonWake()
    {
        base.OnSingletonWake();
        ship.Require<PlayerShipInput>().Enabled = false;
        ship.Require<ShipManager>().StopAllCombat();
    }

    private IEnumerator Evolve(string shipId, SceneObject shipChild)
    {
        SetEvolutionLevel(1);
        shipChild.Get<ShipAnimation>()?.ResetShipAnimationInstant();
        yield return new WaitSeconds(1f);
        SetEvolutionLevel(ShipDI.GetEvolutionLevel(shipId));
    }
}
