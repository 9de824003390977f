using System.Collections;

namespace Boss;

/// <summary>Fires a fan of bullets. Once they have left the screen, an echo of the fan flies back in.</summary>
public class Boss13_Attack1 : BossCombat
{
    private const float EchoDelay = 1f, BulletDamage = 10f, EchoSeconds = 30f;
    private readonly List<Bullet> listBulletTracking = [];
    private bool trackingBullet;

    /// <summary>Approximate time that the bullets need to leave the screen.</summary>
    public override float SecondsAfterLastShot => 1.5f;

    public required ObjectAttribute objectAttribute;
    public required GunOneForAll gun;

    /// <summary>Template of the bullets that fly in from off screen.</summary>
    public required Template<Bullet> bulletTemplate;

    public float backBulletSpeed = 3f;

    /// <summary>Acceleration of the bullets that fly in from off screen, in units per second squared.</summary>
    public float increaseBackBulletSpeedDelta = 1f;

    /// <summary>Raised one second before bullets fly in towards the given position.</summary>
    public Action<Vector2>? onEchoComing;

    private Pool<Bullet> BulletPool => PoolManager.Instance.GetOrCreatePool(bulletTemplate);

    protected override void OnStart()
    {
        base.OnStart();
        gun.Events.OnBarrelFire.AddListener(OnBarrelFire);
    }

    protected override IEnumerator AttackTimeline()
    {
        trackingBullet = true;
        listBulletTracking.Clear();
        var backPos = gun.Transform.Position;
        FireForce(gun);
        yield return EndOf(gun);
        while (listBulletTracking.Exists(IsOnScreen)) yield return WaitEndOfFrame.Instance;
        // The attack's second part runs during the pause before the boss's next attack.
        StartRoutine(AttackPhase2(backPos));
    }

    private void OnBarrelFire(BarrelFireEventData data)
    {
        if (trackingBullet && data.creationData.bullet is { } bullet) listBulletTracking.Add(bullet);
    }

    private static bool IsOnScreen(Bullet bullet) =>
        bullet.IsAlive() && bullet.Object.ActiveInHierarchy && ScreenInWorld.Instance.IsInScreen(bullet.Transform.Position);

    private IEnumerator AttackPhase2(Vector2 backPos)
    {
        Log.Info("Bắt đầu attack phase 2");
        onEchoComing?.TryInvoke(backPos, this);
        yield return new WaitSeconds(EchoDelay);
        gun.Object.Get<GunOneForAllFireFx>()?.fireSfx?.PlayIfNotInFrame(backPos);
        var radius = ScreenInWorld.Instance.GetMaxDistanceTo4Corner(backPos) + 1f;
        var barrels = gun.barrelConfig;
        for (var i = 0; i < barrels.numberBarrel; i++)
        {
            var outward = (-Vector2.UnitY).Rotated(barrels.EvaluateAngle(BurstProgress.Of(i, barrels.numberBarrel)));
            var bullet = BulletPool.Load(backPos + outward * radius, objectAttribute, BulletDamage, -backBulletSpeed);
            BulletPool.Launch(bullet, outward, EchoSeconds);
            bullet.StartRoutine(IncreaseBulletSpeed(bullet, outward));
        }
    }

    private IEnumerator IncreaseBulletSpeed(Bullet bullet, Vector2 outward)
    {
        var body = bullet.Object.Require<Body>();
        while (true)
        {
            yield return WaitEndOfFrame.Instance;
            bullet.bulletSpeed -= increaseBackBulletSpeedDelta * Time.Delta;
            body.Velocity = outward * bullet.bulletSpeed;
        }
    }
}

public class Boss13_Attack2 : BossCombat_JustFire;
public class Boss13_Attack3 : BossCombat_JustFire;
public class Boss13_Attack4 : BossCombat_JustFire;
public class Boss13_Attack5 : BossCombat_JustFire;

/// <summary>Fires at fixed intervals, in parallel with the boss's other attacks.</summary>
public class Boss13_Attack6 : BossCombat_JustFire
{
    private bool repeaterStarted;

    public required EnemyCombatDispatcher combatDispatcher;
    public float restTime = 8f;

    protected override void OnStart()
    {
        base.OnStart();
        combatDispatcher.onStartCombat += OnDispatcherStartCombat;
    }

    protected override void OnEnabled() => repeaterStarted = false;

    private void OnDispatcherStartCombat(OnStartCombatData data)
    {
        if (repeaterStarted) return;
        repeaterStarted = true;
        StartRoutine(Repeater());
    }

    private IEnumerator Repeater()
    {
        yield return new WaitSeconds(restTime * 0.5f);
        while (true)
        {
            StartCombat(useDelayStart: false);
            yield return new WaitSeconds(restTime);
        }
    }
}
