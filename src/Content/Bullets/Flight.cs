using Vantoria.Content.Effects;

namespace Vantoria.Content.Bullets;

/// <summary>Builds the components that move bullets. Enemy bullets are slowed down by <see cref="Side.Pace"/>.</summary>
public static class Flight
{
    public static BulletNormal Straight(Body body, Side side) => new() { rigidbody2D = body };

    /// <summary>Builds the component for a bullet that flies straight and may start off screen.</summary>
    public static BulletNormal FromOutside(Body body, Side side) => new BulletNormalWantInScreen { rigidbody2D = body };

    public static BulletNormal Aim(Body body, Side side) => new AimBullet
    {
        rigidbody2D = body,
        moveToPreparedPosDuration = side.Seconds(0.25f),
        moveToPreparedPosEase = Ease.OutCubic,
        preparedTime = side.Seconds(0.25f),
    };

    /// <summary>Builds the component for a bullet that takes aim, then accelerates towards the target.</summary>
    public static BulletNormal AimAndRush(Body body, Side side) => new AimBulletAdvanced
    {
        rigidbody2D = body,
        moveToPreparedPosDuration = side.Seconds(0.3f),
        moveToPreparedPosEase = Curve.EaseInOut,
        preparedTime = side.Seconds(0.15f),
        flyToTargetAccelerationDuration = side.Seconds(0.35f),
        flyToTargetAccelerationEase = new Curve(0.05f, 0.3f, 1f, 1.5f),
    };

    /// <summary>Builds the component for a bullet that stops, then flies at its target.</summary>
    public static BulletNormal StopAndAim(Body body, Side side) => new AimBulletV2
    {
        rigidbody2D = body,
        aimDelay = side.Seconds(0.3f),
        idleAfterAimDelayDuration = side.Seconds(0.2f),
        multiBulletSpeedAfterAim = 1.3f,
    };

    /// <summary>Like <see cref="StopAndAim"/>, but with a longer stop.</summary>
    public static BulletNormal HoverAndAim(Body body, Side side) => new AimBulletV2
    {
        rigidbody2D = body,
        aimDelay = side.Seconds(0.3f),
        idleAfterAimDelayDuration = side.Seconds(0.9f),
        multiBulletSpeedAfterAim = 1.2f,
    };

    public static BulletNormal Sine(Body body, Side side) => new BulletSine { rigidbody2D = body, frequency = side.PerSecond(15f), startAngle = 50f };

    public static Func<Body, Side, BulletNormal> Braid(float frequency, float startAngle) =>
        (body, _) => new BulletSine { rigidbody2D = body, frequency = frequency, startAngle = startAngle };

    public static BulletNormal SlowSine(Body body, Side side) => new BulletSineSpecial { rigidbody2D = body, rotateSpeed = side.PerSecond(150f) };

    public static BulletNormal Curl(Body body, Side side) => new CurveBullet { rigidbody2D = body, rotateSpeed = side.PerSecond(45f) };

    public static BulletNormal Boomerang(Body body, Side side) => new BulletReverse
    {
        rigidbody2D = body,
        reverseDelay = side.Seconds(0.3f),
        reverseDuration = side.Seconds(0.55f),
        rotateSpeed = side.PerSecond(25f),
    };

    /// <summary>Like <see cref="Boomerang"/>, but flies as far as the ship although ordinary enemies fire more slowly than bosses.</summary>
    public static BulletNormal FarBoomerang(Body body, Side side) => new BulletReverse
    {
        rigidbody2D = body,
        reverseDelay = side.Seconds(1f),
        reverseDuration = side.Seconds(0.55f),
        rotateSpeed = side.PerSecond(6f),
    };

    public static BulletNormal WobblingBoomerang(Body body, Side side) => new BulletSineReverse
    {
        rigidbody2D = body,
        reverseDelay = side.Seconds(0.3f),
        reverseDuration = side.Seconds(0.55f),
        rotateSpeed = side.PerSecond(15f),
        amplitude = 0.45f,
        cyclesPerSecond = side.PerSecond(4f),
    };

    public static BulletNormal BackThenForward(Body body, Side side) => new BulletBackThenForward
    {
        rigidbody2D = body,
        backDistance = 0.9f,
        backDuration = side.Seconds(0.18f),
        forwardAccelerationDuration = side.Seconds(0.25f),
        changeDirectionDelay = side.Seconds(0.45f),
    };

