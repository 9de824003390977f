namespace Vantoria.Battle;

/// <summary>Extension methods to take bullets from a pool and fire them.</summary>
public static class PooledBullets
{
    extension(Pool<Bullet> pool)
    {
        /// <summary>Returns a bullet from the pool, ready to fire. The given damage is scaled by the shooter's stats.</summary>
        public Bullet Load(Vector2 position, ObjectAttribute shooter, float damage, float speed, SceneObject? target = null)
        {
            var bullet = pool.TakeWithDefaults(position, speed);
            DamageMessageCreator.FillWithPowerLevel(bullet.damageMessage!, shooter, damage);
            bullet.target = target;
            return bullet;
        }

        /// <summary>Returns a sub-bullet that deals a fraction of the source bullet's damage.</summary>
        /// <param name="speed">Null for the template's speed.</param>
        public Bullet LoadSubBullet(Bullet source, Vector2 position, float damageFraction, float? speed = null)
        {
            var bullet = pool.TakeWithDefaults(position, speed ?? pool.model.Prototype.bulletSpeed);
            if (source.damageMessage is { } hit) bullet.damageMessage!.CopyFraction(hit, damageFraction);
            bullet.target = null;
            return bullet;
        }

        /// <summary>Takes a bullet from the pool and resets its scale and flight settings.</summary>
        private Bullet TakeWithDefaults(Vector2 position, float speed)
        {
            var prototype = pool.model.Prototype;
            var bullet = pool.GetOut(position);
            bullet.Transform.LocalScale = prototype.Transform.LocalScale;
            bullet.RestoreSettings(prototype);
            bullet.damageMessage ??= new DamageMessage();
            bullet.bulletSpeed = speed;
            bullet.bulletPool = pool;
            return bullet;
        }

        /// <param name="timeOut">Seconds of game time after which the bullet returns to the pool.</param>
        public void Launch(Bullet bullet, Vector2 direction, float timeOut)
        {
            bullet.Fire(direction);
            pool.PutIn(bullet, timeOut, timeScale: true);
        }
    }
}
