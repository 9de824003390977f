namespace Vantoria.Battle;

/// <summary>Takes a boss's own bullets out of the air when he dies.</summary>
public sealed class DestroyAllBulletOnDead : Component
{
    /// <summary>A mask.</summary>
    public int bulletLayer = LayerLibrary.EnemyBulletMask;

    public void OnTakeDamage(DamageResult result)
    {
        if (result.resultType == DamageResultType.Dead) Bullet.DestroyAll(bulletLayer, Object);
    }

    protected override void OnWake() => Object.Require<ObjectDamageable>().Events.OnTakeDamage.Add(OnTakeDamage);
}
