using Vantoria.Content.Bullets;

namespace Vantoria.Content.Guns;

// Guns that fire single bullets, unlike beams, bursts and shields. BulletData sets the speed, direction and damage of the bullets.
public sealed partial class GunKinds
{
    public GunBulletNormal Normal(ObjectAttribute shooter) => Normal(shooter, ForSide(PlayerBullets.Bolt, EnemyBullets.Orb));

    public GunBulletNormal Normal(ObjectAttribute shooter, Template<Bullet> bullet, string sound = "Player Shot", float muzzle = 0.9f) =>
        WithMuzzle(new GunBulletNormal { objectAttribute = shooter, bulletTemplate = bullet, fireRate = 8f }, sound, muzzle);

    /// <summary>Builds a gun that fires in all directions.</summary>
    public GunRadiateBullet Radiate(ObjectAttribute shooter) => WithMuzzle(new GunRadiateBullet
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Comet, EnemyBullets.SlowSine),
        numberBulletPerFire = 14,
        fireRate = 2.5f,
    }, "Player Shot Plasma", 1.3f);

    public GunGatlingBullet Gatling(ObjectAttribute shooter) => WithMuzzle(new GunGatlingBullet
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Needle, EnemyBullets.Small),
        numberBulletPerBulletData = 1,
        angleZRandom = 9f,
        maxOffsetBetweenBullet = 0.4f,
    }, "Player Shot Light", 0.9f);

    public GunHomingBullet Homing(ObjectAttribute shooter) => WithMuzzle(new GunHomingBullet
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Missile, EnemyBullets.Homing),
        targetLayer = side.TargetMask,
    }, "Missile", 0.8f);

    /// <summary>Builds a gun that sends mines to the positions of the targets.</summary>
    public GunMoveBulletToTargetPosition Deliver(ObjectAttribute shooter)
    {
        var sensor = new TargetSensorOnScreen { targetLayer = side.TargetMask };
        return WithMuzzle(new GunMoveBulletToTargetPosition
        {
            objectAttribute = shooter,
            bulletTemplate = ForSide(PlayerBullets.Mine, EnemyBullets.Mine),
            sensorTarget = sensor,
            fireRate = 2f,
        }, "Player Shot Heavy", 1f, sensor);
    }

    /// <summary>Builds a gun whose burst sweeps from side to side.</summary>
    public GunMultiFireBullet Sweep(ObjectAttribute shooter) => WithMuzzle(new GunMultiFireBullet
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Twin, EnemyBullets.Orb),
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

    public GunMultiFireBulletCurve CurlingBurst(ObjectAttribute shooter) => WithMuzzle(new GunMultiFireBulletCurve
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Wing, EnemyBullets.Star),
        childFireRate = side.PerSecond(14f),
        numberBulletPerFire = 6,
        fireRate = 4f,
        overrideBulletRotateSpeed = true,
        listBulletRotateSpeedOverride = [.. new[] { 70f, -70f, 35f, -35f, 100f, -100f }.Select(side.PerSecond)],
    }, "Player Shot", 1f);

    public GunMultiBarrelBullet Fan(ObjectAttribute shooter) => WithMuzzle(new GunMultiBarrelBullet
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Wave, EnemyBullets.Sine),
        childFireRate = side.PerSecond(16f),
        numberBarrel = 5,
        stepAngle = 9f,
        fireRate = 6f,
    }, "Player Shot Heavy", 1.2f);

    /// <summary>Builds a gun whose barrels are scene objects, which can be moved.</summary>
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
            bulletTemplate = ForSide(PlayerBullets.Twin, EnemyBullets.Capsule),
            bulletSpeed = side.PerSecond(14f),
            listBarrel = [.. barrels.Select(x => x.Transform)],
            fireRate = 8f,
        }, "Player Shot Light", barrels);
    }

    /// <summary>Builds a gun whose barrels are defined by positions and angles, without scene objects.</summary>
    public GunBulletMultiBarrelInfo DescribedBarrels(ObjectAttribute shooter) => WithFlash(new GunBulletMultiBarrelInfo
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Crystal, EnemyBullets.Crystal),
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
