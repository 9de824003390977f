using System.Collections;

namespace Vantoria.Battle;

/// <summary>Beside a bullet: where that hits, it bursts into small ones.</summary>
public abstract class SubBulletBurst : Component
{
    private Pool<Bullet>? pool;

    public required Bullet bullet;
    public required Template<Bullet> subBulletTemplate;

    /// <summary>Game seconds.</summary>
    public float subBulletTimeOut = 2f;

    public float physicDamageMultiplier = 1f;
    public int numberSubBullet = 6;

    /// <summary>The small ones touch nothing at first, or they would all hit what the large one hit.</summary>
    public float ignoreCauseDamageInSeconds = 0.1f;

    /// <summary>Otherwise the small bullets have the speed of their template.</summary>
    public bool inheritSpeed;

    public float inheritSpeedMultiplier = 1f;

    protected abstract void Burst(Collider hit);

    protected override void OnWake()
    {
        pool = PoolManager.Instance.GetOrCreatePool(subBulletTemplate);
        bullet.onTakeDamageToOther += hit => Burst(hit.other);
    }

    protected void Spawn(Vector2 place, Vector2 direction)
    {
        var small = pool!.LoadPartOf(bullet, place, physicDamageMultiplier, inheritSpeed ? bullet.bulletSpeed * inheritSpeedMultiplier : null);
        if (small.Object.Get<Collider>() is { } collider)
        {
            collider.Enabled = ignoreCauseDamageInSeconds <= 0f;
            if (!collider.Enabled) small.StartRoutine(SwitchOnLater(collider));
        }
        pool!.SendOff(small, direction, subBulletTimeOut);
    }

    private IEnumerator SwitchOnLater(Collider collider)
    {
        yield return new WaitSeconds(ignoreCauseDamageInSeconds);
        collider.Enabled = true;
    }
}

/// <summary>Sends its splinters at others near whom it hit.</summary>
public sealed class ExplosionSubBulletAndSelectTarget_WhenTakeDamageToOther : SubBulletBurst
{
    private readonly List<Collider> near = [];

    /// <summary>A mask of layers.</summary>
    public int targetLayer;

    public float radiusToFindTarget = 3f;

    public ExplosionSubBulletAndSelectTarget_WhenTakeDamageToOther() => subBulletTimeOut = 5f;

    protected override void Burst(Collider hit)
    {
        var origin = hit.Transform.Position;
        Contacts.FindInCircle(origin, radiusToFindTarget, targetLayer, near);
        near.Remove(hit);
        near.RandomIndex();
        foreach (var other in near.Take(numberSubBullet)) Spawn(origin, (other.Transform.Position - origin).Normalized);
    }
}
