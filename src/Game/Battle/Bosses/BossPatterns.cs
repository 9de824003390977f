using System.Collections;

namespace Boss;

/// <summary>
/// Shouts a fan. Once all of it has left the screen, it comes back from outside, faster and faster, to where he hung. The echo is no part of the
/// attack any more: it comes in his rest.
/// </summary>
public class Boss13_Attack1 : BossCombat
{
    private const float EchoDelay = 1f, BulletDamage = 10f, EchoSeconds = 30f;
    private readonly List<Bullet> listBulletTracking = [];
    private bool trackingBullet;

    public required ObjectAttribute objectAttribute;
    public required GunOneForAll gun;

    /// <summary>Of the echo. It starts outside the screen.</summary>
    public required Template<Bullet> bulletTemplate;

    public float backBulletSpeed = 3f;

    /// <summary>Units a second, each second.</summary>
    public float increaseBackBulletSpeedDelta = 1f;

    /// <summary>Told a second before the echo where it will meet, so that the edge can glow.</summary>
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
        while (listBulletTracking.Exists(IsInSight)) yield return WaitEndOfFrame.Instance;
        StartRoutine(AttackPhase2(backPos));
    }

    private void OnBarrelFire(BarrelFireEventData data)
    {
        if (trackingBullet && data.creationData.bullet is { } bullet) listBulletTracking.Add(bullet);
    }

    private static bool IsInSight(Bullet bullet) =>
        bullet.IsAlive() && bullet.Object.ActiveInHierarchy && ScreenInWorld.Instance.IsInScreen(bullet.Transform.Position);

    private IEnumerator AttackPhase2(Vector2 backPos)
    {
        Log.Info("Bắt đầu attack phase 2");
        onEchoComing?.TryInvoke(backPos, this);
        yield return new WaitSeconds(EchoDelay);
        var radius = ScreenInWorld.Instance.GetMaxDistanceTo4Corner(backPos) + 1f;
        var barrels = gun.barrelConfig;
        for (var i = 0; i < barrels.numberBarrel; i++)
        {
            var away = (-Vector2.UnitY).Turned(barrels.EvaluateAngle(BurstProgress.Of(i, barrels.numberBarrel)));
            var bullet = BulletPool.Load(backPos + away * radius, objectAttribute, BulletDamage, -backBulletSpeed);
            BulletPool.SendOff(bullet, away, EchoSeconds);
            bullet.StartRoutine(IncreaseBulletSpeed(bullet, away));
        }
    }

    /// <summary>For as long as the bullet is in the air.</summary>
    private IEnumerator IncreaseBulletSpeed(Bullet bullet, Vector2 away)
    {
        var body = bullet.Object.Need<Body>();
        while (true)
        {
            yield return WaitEndOfFrame.Instance;
            bullet.bulletSpeed -= increaseBackBulletSpeedDelta * Time.Delta;
            body.Velocity = away * bullet.bulletSpeed;
        }
    }
}

/// <summary>Waves of bullets gather low in the middle of the screen and are let go there, one after another, all around.</summary>
public class Boss21_Attack1 : BossCombat
{
    private const float BulletDamage = 10f, BulletSeconds = 15f;

    public required ObjectAttribute objectAttribute;
    public int numberWave = 3;
    public float restTimeBetweenWave = 0.25f;
    public int numberBullet = 25;
    public float restTimeBetweenBullet = 0.1f;
    public float bulletSpeed = 7f;
    public required Template<Bullet> bulletTemplate;
    public float moveToPreparePosDuration = 1f;

    /// <summary>From the making of a wave to its release.</summary>
    public float waitAtPreparePosDuration = 1.5f;

    public float fromAngle;
    public float toAngle = 360f;

    private Pool<Bullet> BulletPool => PoolManager.Instance.GetOrCreatePool(bulletTemplate);

    /// <summary>Where they gather.</summary>
    public static Vector2 PreparePos => ScreenInWorld.Instance.BottomMiddle + new Vector2(0f, 0.5f * ScreenInWorld.Instance.CameraSizeY);

    /// <summary>The gathering is warning enough: there is no delay before it.</summary>
    protected override void ExecuteStartCombat(bool useDelayStart) => base.ExecuteStartCombat(useDelayStart: false);

    protected override IEnumerator AttackTimeline()
    {
        var waves = new List<Routine>();
        for (var i = 0; i < numberWave; i++)
        {
            waves.Add(StartRoutine(ExecuteFireOnOneWave()));
            if (restTimeBetweenWave > 0f) yield return new WaitSeconds(restTimeBetweenWave);
        }
        foreach (var wave in waves) yield return wave;
    }

    private IEnumerator ExecuteFireOnOneWave()
    {
        var meeting = PreparePos;
        var wave = new List<Bullet>(numberBullet);
        for (var i = 0; i < numberBullet; i++) Gather(meeting, wave);
        yield return new WaitSeconds(waitAtPreparePosDuration);
        var gathered = wave.ToArray();
        for (var i = 0; i < gathered.Length; i++)
        {
            var angle = fromAngle + BurstProgress.Of(i, gathered.Length) * (toAngle - fromAngle);
            if (wave.Contains(gathered[i])) gathered[i].Fire(Transform.Up.Turned(angle));
            if (restTimeBetweenBullet > 0f) yield return new WaitSeconds(restTimeBetweenBullet);
        }
    }

    private void Gather(Vector2 meeting, List<Bullet> wave)
    {
        var bullet = BulletPool.Load(Transform.Position, objectAttribute, BulletDamage, bulletSpeed);
        BulletPool.PutIn(bullet, BulletSeconds, timeScale: true);
        bullet.Transform.Up = meeting - Transform.Position;
        var move = bullet.Transform.DoMove(meeting, moveToPreparePosDuration);
        wave.Add(bullet);
        // Whoever gets one that ended on its way must find it still, and out of this wave.
        bullet.onBackInPoolOnce = _ =>
        {
            move.Kill();
            wave.Remove(bullet);
        };
    }
}
