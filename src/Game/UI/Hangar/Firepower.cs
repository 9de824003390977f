using System.Globalization;

namespace Vantoria.UI;

/// <summary>What guns do to whom they hit, as one number that grows with every upgrade.</summary>
public static class Firepower
{
    /// <summary>Damage a second of all that fires, the special of an evolved ship included.</summary>
    public static float OfShip(string shipId, int gunLevel, int powerLevel, int evolutionLevel = ShipDI.defaultEvolutionLevel) =>
        Measured(shipId, gunLevel) * ShipEvolutionLevelTable.GetFirepower(shipId, evolutionLevel)
        * DamageMessageCreator.PowerFactor(powerLevel) * (1f + ShipBulletTable.AttackPercent() / 100f);

    public static float OfShip(ShipSgData ship) => OfShip(ship.shipId, ship.maxBulletLevel, ship.powerLevel, ship.evolutionLevel);

    /// <summary>As the player has built it up; a ship that he does not own flies as it was made.</summary>
    public static float OfOwnedShip(string shipId) => OfShip(AsOwned(shipId));

    /// <summary>The same with guns of another level.</summary>
    public static float OfOwnedShip(string shipId, int gunLevel) => OfShip(AsOwned(shipId) with { maxBulletLevel = gunLevel });

    public static float OfDrone(string droneId, int gunLevel) => Measured(droneId, gunLevel);

    /// <summary>As every screen writes it.</summary>
    public static string InWords(float firepower) => firepower.ToString("#,##0", CultureInfo.InvariantCulture);

    private static ShipSgData AsOwned(string shipId) => ShipDI.GetShipDataUnlocked(shipId)
        ?? new(shipId, ShipDI.defaultPowerLevel, ShipDI.defaultMaxBulletLevel, ShipDI.defaultEvolutionLevel);

    private static float Measured(string craftId, int gunLevel) => FirepowerTable.GetRowByIdWithLog(craftId, gunLevel)?.Damage ?? 0f;
}
