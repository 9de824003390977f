using System.Diagnostics.CodeAnalysis;

namespace Vantoria.Battle;

public readonly record struct OnTakeDamageToOtherData(Collider other, Damageable damageable);

/// <summary>Base class for bullets. Set the position, speed and <see cref="damageMessage"/> before calling <see cref="Fire"/>.</summary>
public abstract class Bullet : Component
{
    private const float WholeWorldRadius = 100f;

    public float bulletSpeed;

    /// <summary>Speed multiplier, set in the template. Only some bullet types use it.</summary>
    public float bulletSpeedModifier = 1f;

    /// <summary>Target, if the bullet is aimed or homing.</summary>
    public SceneObject? target;

    public DamageMessage? damageMessage = new();

    /// <summary>True if the bullet despawns when it hits something other than the screen border.</summary>
    public bool destroyOnDamage = true;

    public bool ignoreScreenBorder;

    /// <summary>Pool that the bullet returns to. If null, its object is destroyed instead.</summary>
    public Pool<Bullet>? bulletPool;

    /// <summary>Called after every hit on something that can take damage.</summary>
    public Action<OnTakeDamageToOtherData>? onTakeDamageToOther;

    /// <summary>Called the next time the bullet returns to its pool, then cleared.</summary>
    public Action<Bullet>? onBackInPoolOnce;

    /// <summary>Destroys all bullets on the given layers. If a shooter is given, destroys only its bullets.</summary>
    public static void DestroyAll(int layerMask, SceneObject? shooter = null)
    {
        var colliders = new List<Collider>();
        Contacts.FindInCircle(Vector2.Zero, WholeWorldRadius, layerMask, colliders);
        foreach (var collider in colliders)
            if (collider.Object.GetInParents<Bullet>() is { } bullet && (shooter is null || bullet.damageMessage?.owner == shooter))
                bullet.DestroyBullet();
    }

    public abstract void Fire(Vector2 direction);

    /// <summary>Despawns the bullet and shows its hit effect.</summary>
    public abstract void DestroyBullet();

    public abstract void DestroyBulletSilent();

    /// <summary>Called when a pooled bullet is reused. Restores the flight settings that the previous gun may have changed.</summary>
    protected internal virtual void RestoreSettings(Bullet prototype) { }

    protected virtual void OnTakeDamageToOther(Collider other, Damageable damageable) { }

    public void NotifyOnTakeDamageToOther(Collider other, Damageable damageable)
    {
        OnTakeDamageToOther(other, damageable);
        onTakeDamageToOther?.Invoke(new OnTakeDamageToOtherData(other, damageable));
    }

    protected override void OnDisabled()
    {
        // Deactivating only a parent does not return the bullet to its pool.
        if (Object.Active || onBackInPoolOnce is not { } callback) return;
        onBackInPoolOnce = null;
        callback(this);
    }

    // Without this call, the pool would count a destroyed bullet as in use forever.
    protected override void OnDestroyed() => bulletPool?.PutIn(this);

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Layer == LayerLibrary.ScreenBorderLayer)
        {
            if (!ignoreScreenBorder) DestroyBulletSilent();
            return;
        }
        if (FindDamageable(other) is { } damageable) Hurt(other, damageable);
        if (destroyOnDamage) DestroyBullet();
    }

    /// <summary>Returns the object that a hit damages. A shield takes the damage itself, instead of the ship that it is attached to.</summary>
    protected static Damageable? FindDamageable(Collider hit) =>
        hit.Object.Layer == LayerLibrary.Shield ? hit.Object.Get<Damageable>() : hit.Object.GetInParents<Damageable>();

    protected void Hurt(Collider other, Damageable damageable)
    {
        if (Send(damageMessage, damageable)) NotifyOnTakeDamageToOther(other, damageable);
    }

    /// <summary>Deals the damage. Logs an error and returns false if the shooter has set no damage message.</summary>
    protected bool Send([NotNullWhen(true)] DamageMessage? message, Damageable damageable)
    {
        if (message is null)
        {
            Log.Error("Damage Message null!", Object);
            return false;
        }
        // A failing damage listener must not keep the bullet alive.
        SafeCall.Run(static (victim, hit) => victim.TakeDamage(hit), damageable, message, Object);
        return true;
    }

    /// <summary>Returns the bullet to its pool, or destroys its object if it has no pool.</summary>
    protected void ReturnToPool()
    {
        if (bulletPool is not null) bulletPool.PutIn(this);
        else Object.Destroy();
    }
}
