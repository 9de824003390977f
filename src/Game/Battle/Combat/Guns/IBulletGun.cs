namespace Vantoria.Battle;

/// <summary>Gun that fires pooled bullets of one template.</summary>
public interface IBulletGun
{
    Template<Bullet> bulletTemplate { get; set; }

    /// <summary>Maximum flight time of a bullet, in seconds of game time.</summary>
    float bulletTimeOut { get; set; }
}

public static class BulletGuns
{
    /// <summary>Seconds after which a bullet disappears, unless its gun sets another time.</summary>
    public const float DefaultTimeOut = 30f;

    extension(IBulletGun gun)
    {
        /// <summary>Pool shared by all guns with the same bullet.</summary>
        public Pool<Bullet> BulletPool => PoolManager.Instance.GetOrCreatePool(gun.bulletTemplate);

        public void Launch(Bullet bullet, Vector2 direction) => gun.BulletPool.Launch(bullet, direction, gun.bulletTimeOut);
    }
}
