namespace Vantoria.Battle;

/// <summary>Bullet that explodes after a delay. If it hits something before that, it deals only its normal damage.</summary>
public class BulletExplosion : SteeredBullet
{
    private readonly List<Collider> nearby = [];

    public float explosionDelay = 2f;
    public float explosionRadius = 2f;

    /// <summary>Layer mask of the objects that the explosion damages.</summary>
    public int targetLayer;

    public SoundData? explosionSfx;

    /// <summary>Seconds until the bullet explodes.</summary>
    public float SecondsLeft => explosionDelay - FlightTime;

    protected override void Steer(float step)
    {
        if (FlightTime > explosionDelay) Explode();
    }

    private void Explode()
    {
        DestroyBullet();
        explosionSfx?.PlayIfNotInFrame(Transform.Position);
        Contacts.FindInCircle(Transform.Position, explosionRadius, targetLayer, nearby);
        // An object only takes damage if its own collider is hit, not a child's.
        foreach (var collider in nearby)
            if (collider.Object.Get<Damageable>() is { } damageable) Send(damageMessage, damageable);
    }
}

/// <summary>Mine that slows down to its minimum speed and explodes after a delay.</summary>
public class BulletMine : BulletExplosion
{
    public float decreaseBulletSpeedToMinInSeconds = 1f;
    public float minBulletSpeed;

    protected override void Steer(float step)
    {
        var speed = float.Lerp(bulletSpeed, minBulletSpeed, ProgressOf(FlightTime, 0f, decreaseBulletSpeedToMinInSeconds));
        FlyAhead(speed * bulletSpeedModifier);
        base.Steer(step);
    }
}

/// <summary>Bullet that stops in mid-flight and drops sub-bullets straight down, one after another.</summary>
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

    /// <summary>True if the sub-bullets inherit this bullet's speed instead of using their template's.</summary>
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
        var bullet = subBulletPool.LoadSubBullet(this, Transform.Position, physicDamageMultiplier, speed);
        bullet.Transform.LocalScale = Transform.WorldScale;
        subBulletPool.Launch(bullet, -Vector2.UnitY, subBulletTimeOut);
    }
}

/// <summary>Bullet with its own gun. The gun fires where the bullet hits something.</summary>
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
