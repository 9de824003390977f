namespace Vantoria.UI;

/// <summary>What guns do to whom they hit, as one number that grows with every upgrade.</summary>
public static class Firepower
{
    /// <summary>Damage a second of all that fires without an evolution.</summary>
    public static float OfShip(string shipId, int gunLevel, int powerLevel) =>
        Measured(shipId, gunLevel) * DamageMessageCreator.PowerFactor(powerLevel) * (1f + ShipBulletTable.AttackPercent() / 100f);

    /// <summary>As the player has built it up; a ship that he does not own flies as it was made.</summary>
    public static float OfOwnedShip(string shipId)
    {
        var owned = ShipDI.GetShipDataUnlocked(shipId);
        return OfShip(shipId, owned?.maxBulletLevel ?? 10, owned?.powerLevel ?? 1);
    }

    public static float OfDrone(string droneId, int gunLevel) => Measured(droneId, gunLevel);

    private static float Measured(string craftId, int gunLevel) => FirepowerTable.GetRowByIdWithLog(craftId, gunLevel)?.Damage ?? 0f;
}
