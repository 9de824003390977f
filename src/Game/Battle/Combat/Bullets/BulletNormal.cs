namespace Vantoria.Battle;

/// <summary>A bullet with a body and an effect for its end; it flies straight.</summary>
public class BulletNormal : Bullet
{
    public required Body rigidbody2D;

    /// <summary>Shown where the bullet ends, and at everybody it goes through.</summary>
    public Template<ParticleEmitter>? destroyVfxTemplate;

    public override void Fire(Vector2 direction) => Launch(direction, bulletSpeed * bulletSpeedModifier);

    public override void DestroyBullet()
    {
        LeaveMark();
        DestroyBulletSilent();
    }

    public override void DestroyBulletSilent() => GiveBack();

    protected override void OnTakeDamageToOther(Collider other, Damageable damageable)
    {
        if (!destroyOnDamage) LeaveMark();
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
        // Whoever takes it next may carry it about before it is fired.
        if (!Object.Active) (rigidbody2D.Velocity, rigidbody2D.AngularVelocity) = (Vector2.Zero, 0f);
    }

    private void LeaveMark()
    {
        // A small bullet leaves a small mark.
        if (destroyVfxTemplate is { } mark && HitMarks.HasRoomAt(Transform.Position)) mark.PlayAt(Transform.Position, Transform.WorldScale.X);
    }
}

/// <summary>May start outside the play area: the border ends it only after it was inside, and it flies on through what it cannot hurt.</summary>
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
        if (VictimOf(other) is { } damageable) Hurt(other, damageable);
        else if (other.Object.Layer != LayerLibrary.Shield) return;
        if (destroyOnDamage) DestroyBullet();
    }
}
