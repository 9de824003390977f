using System.Collections;

namespace Vantoria.Battle;

/// <summary>Spawns the player's ship in a battle, with all upgrades that the player has bought for it.</summary>
public sealed class ShipSpawner : Component
{
    private const float EnteringScale = 1.5f;

    public required Template shipTemplate;

    /// <summary>The player's ship. Inactive until <see cref="SpawnShip"/> is called.</summary>
    public SceneObject ship { get; private set; } = null!;

    /// <summary>Starts the ship's entry. The token completes when the ship has arrived and can be controlled.</summary>
    public WaitToken<SceneObject> SpawnShip(string shipId)
    {
        var token = new WaitToken<SceneObject>();
        StartRoutine(Spawn(shipId, token));
        return token;
    }

    protected override void OnWake()
    {
        ship = shipTemplate.CreateObject();
        ship.Active = false;
        // Each ship has its own upgrade levels.
        ship.Require<ShipManager>().onSwitchShip += _ => ApplyLevels();
    }

    private IEnumerator Spawn(string shipId, WaitToken<SceneObject> token)
    {
        ship.Active = true;
        var (manager, input) = (ship.Require<ShipManager>(), ship.Require<PlayerShipInput>());
        input.Enabled = false;
        manager.StopAllCombat();
        StartRoutine(RaiseEvolution(shipId));
        var stats = ship.Require<ObjectAttribute>().ListAttribute;
        stats.SetBaseValueRootForce(AttributeId.Life, GlobalVariable.Battle.IsEquipLife ? 2f : 1f);
        ApplyLevels();
        stats.ResetFillValue(AttributeId.Hp);
        stats.SetFillValue(AttributeId.BulletLevel, 1f);
        manager.SwitchToShip(shipId, startCombat: false);
        yield return ShipTweenCommon.DoShipInScreenFromBottom(this, ship);
        manager.StartCombatCurrentShip();
        input.Enabled = true;
        token.SetResult(ship);
    }

    private IEnumerator RaiseEvolution(string shipId)
    {
        ship.Transform.LocalScale = new Vector2(EnteringScale);
        yield return new WaitSeconds(0.35f);
        var level = ShipDI.GetEvolutionLevel(shipId);
        for (var i = 1; i <= level; i++)
        {
            ship.Require<ObjectAttribute>().ListAttribute.SetBaseValueRootForce(AttributeId.EvolutionLevel, i);
            yield return new WaitSeconds(0.45f);
        }
        ship.Transform.DoScale(1f, 0.5f);
    }

    private void ApplyLevels()
    {
        var stats = ship.Require<ObjectAttribute>().ListAttribute;
        var owned = ship.Require<ShipManager>().GetCurrentShipIdActive() is { } id ? ShipDI.GetShipDataUnlocked(id) : null;
        stats.SetBaseValueRootForce(AttributeId.PowerLevel, owned?.powerLevel ?? 1f);
        stats.SetBaseValueRootForce(AttributeId.BulletLevel, owned?.maxBulletLevel ?? 10f);
        stats.SetBaseValueRootForce(AttributeId.EvolutionLevel, owned?.evolutionLevel ?? 1f);
        // The new ship's maximum may be lower than the current bullet level.
        if (stats.GetAttribute(AttributeId.BulletLevel) is { } bullets && bullets.RawFillValue > bullets.Value) bullets.RawFillValue = bullets.Value;
    }
}
