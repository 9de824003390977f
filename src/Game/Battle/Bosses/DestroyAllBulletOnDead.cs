namespace Vantoria.Battle;

/// <summary>Takes a boss's own bullets out of the air when he dies.</summary>
public sealed class DestroyAllBulletOnDead : Component
{
    private const float Everywhere = 100f;
    private readonly List<Collider> found = [];

    /// <summary>A mask.</summary>
    public int bulletLayer = LayerLibrary.EnemyBulletMask;

    public void OnTakeDamage(DamageResult result)
    {
        if (result.resultType != DamageResultType.Dead) return;
        Contacts.InCircle(Transform.Position, Everywhere, bulletLayer, found);
        foreach (var collider in found)
            if (collider.Object.GetInParents<Bullet>() is { } bullet && bullet.damageMessage?.owner == Object) bullet.DestroyBullet();
    }

    protected override void OnWake() => Object.Need<ObjectDamageable>().Events.OnTakeDamage.Add(OnTakeDamage);
}
