using System.Globalization;

namespace Vantoria.UI;

/// <summary>The damage of a ship or drone as a single number. Every upgrade raises it.</summary>
public static class Firepower
{
    /// <summary>Returns the damage per second of all the ship's weapons.</summary>
    public static float OfShip(string shipId, int gunLevel, int powerLevel, int evolutionLevel = ShipDI.defaultEvolutionLevel) =>
        GetMeasuredDamage(shipId, gunLevel) * ShipEvolutionLevelTable.GetFirepower(shipId, evolutionLevel)
        * DamageMessageCreator.PowerFactor(powerLevel) * (1f + ShipBulletTable.AttackPercent() / 100f);

    public static float OfShip(ShipSgData ship) => OfShip(ship.shipId, ship.maxBulletLevel, ship.powerLevel, ship.evolutionLevel);

    /// <summary>Returns the ship's firepower with the player's upgrades, or without any if the ship is locked.</summary>
    public static float OfOwnedShip(string shipId) => OfShip(GetOwnedOrNew(shipId));

    /// <summary>Returns the ship's firepower at the given gun level, with the player's other upgrades.</summary>
    public static float OfOwnedShip(string shipId, int gunLevel) => OfShip(GetOwnedOrNew(shipId) with { maxBulletLevel = gunLevel });

    public static float OfDrone(string droneId, int gunLevel) => GetMeasuredDamage(droneId, gunLevel);

    /// <summary>Returns the firepower as text, in the format that all screens use.</summary>
    public static string ToText(float firepower) => firepower.ToString("#,##0", CultureInfo.InvariantCulture);

    private static ShipSgData GetOwnedOrNew(string shipId) => ShipDI.GetShipDataUnlocked(shipId)
        ?? new(shipId, ShipDI.defaultPowerLevel, ShipDI.defaultMaxBulletLevel, ShipDI.defaultEvolutionLevel);

    private static float GetMeasuredDamage(string craftId, int gunLevel) => FirepowerTable.GetRowByIdWithLog(craftId, gunLevel)?.Damage ?? 0f;
}
