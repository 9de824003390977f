namespace Vantoria.Battle;

/// <summary>A gun that sends off pooled bullets of one template.</summary>
public interface IBulletGun
{
    Template<Bullet> bulletTemplate { get; set; }

    /// <summary>A bullet that nothing ended goes back to its pool after so many game seconds.</summary>
    float bulletTimeOut { get; set; }
}

public static class BulletGuns
{
    /// <summary>For guns that are not told otherwise.</summary>
    public const float UsualTimeOut = 30f;

    extension(IBulletGun gun)
    {
        /// <summary>
        /// Shared by all guns that fire the same bullet, and made on first need: a gun may be forced to fire before its first frame.
        /// </summary>
        public Pool<Bullet> BulletPool => PoolManager.Instance.GetOrCreatePool(gun.bulletTemplate);

        public void SendOff(Bullet bullet, Vector2 direction) => gun.BulletPool.SendOff(bullet, direction, gun.bulletTimeOut);
    }
}
