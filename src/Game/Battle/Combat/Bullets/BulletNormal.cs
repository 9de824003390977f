namespace Vantoria.Battle;

/// <summary>Bullet that flies straight and shows an effect when it hits something.</summary>
public class BulletNormal : Bullet
{
    /// <summary>Number of equal hit effects that can play at full size at the same time.</summary>
    private const float LargeHitEffects = 12f;

    public required Body rigidbody2D;

    /// <summary>Effect shown where the bullet is destroyed, and at every target that it passes through.</summary>
    public Template<ParticleEmitter>? destroyVfxTemplate;

    public override void Fire(Vector2 direction) => Launch(direction, bulletSpeed * bulletSpeedModifier);

    public override void DestroyBullet()
    {
        ShowHitEffect();
        DestroyBulletSilent();
    }

    public override void DestroyBulletSilent() => ReturnToPool();

    protected override void OnTakeDamageToOther(Collider other, Damageable damageable)
    {
        if (!destroyOnDamage) ShowHitEffect();
    }

    protected void Launch(Vector2 direction, float speed)
    {
        Transform.Up = direction;
        rigidbody2D.Kind = BodyKind.Kinematic;
        rigidbody2D.Velocity = direction.Normalized * speed;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Stop the bullet, so that it does not drift when it is reused.
        if (!Object.Active) (rigidbody2D.Velocity, rigidbody2D.AngularVelocity) = (Vector2.Zero, 0f);
    }

    /// <summary>Shows the hit effect. The more of them are playing, the smaller it is, so that they do not hide the enemies.</summary>
    private void ShowHitEffect()
    {
        if (destroyVfxTemplate is null) return;
        var playing = PoolManager.Instance.GetOrCreatePool(destroyVfxTemplate).CountUsing;
        var size = MathF.Pow(LargeHitEffects / MathF.Max(LargeHitEffects, playing), 0.25f);
        destroyVfxTemplate.PlayAt(Transform.Position, Transform.WorldScale.X * size);
    }
}

/// <summary>Bullet that can be fired from off screen. The screen's border removes the bullet only after it has entered the screen.</summary>
public class BulletNormalWantInScreen : BulletNormal
{
    private bool isInScreenAtLeastOne;

    public override void Fire(Vector2 direction) => Launch(direction, bulletSpeed);

    protected override void OnEnabled() => isInScreenAtLeastOne = false;

    protected override void OnUpdate() => isInScreenAtLeastOne |= ScreenInWorld.Instance.IsInScreen(Transform.Position);

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Layer == LayerLibrary.ScreenBorderLayer)
        {
            if (!ignoreScreenBorder && isInScreenAtLeastOne) DestroyBulletSilent();
            return;
        }
        if (FindDamageable(other) is { } damageable) Hurt(other, damageable);
        else if (other.Object.Layer != LayerLibrary.Shield) return;
        if (destroyOnDamage) DestroyBullet();
    }
}
