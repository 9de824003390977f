namespace Vantoria.Battle;

/// <summary>Bursts in a ring.</summary>
public sealed class ExplosionSubBulletWhenTakeDamageToOther : SubBulletBurst
{
    protected override void Burst(Collider hit)
    {
        for (var i = 0; i < numberSubBullet; i++) Spawn(Transform.Position, Vector2.UnitX.Rotated(360f / numberSubBullet * i));
    }
}

/// <summary>Strikes whatever it touches with one heavy hit.</summary>
public sealed class ThunderBullet : Component
{
    private const float Damage = 1000f;

    /// <summary>Of the shooter.</summary>
    public required ObjectAttribute objAttribute;

    protected override void OnTriggerEnter(Collider other) =>
        other.Object.Get<Damageable>()?.TakeDamage(DamageMessageCreator.CreateFixed(objAttribute, Damage));
}

/// <summary>Ends a bullet that flies up at some height in the uppermost quarter of the screen, so that not all burst in a line.</summary>
public sealed class AutoDestroyBulletInQuarterTopScreen : Component
{
    private const float Edge = 1f;
    private float? endHeight;

    public required Bullet bullet;

    protected override void OnUpdate()
    {
        var screen = ScreenInWorld.Instance;
        var top = screen.maxPosY - Edge;
        var bottom = top - screen.CameraSizeY * 0.5f;
        var height = bullet.Transform.Position.Y;
        if (height > bottom) endHeight ??= Rng.Range(bottom, top);
        if (height <= endHeight || endHeight is null) return;
        endHeight = float.PositiveInfinity;
        bullet.DestroyBullet();
    }

    protected override void OnDisabled() => endHeight = null;
}