    public static BulletNormal DrawBack(Body body, Side side) => new BulletBackThenForward { rigidbody2D = body, backDistance = 0.3f };

    /// <summary>Builds the component for a bullet that bounces once off the edge of the screen.</summary>
    public static BulletNormal Reflect(Body body, Side side) => new BulletReflectionToPointInScreen
    {
        rigidbody2D = body,
        convergencePoint = side == Side.Player ? new Vector2(0.5f, 0.72f) : new Vector2(0.5f, 0.25f),
    };

    public static BulletNormal Home(Body body, Side side) => new HomingBullet
    {
        rigidbody2D = body,
        delayHoming = side.Seconds(0.12f),
        // Enemy bullets turn slowly enough for the ship to dodge them.
        turnSpeed = side == Side.Player ? 420f : 60f,
        homingType = HomingType.Exactly,
    };

    public static BulletNormal HomeAndBurst(Body body, Side side) => new HomingBulletExplosion
    {
        rigidbody2D = body,
        delayHoming = side.Seconds(0.15f),
        turnSpeed = side.PerSecond(330f),
        homingType = HomingType.Exactly,
        explosionRadius = 1.1f,
    };

    public static BulletNormal HomeAndRush(Body body, Side side) => new HomingBulletAdvanced
    {
        rigidbody2D = body,
        delayHoming = side.Seconds(0.12f),
        turnSpeed = side.PerSecond(420f),
        increaseSpeedInSight = 2f,
        changeSpeedSpeed = side.PerSecond(40f),
    };

    public static BulletNormal SwingAndHome(Body body, Side side) => new HomingBulletSwing
    {
        rigidbody2D = body,
        delaySwing = side.Seconds(0.2f),
        swingDuration = side.Seconds(0.2f),
        turnSpeed = side.PerSecond(520f),
        increaseSpeed = 1.7f,
        changeSpeedSpeed = side.PerSecond(40f),
    };

    public static BulletNormal SwayAndHome(Body body, Side side) => new HomingBulletSine
    {
        rigidbody2D = body,
        delayHoming = side.Seconds(0.1f),
        turnSpeed = side == Side.Player ? 300f : 50f,
        frequency = side.PerSecond(16f),
        startAngle = 45f,
        randomMirrorStartAngle = true,
    };

    public static BulletNormal Explode(Body body, Side side) => new BulletExplosion
    {
        rigidbody2D = body,
        explosionDelay = side.Seconds(0.5f),
        explosionRadius = 1.6f,
        targetLayer = side.TargetMask,
        explosionSfx = BattleSounds.SmallExplosion,
    };

    public static BulletNormal Mine(Body body, Side side) => new BulletMine
    {
        rigidbody2D = body,
        decreaseBulletSpeedToMinInSeconds = side.Seconds(0.9f),
        explosionDelay = side.Seconds(1.5f),
        explosionRadius = 1.6f,
        targetLayer = side.TargetMask,
        explosionSfx = BattleSounds.SmallExplosion,
    };

    /// <summary>Returns a factory for bullets that stop in flight and drop smaller ones.</summary>
    public static Func<Body, Side, BulletNormal> Rain(Template<Bullet> drop) => (body, side) => new BulletRainy
    {
        rigidbody2D = body,
        delaySpawnSubBullet = side.Seconds(0.55f),
        subBulletTemplate = drop,
        numberSubBullet = 8,
        restTimeBetweenSubBullet = side.Seconds(0.06f),
        physicDamageMultiplier = 0.5f,
        subBulletInheritSpeed = true,
        subBulletInheritSpeedMultiplier = 0.7f,
    };

    /// <summary>Returns a function that builds a bullet that bursts into splinters on impact.</summary>
    public static Func<Body, Side, BulletNormal> Split(Template<Bullet> splinter, int count = 6) => (body, side) =>
    {
        var barrels = new List<BarrelInfo>();
        for (var i = 0; i < count; i++)
        {
            var angle = 80f + 200f * i / (count - 1);
            barrels.Add(new BarrelInfo(Vector2.UnitY.Rotated(angle) * 0.3f, angle));
        }
        var gun = new GunSplinters
        {
            bulletTemplate = splinter,
            listBarrel = barrels,
            bulletSpeed = side.PerSecond(11f),
        };
        _ = new SceneObject("splinters") { gun };
        return new NestedBullet { rigidbody2D = body, gun = gun };
    };
}
