namespace GunSystem.NoUseBulletData;

/// <summary>Throws the splinters of the bullet that carries it; they hurt for whoever fired that bullet.</summary>
public class GunSplinters : Gun, IBulletGun
{
    public required List<BarrelInfo> listBarrel;
    public required Template<Bullet> bulletTemplate { get; set; }
    public float bulletTimeOut { get; set; } = BulletGuns.UsualTimeOut;
    public float bulletSpeed = 14f;

    /// <summary>The part of the carrying bullet's damage that each splinter deals.</summary>
    public float damageMultiplier = 0.5f;

    protected override void ExecuteFire()
    {
        var shell = Object.GetInParents<Bullet>() ?? throw new InvalidOperationException($"\"{Name}\" stands below no bullet that could break.");
        foreach (var barrel in listBarrel)
        {
            var splinter = this.BulletPool.LoadPartOf(shell, barrel.GetWorldPosition(Transform), damageMultiplier, bulletSpeed);
            this.SendOff(splinter, barrel.GetDirectionUp(Transform));
        }
        EndFire();
    }
}
