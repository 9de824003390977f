namespace Vantoria.Battle;

/// <summary>What every shooter does with the bullets of a pool.</summary>
public static class PooledBullets
{
    extension(Pool<Bullet> pool)
    {
        /// <summary>A bullet with the shooter's strength that waits at its place to be sent off.</summary>
        public Bullet Load(Vector2 position, ObjectAttribute shooter, float damage, float speed, SceneObject? target = null)
        {
            var bullet = pool.TakeAsNew(position, speed);
            DamageMessageCreator.FillWithPowerLevel(bullet.damageMessage!, shooter, damage);
            bullet.target = target;
            return bullet;
        }

        /// <summary>A splinter or drop that carries on a part of another bullet's hit, for whoever fired that one.</summary>
        /// <param name="speed">None for the speed of its template.</param>
        public Bullet LoadPartOf(Bullet whole, Vector2 position, float part, float? speed = null)
        {
            var bullet = pool.TakeAsNew(position, speed ?? pool.model.Prototype.bulletSpeed);
            if (whole.damageMessage is { } hit) bullet.damageMessage!.TakePartOf(hit, part);
            bullet.target = null;
            return bullet;
        }

        /// <summary>Whoever had it before may have changed its size and the way it flies.</summary>
        private Bullet TakeAsNew(Vector2 position, float speed)
        {
            var original = pool.model.Prototype;
            var bullet = pool.GetOut(position);
            bullet.Transform.LocalScale = original.Transform.LocalScale;
            bullet.TakeSettingsOf(original);
            bullet.damageMessage ??= new DamageMessage();
            bullet.bulletSpeed = speed;
            bullet.bulletPool = pool;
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
