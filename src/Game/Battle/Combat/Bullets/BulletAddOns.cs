using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for components that make a bullet burst into sub-bullets on impact.</summary>
public abstract class SubBulletBurst : Component
{
    private Pool<Bullet>? pool;

    public required Bullet bullet;
    public required Template<Bullet> subBulletTemplate;

    /// <summary>Maximum flight time of a sub-bullet, in seconds of game time.</summary>
    public float subBulletTimeOut = 2f;

    public float physicDamageMultiplier = 1f;
    public int numberSubBullet = 6;

    /// <summary>Seconds for which new sub-bullets are harmless, so that they do not immediately hit the target that the bullet has hit.</summary>
    public float ignoreCauseDamageInSeconds = 0.1f;

    /// <summary>True if the sub-bullets inherit the bullet's speed instead of using their template's.</summary>
    public bool inheritSpeed;

    public float inheritSpeedMultiplier = 1f;

    protected abstract void Burst(Collider hit);

    protected override void OnWake()
    {
        pool = PoolManager.Instance.GetOrCreatePool(subBulletTemplate);
        bullet.onTakeDamageToOther += hit => Burst(hit.other);
    }

    protected void Spawn(Vector2 position, Vector2 direction)
    {
        var subBullet = pool!.LoadSubBullet(
            bullet, position, physicDamageMultiplier, inheritSpeed ? bullet.bulletSpeed * inheritSpeedMultiplier : null);
        if (subBullet.Object.Get<Collider>() is { } collider)
        {
            collider.Enabled = ignoreCauseDamageInSeconds <= 0f;
            if (!collider.Enabled) subBullet.StartRoutine(EnableAfterDelay(collider));
        }
        pool!.Launch(subBullet, direction, subBulletTimeOut);
    }

    private IEnumerator EnableAfterDelay(Collider collider)
    {
        yield return new WaitSeconds(ignoreCauseDamageInSeconds);
        collider.Enabled = true;
    }
}

/// <summary>Makes the bullet burst into sub-bullets that fly at other targets near the hit.</summary>
public sealed class ExplosionSubBulletAndSelectTarget_WhenTakeDamageToOther : SubBulletBurst
{
    private readonly List<Collider> nearby = [];

    /// <summary>Layer mask of the possible targets.</summary>
    public int targetLayer;

    public float radiusToFindTarget = 3f;

    public ExplosionSubBulletAndSelectTarget_WhenTakeDamageToOther() => subBulletTimeOut = 5f;

    protected override void Burst(Collider hit)
    {
        var origin = hit.Transform.Position;
        Contacts.FindInCircle(origin, radiusToFindTarget, targetLayer, nearby);
        nearby.Remove(hit);
        nearby.RandomIndex();
        foreach (var other in nearby.Take(numberSubBullet)) Spawn(origin, (other.Transform.Position - origin).Normalized);
    }
}
