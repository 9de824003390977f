using System.Collections;

namespace Vantoria.Battle;

/// <summary>Special attack of the tenth ship: fireballs that release homing bullets in flight.</summary>
public sealed class Ship10_EvolutionCombat_BallFireHoming : ShipSpecialWithDamage
{
    /// <summary>Maximum flight time of a ball, in seconds of game time.</summary>
    private const float BallTimeOut = 30f;

    public required Template<Bullet> bulletTemplate;
    public required GunUseBulletData ball_GunToUseBulletData;
    public required GunUseBulletData homing_GunToUseBulletData;

    /// <summary>Barrels that fire the balls. Each barrel fires in the direction that it faces.</summary>
    public List<Transform> listBarrel = [];

    /// <summary>Despite the name, the seconds between two salvos. In each salvo, all barrels fire at once.</summary>
    public float firePerSeconds = 0.5f;

    public float ball_PhysicDamageMultiplier = 1f;
    public float homing_PhysicDamageMultiplier = 1f;

    protected override IEnumerator MainCombatTimeline()
    {
        for (var elapsed = 0f; elapsed < activeDuration; elapsed += firePerSeconds)
        {
            foreach (var barrel in listBarrel) FireBall(barrel);
            yield return new WaitSeconds(firePerSeconds);
        }
    }

    private void FireBall(Transform barrel)
    {
        var pool = PoolManager.Instance.GetOrCreatePool(bulletTemplate);
        var ball = (Ship10_Bullet_BallFireHoming)pool.GetOut(barrel.Position);
        ball.bulletPool = pool;
        ball.damageMessage = CreateHit(ball_GunToUseBulletData, ball_PhysicDamageMultiplier);
        ball.homingBulletDamageMessage = CreateHit(homing_GunToUseBulletData, homing_PhysicDamageMultiplier);
        pool.Launch(ball, barrel.Up, BallTimeOut);
    }
}

/// <summary>Fireball that regularly releases a ring of homing bullets.</summary>
public sealed class Ship10_Bullet_BallFireHoming : BulletNormal
{
    private float lastTimeFireHoming;

    public DamageMessage? homingBulletDamageMessage;

    /// <summary>Template of the homing bullets. Must not be shared with a gun, which would overwrite the bullets' damage.</summary>
    public required Template<Bullet> homingBulletTemplate;

    public required int homingTargetLayer;
    public int numberHomingBullet = 6;

    /// <summary>Despite the name, the seconds between two rings of bullets.</summary>
    public float firePerSeconds = 1f;

    public float homingBulletTimeOut = 30f;

    // Fire the first ring of bullets immediately.
    protected override void OnEnabled() => lastTimeFireHoming = -999f;

    protected override void OnUpdate()
    {
        if (Time.Now - lastTimeFireHoming < firePerSeconds) return;
        lastTimeFireHoming = Time.Now;
        Spray();
    }

    private void Spray()
    {
        var pool = PoolManager.Instance.GetOrCreatePool(homingBulletTemplate);
        for (var i = 0; i < numberHomingBullet; i++)
        {
            if (ScreenInWorld.Instance.FindOneInScreen(homingTargetLayer) is not { } target) return;
            var homing = pool.GetOut(Transform.Position);
            homing.bulletPool = pool;
            homing.damageMessage = homingBulletDamageMessage;
            homing.target = target;
            pool.Launch(homing, Vector2.UnitY.Rotated(360f * i / numberHomingBullet), homingBulletTimeOut);
        }
    }
}
