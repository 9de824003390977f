namespace Vantoria.UI;

/// <summary>What guns do to whom they hit, as one number that grows with every upgrade.</summary>
public static class Firepower
{
    /// <summary>Not always at work, or only for whoever comes near.</summary>
    private static readonly string[] Left = ["special", "shield"];

    /// <summary>Damage a second of the main guns at this gun level.</summary>
    public static float OfShip(string shipId, int gunLevel, int powerLevel) =>
        OfAll(ShipBulletTable.GetListRowById(shipId).Where(row => !Array.Exists(Left, row.CombatId.Contains)), gunLevel)
        * DamageMessageCreator.PowerFactor(powerLevel) * (1f + ShipBulletTable.AttackPercent() / 100f);

    /// <summary>As the player has built it up; a ship that he does not own flies as it was made.</summary>
    public static float OfOwnedShip(string shipId)
    {
        var owned = ShipDI.GetShipDataUnlocked(shipId);
        return OfShip(shipId, owned?.maxBulletLevel ?? 10, owned?.powerLevel ?? 1);
    }

    public static float OfDrone(string droneId, int gunLevel) => OfAll(DroneBulletTable.GetListRowById(droneId), gunLevel);

    private static float OfAll(IEnumerable<BulletRow> bullets, int gunLevel) =>
        bullets.Where(row => row.GunLevel == gunLevel && row.FireRate > 0f).Sum(row => row.PhysicDamage / row.FireRate);
}
