namespace GunSystem.NoUseBulletData;

/// <summary>Gun that is carried by a bullet and fires splinters.</summary>
public class GunSplinters : Gun, IBulletGun
{
    public required List<BarrelInfo> listBarrel;
    public required Template<Bullet> bulletTemplate { get; set; }
    public float bulletTimeOut { get; set; } = BulletGuns.DefaultTimeOut;
    public float bulletSpeed = 14f;

    /// <summary>Fraction of the splitting bullet's damage that each splinter deals.</summary>
    public float damageMultiplier = 0.5f;

    protected override void ExecuteFire()
    {
        var carrier = Object.GetInParents<Bullet>()
            ?? throw new InvalidOperationException($"The splinter gun \"{Name}\" must be on a bullet or a child of one.");
        foreach (var barrel in listBarrel)
        {
            var splinter = this.BulletPool.LoadSubBullet(carrier, barrel.GetWorldPosition(Transform), damageMultiplier, bulletSpeed);
            this.Launch(splinter, barrel.GetDirectionUp(Transform));
        }
        EndFire();
    }
}
