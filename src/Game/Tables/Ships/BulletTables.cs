using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row that describes one bullet of a gun at one gun level.</summary>
public abstract class BulletRow
{
    public int GunLevel { get; init; }
    public int BulletIndex { get; init; }
    public float FireRate { get; init; }
    public float PosX { get; init; }
    public float PosY { get; init; }
    public float PosZ { get; init; }
    public float AngleZ { get; init; }
    public float PhysicDamage { get; init; }
    public float Speed { get; init; }
    internal float Size { get; init; } = 1f;
    internal float FireDuration { get; init; }

    /// <summary>Creates new bullet data on every call, so that the gun may keep and change it.</summary>
    public virtual BulletData CreateBulletData() => CreateWithDamage(PhysicDamage);

    private protected BulletData CreateWithDamage(float physicDamage) => new()
    {
        fireRate = FireRate,
        posX = PosX,
        posY = PosY,
        posZ = PosZ,
        angleZ = AngleZ,
        physicDamage = physicDamage,
        speed = Speed,
        size = Size,
        fireDuration = FireDuration,
    };
}

public sealed class ShipBulletRow : BulletRow
{
    public string ShipId { get; init; } = "";
    public string CombatId { get; init; } = "";

    public override BulletData CreateBulletData() => CreateWithDamage(PhysicDamage + PhysicDamage * (ShipBulletTable.AttackPercent() / 100f));
}

public sealed class ShipBulletTable : SoTableFourId<ShipBulletTable, ShipBulletRow, string, string, int, int>
{
    public static int maxBulletLevel = 15;

    /// <summary>Returns the attack bonus of the player's ships in percent. The game replaces this default with the VIP level's bonus.</summary>
    public static Func<float> AttackPercent { get; set; } = () => 0f;

    protected internal override string InstancePath => "Database/Ship Bullet Table";

    /// <summary>Returns new bullet data on every call, because the damage depends on the current VIP level.</summary>
    public static List<BulletData> GetListBulletData(string shipId, string combatId, int gunLevel) =>
        GetListRowById(shipId, combatId, gunLevel).ConvertAll(row => row.CreateBulletData());

    protected override void GetRowId(ShipBulletRow row, out string id1, out string id2, out int id3, out int id4) =>
        (id1, id2, id3, id4) = (row.ShipId, row.CombatId, row.GunLevel, row.BulletIndex);
}

public sealed class DroneBulletRow : BulletRow
{
    public string DroneId { get; init; } = "";
    public string GunId { get; init; } = "";
}

public sealed class DroneBulletTable : SoTableFourId<DroneBulletTable, DroneBulletRow, string, string, int, int>
{
    protected internal override string InstancePath => "Database/Drone Bullet Table";

    public static List<BulletData> GetListBulletData(string shipId, string gunId, int gunLevel) =>
        GetListRowById(shipId, gunId, gunLevel).ConvertAll(row => row.CreateBulletData());

    public static List<DroneBulletRow> GetListBulletRowByShipIdAndGunId(string shipId, string gunId) => GetListRowById(shipId, gunId);

    protected override void GetRowId(DroneBulletRow row, out string id1, out string id2, out int id3, out int id4) =>
        (id1, id2, id3, id4) = (row.DroneId, row.GunId, row.GunLevel, row.BulletIndex);
}
