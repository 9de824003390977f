using System.Collections;

namespace GunSystem.OneForAll;

/// <summary>Configurable gun for most bullet patterns. Fires waves of bullets from one or more barrels.</summary>
public class GunOneForAll : GunUseBulletData, IBulletGun
{
    public required ObjectAttribute objectAttribute;
    public required Template<Bullet> bulletTemplate { get; set; }
    public float bulletTimeOut { get; set; } = BulletGuns.DefaultTimeOut;

    public BulletDataConfig bulletDataConfig = new();
    public WaveConfig waveConfig = new();
    public BarrelConfig barrelConfig = new();
    public BulletConfig bulletConfig = new();
    public TargetSensorOfGun? targetSensor;

    public GunOneForAllEvent Events { get; init; } = new();

    public Vector2 CalculateFirePosition(BulletData row, int barrelIndex, float bulletAngle)
    {
        var config = barrelConfig.offsetConfig;
        var offset = config.GetOffset(barrelIndex);
        if (config.relativeWithRotateConfig) offset = offset.Rotated(bulletAngle);
        return config.relativeWithTransform
            ? Transform.TransformPoint(row.GetLocalPosition() + offset)
            : row.GetWorldPosition(Transform) + offset;
    }

    /// <summary>Returns a bullet that is set up but not fired yet.</summary>
    protected virtual Bullet CreateOneBullet(in BulletCreationData data) =>
        this.BulletPool.Load(data.firePosition, objectAttribute, data.bulletData.physicDamage, data.bulletSpeed, targetSensor?.FindTarget());

    protected virtual Bullet FireOneBullet(Bullet bullet, in BulletCreationData data)
    {
        this.Launch(bullet, data.fireDirection);
        return bullet;
    }

    protected override void ExecuteFire()
    {
        targetSensor?.ClearTarget();
        StopAllRoutines();
        RunVolley(ExecuteFireListBulletData());
    }

    protected override void ExecuteEndFire() => StopAllRoutines();

    private IEnumerator ExecuteFireListBulletData()
    {
        var rows = listBulletData;
        var config = bulletDataConfig;
        return RunLevel(rows.Count, config.parallel, config.restTimeBetweenBulletData, i =>
        {
            var data = new BulletCreationData
            {
                bulletData = rows[i],
                numberBulletData = rows.Count,
                bulletDataIndex = i,
                bulletDataProgress = BurstProgress.Of(i, rows.Count),
                bulletDataAngle = rows[i].angleZ,
            };
            return StartRoutine(ExecuteFireOnOneBulletData(data));
        });
    }

    private IEnumerator ExecuteFireOnOneBulletData(BulletCreationData data)
    {
        var count = waveConfig.numberWave;
        return RunLevel(count, waveConfig.parallel, waveConfig.restTimeBetweenWave, i => StartRoutine(ExecuteFireOnOneWave(data with
        {
            numberWave = count,
            waveIndex = i,
            waveProgress = BurstProgress.Of(i, count),
            waveAngle = data.bulletDataAngle,
        })));
    }

    private IEnumerator ExecuteFireOnOneWave(BulletCreationData data)
    {
        var count = barrelConfig.numberBarrel;
        // Barrels that fire in parallel rotate together, so start the rotation only once.
        if (barrelConfig.parallel) barrelConfig.rotateConfig.StarCycle();
        return RunLevel(count, barrelConfig.parallel, barrelConfig.restTimeBetweenBarrel, i =>
        {
            var progress = BurstProgress.Of(i, count);
            var barrel = data with
            {
                numberBarrel = count,
                barrelIndex = i,
                barrelProgress = progress,
                barrelAngle = data.waveAngle + barrelConfig.EvaluateAngle(progress),
            };
            var routine = StartRoutine(ExecuteFireOnOneBarrel(barrel));
            Raise(Events.OnWaveFire, new WaveFireEventData(barrel, Transform.Up.Rotated(barrel.waveAngle)));
            return routine;
        });
    }

    private IEnumerator ExecuteFireOnOneBarrel(BulletCreationData data)
    {
        if (!barrelConfig.parallel) barrelConfig.rotateConfig.StarCycle();
        data.numberBullet = bulletConfig.numberBullet;
        var rest = bulletConfig.restTimeBetweenBullet > 0f ? new WaitSeconds(bulletConfig.restTimeBetweenBullet) : null;
        for (var i = 0; i < data.numberBullet; i++)
        {
            data.bulletIndex = i;
            data.bulletProgress = BurstProgress.Of(i, data.numberBullet);
            FireNext(ref data);
            if (rest is not null) yield return rest;
        }
    }

    private void FireNext(ref BulletCreationData data)
    {
        var sweep = barrelConfig.rotateConfig.EvaluateAngle(data.bulletProgress);
        data.bulletAngle = data.barrelAngle + sweep;
        data.fireDirection = Transform.Up.Rotated(data.bulletAngle);
        data.firePosition = CalculateFirePosition(data.bulletData, data.barrelIndex, data.bulletAngle);
        data.bulletSpeed = data.bulletData.speed + bulletConfig.increaseSpeedConfig.EvaluateIncreaseSpeed(data.bulletProgress);
        data.bullet = CreateOneBullet(data);
        Raise(Events.OnCreateOneBullet, new CreateOneBulletEventData(data));
        FireOneBullet(data.bullet, data);
        var middle = data.waveAngle + (barrelConfig.fromAngle + barrelConfig.toAngle) / 2f + sweep;
        Raise(Events.OnBarrelFire, new BarrelFireEventData(data, Transform.Up.Rotated(middle)));
    }

    private static IEnumerator RunLevel(int count, bool parallel, float restTime, Func<int, Routine> start)
    {
        var rest = restTime > 0f ? new WaitSeconds(restTime) : null;
        var started = parallel ? new List<Routine>(count) : null;
        for (var i = 0; i < count; i++)
        {
            var item = start(i);
            if (started is not null) started.Add(item);
            else if (!item.IsDone) yield return item;
            if (rest is not null) yield return rest;
        }
        if (started is null) yield break;
        foreach (var item in started)
            if (!item.IsDone) yield return item;
    }

    /// <summary>Raises an event; an exception in a listener must not interrupt the burst.</summary>
    private void Raise<T>(Listeners<T> listeners, in T data)
    {
        if (listeners.Count > 0) SafeCall.Run(static (listeners, data) => listeners.Invoke(data), listeners, data, this);
    }
}
