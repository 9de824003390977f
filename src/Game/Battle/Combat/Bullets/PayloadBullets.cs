namespace Vantoria.Battle;

/// <summary>Explodes after a while, unless something ends it before.</summary>
public class BulletExplosion : SteeredBullet
{
    private readonly List<Collider> near = [];

    public float explosionDelay = 2f;
    public float explosionRadius = 2f;

    /// <summary>A mask of the layers that it hurts.</summary>
    public int targetLayer;

    public SoundData? explosionSfx;

    /// <summary>Until it explodes.</summary>
    public float SecondsLeft => explosionDelay - FlightTime;

    protected override void Steer(float step)
    {
        if (FlightTime > explosionDelay) Explode();
    }

    private void Explode()
    {
        DestroyBullet();
        explosionSfx?.PlayIfNotInFrame(Transform.Position);
        Contacts.FindInCircle(Transform.Position, explosionRadius, targetLayer, near);
        // An explosion counts only for the part that it reaches: parents are not asked.
        foreach (var collider in near)
            if (collider.Object.Get<Damageable>() is { } damageable) Send(damageMessage, damageable);
    }
}

/// <summary>Slows down and lies in wait before it explodes.</summary>
public class BulletMine : BulletExplosion
{
    public float decreaseBulletSpeedToMinInSeconds = 1f;
    public float minBulletSpeed;

    protected override void Steer(float step)
    {
        var speed = float.Lerp(bulletSpeed, minBulletSpeed, PartOf(FlightTime, 0f, decreaseBulletSpeedToMinInSeconds));
        FlyAhead(speed * bulletSpeedModifier);
        base.Steer(step);
    }
}

/// <summary>Stops and rains bullets down the screen.</summary>
public class BulletRainy : SteeredBullet
{
    private Pool<Bullet>? pool;
    private int fired;

    public float delaySpawnSubBullet = 1f;
    public required Template<Bullet> subBulletTemplate;
    public float subBulletTimeOut = 15f;
    public float physicDamageMultiplier = 1f;
    public int numberSubBullet = 10;
    public float restTimeBetweenSubBullet = 0.1f;

    /// <summary>Otherwise the small bullets keep the speed of their template.</summary>
    public bool subBulletInheritSpeed;

    public float subBulletInheritSpeedMultiplier = 1f;

    private Pool<Bullet> subBulletPool => pool ??= PoolManager.Instance.GetOrCreatePool(subBulletTemplate);

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        fired = 0;
    }

    protected override void Steer(float step)
    {
        if (FlightTime <= delaySpawnSubBullet) return;
        rigidbody2D.Velocity = Vector2.Zero;
        if (FlightTime <= delaySpawnSubBullet + restTimeBetweenSubBullet * fired) return;
        if (fired++ < numberSubBullet) FireSubBullet();
        else DestroyBullet();
    }

    private void FireSubBullet()
    {
        float? speed = subBulletInheritSpeed ? bulletSpeed * subBulletInheritSpeedMultiplier : null;
        var bullet = subBulletPool.LoadPartOf(this, Transform.Position, physicDamageMultiplier, speed);
        bullet.Transform.LocalScale = Transform.WorldScale;
        subBulletPool.SendOff(bullet, -Vector2.UnitY, subBulletTimeOut);
    }
}

/// <summary>Fires a gun of its own where it hits.</summary>
public class NestedBullet : BulletNormal
{
    public required Gun gun;

    public override void DestroyBullet()
    {
        gun.FireForce();
        gun.EndFire();
        base.DestroyBullet();
    }
}
