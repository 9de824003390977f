using Vantoria.Content.Effects;

namespace Vantoria.Content.Ships;

/// <summary>
/// The player's ship in a battle: stats, controls, lives and boosters on the root, and below it each ship that can be flown.
/// </summary>
public static class PlayerShip
{
    /// <summary>What of the ship can be hit: much less than what is seen.</summary>
    private const float HitRadius = 0.16f;

    private const float ShieldRadius = 0.8f;

    [Template("Ship/player ship")]
    public static readonly Template<ShipManager> Template = new(() =>
    {
        var stats = new ObjectAttribute
        {
            id = "player",
            listAttributeNormal = new(
                new Attribute(AttributeId.Hp, 1f),
                new Attribute(AttributeId.Life, 1f),
                new Attribute(AttributeId.PowerLevel, 1f),
                new Attribute(AttributeId.BulletLevel, 10f) { FillValue = 1f },
                new Attribute(AttributeId.EvolutionLevel, 1f),
                new Attribute(AttributeId.PhysicDamageMultiplier, 1f)),
        };
        var damageable = new ObjectDamageable { objectAttribute = stats };
        var collider = new CircleCollider { Radius = HitRadius };
        var boosters = new SceneObject("boosters");
        var invulnerable = new ShieldInvulnerable { shipDamageable = damageable, shieldCollider = Bubble(boosters) };
        boosters.Add(new SceneObject("invulnerable") { invulnerable });
        boosters.Add(new SceneObject("super power") { new SuperPower { objectAttribute = stats } });
        boosters.Add(new SceneObject("slow time") { new SlowTimeWhenTouchUp() });
        boosters.Add(ShieldWithHp(boosters, damageable));
        var ships = ShipTable.Rows.ConvertAll(row => new ShipInfo(row.Id, ShipVariant.Build(row.Id, stats, damageable)));
        var movement = new ShipMovement();
        var ship = new SceneObject("player ship", LayerLibrary.Player, TagLibrary.Player)
        {
            stats, damageable, collider,
            new ShipManager { listShip = ships },
            movement,
            new PlayerShipInput { shipMovement = movement, shipSize = new Vector2(1.2f, 1.4f) },
            new PlayerShipSingleton(),
            new ShipDeadHandle { shipAttribute = stats, shipDamageable = damageable, shipCollider = collider, shieldInvulnerable = invulnerable, explosion = Explosions.Medium },
            new ShipReviver { shipAttribute = stats, shipDamageable = damageable, shipCollider = collider, shieldInvulnerable = invulnerable },
            new ComponentManager { childComponentsManagedParent = boosters },
            boosters,
        };
        ship.Add(Collector(ship));
        foreach (var (_, variant) in ships) ship.Add(variant);
        return ship;
    });

    private static SceneObject Collector(SceneObject ship) =>
        new("collector", LayerLibrary.Collector) { new CircleCollider { Radius = 0.9f }, new ItemCollector { collectorTarget = ship } };

    /// <summary>A bubble around the ship; its booster switches it on.</summary>
    private static CircleCollider Bubble(SceneObject parent)
    {
        var collider = new CircleCollider { Radius = ShieldRadius, Enabled = false };
        parent.Add(new SceneObject("bubble", LayerLibrary.Shield) { collider });
        return collider;
    }

    private static SceneObject ShieldWithHp(SceneObject parent, ObjectDamageable ship)
    {
        var stats = new ObjectAttribute { id = "shield" };
        var damageable = new ObjectDamageable { objectAttribute = stats };
        var collider = new CircleCollider { Radius = ShieldRadius, Enabled = false };
        parent.Add(new SceneObject("shield", LayerLibrary.Shield) { stats, damageable, collider });
        return new SceneObject("shield with hp") { new ShieldWithHP { shipDamageable = ship, shieldDamageable = damageable, shieldCollider = collider } };
    }
}
