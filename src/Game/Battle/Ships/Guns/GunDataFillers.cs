namespace Vantoria.Battle;

/// <summary>Loads a gun's bullet data from the ship bullet table whenever the owner's bullet level changes.</summary>
public abstract class ShipGunDataFiller : Component
{
    /// <summary>Stats with the ship's bullet level, which selects the gun's data. Defaults to those of this object or its nearest ancestor.</summary>
    public ObjectAttribute? objectAttribute;

    public required string shipId;
    public required string combatId;
    public GunType gunType;
    public required GunUseBulletData gun;

    public void FillData(int gunLevel) => Fill(ShipBulletTable.GetListBulletData(shipId, combatId, gunLevel));

    /// <summary>Passes the bullet data to the gun.</summary>
    /// <param name="rows">Copy of the table's data. The method may modify it.</param>
    protected abstract void Fill(List<BulletData> rows);

    protected override void OnWake()
    {
        objectAttribute ??= Object.GetInParents<ObjectAttribute>()
            ?? throw new InvalidOperationException($"\"{Name}\" needs an ObjectAttribute on itself or a parent, to read the bullet level from.");
        objectAttribute.ListAttribute.BindFillValue(AttributeId.BulletLevel, OnBulletLevelChanged);
    }

    protected override void OnDestroyed() => objectAttribute?.ListAttribute.UnbindFillValue(AttributeId.BulletLevel, OnBulletLevelChanged);

    private void OnBulletLevelChanged(float level) => FillData((int)MathF.Min(level, ShipBulletTable.maxBulletLevel));
}

public sealed class AutoFillShipGunData : ShipGunDataFiller
{
    public bool fillFireRate = true;

    protected override void Fill(List<BulletData> rows) => gun.SetBulletData(rows, fillFireRate);
}

/// <summary>Gives a gun a heavier shot sound at higher bullet levels of its owner.</summary>
public sealed class ShotSoundByLevel : Component
{
    /// <summary>Number of bullet levels that share a sound.</summary>
    private const int LevelsPerSound = 5;

    /// <summary>Stats that contain the bullet level.</summary>
    public required ObjectAttribute objectAttribute;

    public required GunBulletNormal gun;

    /// <summary>The shot sounds, from thin to heavy.</summary>
    public required IReadOnlyList<SoundData> sounds;

    protected override void OnWake() => objectAttribute.ListAttribute.BindFillValue(AttributeId.BulletLevel, ChooseSound);

    protected override void OnDestroyed() => objectAttribute.ListAttribute.UnbindFillValue(AttributeId.BulletLevel, ChooseSound);

    private void ChooseSound(float level) => gun.shotSFX = sounds[Math.Clamp((int)level / LevelsPerSound, 0, sounds.Count - 1)];
}

/// <summary>Loads a drone gun's bullet data from the drone bullet table whenever the owner's bullet level changes.</summary>
public sealed class AutoFillDroneGunData : Component
{
    /// <summary>Stats that contain the bullet level.</summary>
    public required ObjectAttribute objectAttribute;

    public string droneId = "drone_";
    public string gunId = "normal";
    public required GunUseBulletData gun;
    public bool fillFireRate = true;

    protected override void OnWake() => objectAttribute.ListAttribute.BindFillValue(AttributeId.BulletLevel, UpdateGunData);

    protected override void OnDestroyed() => objectAttribute.ListAttribute.UnbindFillValue(AttributeId.BulletLevel, UpdateGunData);

    private void UpdateGunData(float level) => gun.SetBulletData(DroneBulletTable.GetListBulletData(droneId, gunId, (int)level), fillFireRate);
}
