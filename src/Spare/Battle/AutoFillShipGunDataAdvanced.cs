namespace Vantoria.Battle;

/// <summary>Copies bullet data from the table to the gun and applies modifiers to some of the values.</summary>
public sealed class AutoFillShipGunDataAdvanced : ShipGunDataFiller
{
    public enum ModType
    {
        Multiplier = 0,
        Override = 1,
    }

    public bool fillFireRate = true;
    public bool onlyFillFirstBulletData;

    /// <summary>How fireRate_ModValue is used: as a factor for the shots per second, or as the new seconds between two shots.</summary>
    public ModType fireRate_ModType;
    public float fireRate_ModValue = 1f;
    public ModType physicDamage_ModType;
    public float physicDamage_ModValue = 1f;
    public ModType speed_ModType;
    public float speed_ModValue = 1f;
    public ModType posY_ModType;
    public float posY_ModValue = 1f;

    protected override void Fill(List<BulletData> rows)
    {
        if (onlyFillFirstBulletData && rows.Count > 1) rows.RemoveRange(1, rows.Count - 1);
        foreach (var row in rows)
        {
            // The row contains the seconds between two shots, so a multiplier for the rate divides them.
            var modValue = fireRate_ModType == ModType.Multiplier ? 1f / fireRate_ModValue : fireRate_ModValue;
            row.fireRate = ApplyMod(row.fireRate, fireRate_ModType, modValue);
            row.physicDamage = ApplyMod(row.physicDamage, physicDamage_ModType, physicDamage_ModValue);
            row.speed = ApplyMod(row.speed, speed_ModType, speed_ModValue);
            row.posY = ApplyMod(row.posY, posY_ModType, posY_ModValue);
        }
        gun.SetBulletData(rows, fillFireRate);
    }

    private float ApplyMod(float value, ModType type, float modValue)
    {
        switch (type)
        {
            case ModType.Multiplier:
                return value * modValue;
            case ModType.Override:
                return modValue;
            default:
                Log.Error($"Not code for mod type: {type}", this);
                return value;
        }
    }
}

/// <summary>Keeps the gun's own bullet data and only copies selected values from the table.</summary>
public sealed class AutoFillShipGunDataSelective : ShipGunDataFiller
{
    public readonly record struct FillConfig(bool enableFill, float fillValueMultiplier)
    {
        public void Fill(ref float value, float fromTable)
        {
            if (enableFill) value = fromTable * fillValueMultiplier;
        }
    }

    private static readonly FillConfig KeepOwnValue = new(false, 1f);

    /// <summary>Whether to take the fire rate from the table. A fillValueMultiplier of 2 doubles the shots per second.</summary>
    public FillConfig fireRate_FillConfig = KeepOwnValue;

    public FillConfig physicDamage_FillConfig = KeepOwnValue;
    public FillConfig speed_FillConfig = KeepOwnValue;
    public FillConfig posX_FillConfig = KeepOwnValue;
    public FillConfig posY_FillConfig = KeepOwnValue;
    public FillConfig posZ_FillConfig = KeepOwnValue;

    protected override void Fill(List<BulletData> rows)
    {
        var count = Math.Min(rows.Count, gun.listBulletData.Count);
        for (var i = 0; i < count; i++)
        {
            var (own, table) = (gun.listBulletData[i], rows[i]);
            if (fireRate_FillConfig.enableFill) own.fireRate = table.fireRate / fireRate_FillConfig.fillValueMultiplier;
            gun.SetFireRateFrom(own);
            physicDamage_FillConfig.Fill(ref own.physicDamage, table.physicDamage);
            speed_FillConfig.Fill(ref own.speed, table.speed);
            posX_FillConfig.Fill(ref own.posX, table.posX);
            posY_FillConfig.Fill(ref own.posY, table.posY);
            posZ_FillConfig.Fill(ref own.posZ, table.posZ);
        }
    }
}
