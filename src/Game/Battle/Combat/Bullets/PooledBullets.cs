namespace Vantoria.Battle;

/// <summary>What every shooter does with the bullets of a pool.</summary>
public static class PooledBullets
{
    extension(Pool<Bullet> pool)
    {
        /// <summary>A bullet with the shooter's strength that waits at its place to be sent off.</summary>
        public Bullet Load(Vector2 position, ObjectAttribute shooter, float damage, float speed, SceneObject? target = null)
        {
            var bullet = pool.GetOut(position);
            bullet.TakeSettingsOf(pool.model.Prototype);
            DamageMessageCreator.FillWithPowerLevel(bullet.damageMessage ??= new DamageMessage(), shooter, damage);
            bullet.bulletSpeed = speed;
            bullet.bulletPool = pool;
            bullet.target = target;
            return bullet;
        }

        /// <param name="timeOut">When nothing ended the bullet, it comes back after so many game seconds.</param>
        public void SendOff(Bullet bullet, Vector2 direction, float timeOut)
        {
            bullet.Fire(direction);
            pool.PutIn(bullet, timeOut, timeScale: true);
        }
    }
}
