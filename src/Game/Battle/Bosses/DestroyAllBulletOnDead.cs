namespace Vantoria.Battle;

/// <summary>When the boss dies, destroys all bullets that the boss itself has fired.</summary>
public sealed class DestroyAllBulletOnDead : Component
{
    /// <summary>Layer mask of the bullets to destroy.</summary>
    public int bulletLayer = LayerLibrary.EnemyBulletMask;

    public void OnTakeDamage(DamageResult result)
    {
        if (result.resultType == DamageResultType.Dead) Bullet.DestroyAll(bulletLayer, Object);
    }

    protected override void OnWake() => Object.Require<ObjectDamageable>().Events.OnTakeDamage.Add(OnTakeDamage);
}
