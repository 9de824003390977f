namespace Vantoria.Battle;

/// <summary>Spawns a ring of smaller bullets when the bullet hits something.</summary>
public sealed class ExplosionSubBulletWhenTakeDamageToOther : SubBulletBurst
{
    protected override void Burst(Collider hit)
    {
        for (var i = 0; i < numberSubBullet; i++) Spawn(Transform.Position, Vector2.UnitX.Rotated(360f / numberSubBullet * i));
    }
}

/// <summary>Deals heavy damage to everything that it touches.</summary>
public sealed class ThunderBullet : Component
{
    private const float Damage = 1000f;

    /// <summary>Attributes of the shooter.</summary>
    public required ObjectAttribute objAttribute;

    protected override void OnTriggerEnter(Collider other) =>
        other.Object.Get<Damageable>()?.TakeDamage(DamageMessageCreator.CreateFixed(objAttribute, Damage));
}

/// <summary>Destroys a rising bullet at a random height in the top quarter of the screen.</summary>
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
