namespace GunSystem.NoUseBulletData;

/// <summary>Base class for guns that have no <see cref="BulletData"/>. Each bullet deals the shooter's PhysicDamage.</summary>
public abstract class BarrelGun : Gun, IBulletGun
{
    private const int PrewarmedBullets = 15;

    public required ObjectAttribute objectAttribute;
    public required Template<Bullet> bulletTemplate { get; set; }
    public float bulletTimeOut { get; set; } = BulletGuns.DefaultTimeOut;
    public float bulletSpeed = 14f;
    public SoundData? shotSFX;

    protected abstract void FireBarrels();

    protected override void OnGunStart() => this.BulletPool.Prewarm(PrewarmedBullets);

    protected override void ExecuteFire()
    {
        FireBarrels();
        shotSFX?.PlayIfNotInFrame(Transform.Position);
        EndFire();
    }

    protected void FireBullet(Vector2 position, Vector2 direction)
    {
        var bullet = this.BulletPool.Load(position, objectAttribute, 0f, bulletSpeed);
        // Override the calculated damage, because power level and damage multiplier do not apply to this gun.
        bullet.damageMessage!.physicDamage = objectAttribute.ListAttribute.GetValue(AttributeId.PhysicDamage);
        this.Launch(bullet, direction);
    }
}

/// <summary>Gun whose barrels are scene objects.</summary>
public class GunBulletMultiBarrel : BarrelGun
{
    public required List<Transform> listBarrel;

    protected override void FireBarrels()
    {
        foreach (var barrel in listBarrel) FireBullet(barrel.Position, barrel.Up);
    }
}

/// <summary>Position and rotation of a barrel relative to its gun.</summary>
public readonly record struct BarrelInfo(Vector2 localPosition, float localAngleZ)
{
    public Vector2 GetWorldPosition(Transform parent) => parent.TransformPoint(localPosition);

    public Vector2 GetDirectionUp(Transform parent) => parent.Up.Rotated(localAngleZ);
}

/// <summary>Gun whose barrels are plain data, without a scene object for each.</summary>
public class GunBulletMultiBarrelInfo : BarrelGun
{
    public required List<BarrelInfo> listBarrel;

    protected override void FireBarrels()
    {
        foreach (var barrel in listBarrel) FireBullet(barrel.GetWorldPosition(Transform), barrel.GetDirectionUp(Transform));
    }
}
