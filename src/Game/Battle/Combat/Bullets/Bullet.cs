using System.Diagnostics.CodeAnalysis;

namespace Vantoria.Battle;

public readonly record struct OnTakeDamageToOtherData(Collider other, Damageable damageable);

/// <summary>
/// What a shooter sends off: it moves by itself, hurts what it touches, and ends on a hit, at the border of the screen, or when its time is over.
/// The shooter places it, refills its message, sets its speed and, where the kind needs one, its target, and then fires it.
/// </summary>
public abstract class Bullet : Component
{
    private const float Everywhere = 100f;

    public float bulletSpeed;

    /// <summary>A factor of the template, for the kinds that heed it.</summary>
    public float bulletSpeedModifier = 1f;

    /// <summary>What aiming and homing kinds steer to.</summary>
    public SceneObject? target;

    public DamageMessage? damageMessage = new();

    /// <summary>Ends on any contact but the border's.</summary>
    public bool destroyOnDamage = true;

    public bool ignoreScreenBorder;

    /// <summary>Where the bullet goes back to; without one its object is destroyed.</summary>
    public Pool<Bullet>? bulletPool;

    /// <summary>Told of every hit.</summary>
    public Action<OnTakeDamageToOtherData>? onTakeDamageToOther;

    /// <summary>Told once when the bullet is back in its pool: for a shooter that moves it or counts on it after the shot.</summary>
    public Action<Bullet>? onBackInPoolOnce;

    /// <summary>Ends all bullets in the air, or only those of one shooter.</summary>
    public static void DestroyAll(int layerMask, SceneObject? shooter = null)
    {
        var found = new List<Collider>();
        Contacts.FindInCircle(Vector2.Zero, Everywhere, layerMask, found);
        foreach (var collider in found)
            if (collider.Object.GetInParents<Bullet>() is { } bullet && (shooter is null || bullet.damageMessage?.owner == shooter)) bullet.DestroyBullet();
    }

    public abstract void Fire(Vector2 direction);

    /// <summary>Ends the bullet with its effect.</summary>
    public abstract void DestroyBullet();

    public abstract void DestroyBulletSilent();

    /// <summary>Takes back what the gun of an earlier shot changed about the way it flies.</summary>
    protected internal virtual void TakeSettingsOf(Bullet original) { }

    protected virtual void OnTakeDamageToOther(Collider other, Damageable damageable) { }

    public void NotifyOnTakeDamageToOther(Collider other, Damageable damageable)
    {
        OnTakeDamageToOther(other, damageable);
        onTakeDamageToOther?.Invoke(new OnTakeDamageToOtherData(other, damageable));
    }

    protected override void OnDisabled()
    {
        // Hidden together with what carries it, it is still in use.
        if (Object.Active || onBackInPoolOnce is not { } told) return;
        onBackInPoolOnce = null;
        told(this);
    }

    // The ball of a shield may end with the ship that carries it; its pool must not count it as lent for good.
    protected override void OnDestroyed() => bulletPool?.PutIn(this);

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Layer == LayerLibrary.ScreenBorderLayer)
        {
            if (!ignoreScreenBorder) DestroyBulletSilent();
            return;
        }
        if (VictimOf(other) is { } damageable) Hurt(other, damageable);
        if (destroyOnDamage) DestroyBullet();
    }

    /// <summary>A shield may have hit points of its own; the ship that carries it is hidden behind it.</summary>
    protected static Damageable? VictimOf(Collider hit) =>
        hit.Object.Layer == LayerLibrary.Shield ? hit.Object.Get<Damageable>() : hit.Object.GetInParents<Damageable>();

    protected void Hurt(Collider other, Damageable damageable)
    {
        if (Send(damageMessage, damageable)) NotifyOnTakeDamageToOther(other, damageable);
    }

    /// <summary>False when the shooter forgot to fill the bullet.</summary>
    protected bool Send([NotNullWhen(true)] DamageMessage? message, Damageable damageable)
    {
        if (message is null)
        {
            Log.Error("Damage Message null!", Object);
            return false;
        }
        // Whoever listens to the victim must not keep the bullet in the air.
        SafeCall.Run(static (victim, hit) => victim.TakeDamage(hit), damageable, message, Object);
        return true;
    }

    /// <summary>Back to the pool, or out of the world.</summary>
    protected void GiveBack()
    {
        if (bulletPool is not null) bulletPool.PutIn(this);
        else Object.Destroy();
    }
}
