namespace Vantoria.Gallery;

/// <summary>Estimates the damage of ships, so that simulated players can compare them.</summary>
public static class Firepower
{
    /// <summary>Measured damage per second of each ship without upgrades, in the order of the ship table.</summary>
    private static readonly float[] Ships = [265f, 305f, 350f, 400f, 460f, 530f, 625f, 745f, 900f, 1100f];

    /// <summary>Average factor by which the evolutions up to each level multiply the damage.</summary>
    private static readonly float[] Evolutions = [1f, 1.1f, 1.3f, 1.5f, 1.8f];

    /// <summary>Fraction of the damage without upgrades that each gun level adds.</summary>
    private const float GainPerGunLevel = 0.11f;

    public static float OfShip(string shipId, int gunLevel, int powerLevel, int evolutionLevel) =>
        Ships[ShipTable.GetIndex(shipId)] * (1f + GainPerGunLevel * (gunLevel - ShipDI.defaultMaxBulletLevel)) * Evolutions[evolutionLevel - 1]
        * DamageMessageCreator.PowerFactor(powerLevel);

    /// <summary>Returns the ship's damage with the player's upgrades, or without any if the ship is locked.</summary>
    public static float OfOwnedShip(string shipId) => ShipDI.GetShipDataUnlocked(shipId) is { } ship
        ? OfShip(shipId, ship.maxBulletLevel, ship.powerLevel, ship.evolutionLevel)
        : new OwnedShip(shipId).Damage;
}
