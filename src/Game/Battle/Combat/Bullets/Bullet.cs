namespace Vantoria.Battle;

public readonly record struct OnTakeDamageToOtherData(Collider other, Damageable damageable);

/// <summary>
/// What a shooter sends off: it moves by itself, hurts what it touches, and ends on a hit, at the border of the screen, or when its time is over.
/// The shooter places it, refills its message, sets its speed and, where the kind needs one, its target, and then fires it.
/// </summary>
public abstract class Bullet : Component
{
    private bool hasEnded;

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

    public abstract void Fire(Vector2 direction);

    /// <summary>Ends the bullet with its effect.</summary>
    public abstract void DestroyBullet();

    public abstract void DestroyBulletSilent();

    protected virtual void OnTakeDamageToOther(Collider other, Damageable damageable) { }

    public void NotifyOnTakeDamageToOther(Collider other, Damageable damageable)
    {
        OnTakeDamageToOther(other, damageable);
        onTakeDamageToOther?.Invoke(new OnTakeDamageToOtherData(other, damageable));
    }

    protected override void OnEnabled() => hasEnded = false;

    protected override void OnDisabled()
    {
        // Hidden together with what carries it, it is still in use.
        if (Object.Active || onBackInPoolOnce is not { } told) return;
        onBackInPoolOnce = null;
        told(this);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        // What it touches in the same step after its end is no longer its business.
        if (!hasEnded) Touch(other);
    }

    protected virtual void Touch(Collider other)
    {
        if (other.Object.Layer == LayerLibrary.ScreenBorderLayer)
        {
            if (!ignoreScreenBorder) DestroyBulletSilent();
            return;
        }
        if (other.Object.GetInParents<Damageable>() is { } damageable) Hurt(other, damageable);
        if (destroyOnDamage) DestroyBullet();
    }

    protected void Hurt(Collider other, Damageable damageable)
    {
        if (damageMessage is null)
        {
            Log.Error("Damage Message null!", Object);
            return;
        }
        damageable.TakeDamage(damageMessage);
        NotifyOnTakeDamageToOther(other, damageable);
    }

    /// <summary>Back to the pool, or out of the world.</summary>
    protected void GiveBack()
    {
        hasEnded = true;
        if (bulletPool is not null) bulletPool.PutIn(this);
        else Object.Destroy();
    }
}

/// <summary>A bullet with a body and an effect for its end; it flies straight.</summary>
public class BulletNormal : Bullet
{
    private Pool<ParticleEmitter>? destroyVfxPool;

    public required Body rigidbody2D;
    public Template<ParticleEmitter>? destroyVfxTemplate;

    public override void Fire(Vector2 direction)
    {
        Transform.Up = direction;
        rigidbody2D.Kind = BodyKind.Kinematic;
        rigidbody2D.Velocity = direction.Direction * (bulletSpeed * bulletSpeedModifier);
    }

    public override void DestroyBullet()
    {
        RunEffectDestroy();
        DestroyBulletSilent();
    }

    public override void DestroyBulletSilent() => GiveBack();

    protected void RunEffectDestroy()
    {
        if (destroyVfxTemplate is null) return;
        // Made on first need: a bullet may hit before its first frame.
        destroyVfxPool ??= PoolManager.Instance.GetOrCreatePool(destroyVfxTemplate);
        var effect = destroyVfxPool.GetOut(Transform.Position);
        effect.Play();
        destroyVfxPool.PutIn(effect, 1f, timeScale: true);
    }
}

/// <summary>May start outside the play area: the border ends it only after it was inside, and it flies on through what it cannot hurt.</summary>
public class BulletNormalWantInScreen : BulletNormal
{
    private bool isInScreenAtLeastOne;

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        rigidbody2D.Velocity = direction.Direction * bulletSpeed;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        isInScreenAtLeastOne = false;
    }

    protected override void OnUpdate() => isInScreenAtLeastOne |= ScreenInWorld.Instance.IsInScreen(Transform.Position);

    protected override void Touch(Collider other)
    {
        if (other.Object.Layer == LayerLibrary.ScreenBorderLayer)
        {
            if (!ignoreScreenBorder && isInScreenAtLeastOne) DestroyBulletSilent();
            return;
        }
        if (other.Object.GetInParents<Damageable>() is not { } damageable) return;
        Hurt(other, damageable);
        if (destroyOnDamage) DestroyBullet();
    }
}
