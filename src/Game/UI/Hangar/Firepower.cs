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

    public static float OfDrone(string droneId, int gunLevel) => OfAll(DroneBulletTable.GetListRowById(droneId), gunLevel);

    private static float OfAll(IEnumerable<BulletRow> bullets, int gunLevel) =>
        bullets.Where(row => row.GunLevel == gunLevel && row.FireRate > 0f).Sum(row => row.PhysicDamage / row.FireRate);
}
