namespace GunSystem.NoUseBulletData;

/// <summary>A gun without rows: each of its barrels fires the same bullet, as strong as the shooter's own damage is at that moment.</summary>
public abstract class BarrelGun : Gun, IBulletGun
{
    private const int ReadyBullets = 15;

    public required ObjectAttribute objectAttribute;
    public required Template<Bullet> bulletTemplate { get; set; }
    public float bulletTimeOut { get; set; } = BulletGuns.UsualTimeOut;
    public float bulletSpeed = 14f;
    public SoundData? shotSFX;

    protected abstract void FireBarrels();

    protected override void OnGunStart() => this.BulletPool.Prewarm(ReadyBullets);

    protected override void ExecuteFire()
    {
        FireBarrels();
        shotSFX?.PlayIfNotInFrame(Transform.Position);
        EndFire();
    }

    protected void FireBullet(Vector2 position, Vector2 direction)
    {
        var bullet = this.BulletPool.Load(position, objectAttribute, 0f, bulletSpeed);
        // The plain stat: neither power level nor multiplier count here.
        bullet.damageMessage!.physicDamage = objectAttribute.ListAttribute.GetValue(AttributeId.PhysicDamage);
        this.SendOff(bullet, direction);
    }
}

/// <summary>Its barrels are objects.</summary>
public class GunBulletMultiBarrel : BarrelGun
{
    public required List<Transform> listBarrel;

    protected override void FireBarrels()
    {
        foreach (var barrel in listBarrel) FireBullet(barrel.Position, barrel.Up);
    }
}

/// <summary>A barrel as a place and a turn on its gun.</summary>
public readonly record struct BarrelInfo(Vector2 localPosition, float localAngleZ)
{
    public Vector2 GetWorldPosition(Transform parent) => parent.TransformPoint(localPosition);

    public Vector2 GetDirectionUp(Transform parent) => parent.Up.Rotated(localAngleZ);
}

/// <summary>Its barrels are only described.</summary>
public class GunBulletMultiBarrelInfo : BarrelGun
{
    public required List<BarrelInfo> listBarrel;

    protected override void FireBarrels()
    {
        foreach (var barrel in listBarrel) FireBullet(barrel.GetWorldPosition(Transform), barrel.GetDirectionUp(Transform));
    }
}
