using Vantoria.Content.Bullets;

namespace Vantoria.Content.Guns;

/// <summary>The guns that send off bullets row by row.</summary>
public sealed partial class GunKinds
{
    public GunBulletNormal Normal(ObjectAttribute shooter) => Normal(shooter, Own(PlayerBullets.Bolt, EnemyBullets.Orb));

    public GunBulletNormal Normal(ObjectAttribute shooter, Template<Bullet> bullet, string sound = "Player Shot", float muzzle = 0.9f) =>
        Armed(new GunBulletNormal { objectAttribute = shooter, bulletTemplate = bullet, fireRate = 8f }, sound, muzzle);

    /// <summary>A ring in all directions.</summary>
    public GunRadiateBullet Radiate(ObjectAttribute shooter) => Armed(new GunRadiateBullet
    {
        objectAttribute = shooter,
        bulletTemplate = Own(PlayerBullets.Comet, EnemyBullets.SlowSine),
        numberBulletPerFire = 14,
        fireRate = 2.5f,
    }, "Player Shot Plasma", 1.3f);

    public GunGatlingBullet Gatling(ObjectAttribute shooter) => Armed(new GunGatlingBullet
    {
        objectAttribute = shooter,
        bulletTemplate = Own(PlayerBullets.Needle, EnemyBullets.Small),
        numberBulletPerBulletData = 1,
        angleZRandom = 9f,
        maxOffsetBetweenBullet = 0.4f,
    }, "Player Shot Light", 0.9f);

    public GunHomingBullet Homing(ObjectAttribute shooter) => Armed(new GunHomingBullet
    {
        objectAttribute = shooter,
        bulletTemplate = Own(PlayerBullets.Missile, EnemyBullets.Homing),
        targetLayer = side.TargetMask,
    }, "Missile", 0.8f);

    /// <summary>Lays mines where the targets are.</summary>
    public GunMoveBulletToTargetPosition Deliver(ObjectAttribute shooter)
    {
        var sensor = new TargetSensorOnScreen { targetLayer = side.TargetMask };
        return Armed(new GunMoveBulletToTargetPosition
        {
            objectAttribute = shooter,
            bulletTemplate = Own(PlayerBullets.Mine, EnemyBullets.Mine),
            sensorTarget = sensor,
            fireRate = 2f,
        }, "Player Shot Heavy", 1f, sensor);
    }

    /// <summary>Sweeps a burst from side to side.</summary>
    public GunMultiFireBullet Sweep(ObjectAttribute shooter) => Armed(new GunMultiFireBullet
    {
        objectAttribute = shooter,
        bulletTemplate = Own(PlayerBullets.Twin, EnemyBullets.OrbAmber),
        childFireRate = side.PerSecond(30f),
        numberBulletPerFire = 12,
        fireRate = 8f,
        rotateConfig = new GunRotateConfig
        {
            rotateMode = GunRotateMode.InverseSequence,
            fromAngle = -28f,
            toAngle = 28f,
            rotateEase = Curve.EaseInOut,
        },
    }, "Player Shot Light", 0.8f);

    public GunMultiFireBulletCurve CurlingBurst(ObjectAttribute shooter) => Armed(new GunMultiFireBulletCurve
    {
        objectAttribute = shooter,
        bulletTemplate = Own(PlayerBullets.Wing, EnemyBullets.Star),
        childFireRate = side.PerSecond(14f),
        numberBulletPerFire = 6,
        fireRate = 4f,
        overrideBulletRotateSpeed = true,
        listBulletRotateSpeedOverride = [.. new[] { 70f, -70f, 35f, -35f, 100f, -100f }.Select(side.PerSecond)],
    }, "Player Shot", 1f);

    public GunMultiBarrelBullet Fan(ObjectAttribute shooter) => Armed(new GunMultiBarrelBullet
    {
        objectAttribute = shooter,
        bulletTemplate = Own(PlayerBullets.Wave, EnemyBullets.Sine),
        childFireRate = side.PerSecond(16f),
        numberBarrel = 5,
        stepAngle = 9f,
        fireRate = 6f,
    }, "Player Shot Heavy", 1.2f);

    /// <summary>Barrels that are objects, and may be moved.</summary>
    public GunBulletMultiBarrel Barrels(ObjectAttribute shooter)
    {
        SceneObject[] barrels =
        [
            new SceneObject("barrel").Placed(-0.5f, 0.1f),
            new SceneObject("barrel").Placed(0f, 0.6f),
            new SceneObject("barrel").Placed(0.5f, 0.1f),
        ];
        return WithFlash(new GunBulletMultiBarrel
        {
            objectAttribute = shooter,
            bulletTemplate = Own(PlayerBullets.Twin, EnemyBullets.Capsule),
            bulletSpeed = side.PerSecond(14f),
            listBarrel = [.. barrels.Select(x => x.Transform)],
            fireRate = 8f,
        }, "Player Shot Light", barrels);
    }

    /// <summary>Barrels that are only described.</summary>
    public GunBulletMultiBarrelInfo DescribedBarrels(ObjectAttribute shooter) => WithFlash(new GunBulletMultiBarrelInfo
    {
        objectAttribute = shooter,
        bulletTemplate = Own(PlayerBullets.Crystal, EnemyBullets.Crystal),
        bulletSpeed = side.PerSecond(14f),
        fireRate = 6f,
        listBarrel =
        [
            new(new(-0.4f, 0.2f), 35f),
            new(new(-0.2f, 0.4f), 12f),
            new(new(0.2f, 0.4f), -12f),
            new(new(0.4f, 0.2f), -35f),
        ],
    }, "Player Shot");
}
