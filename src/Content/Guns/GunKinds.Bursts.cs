using Vantoria.Content.Bullets;

namespace Vantoria.Content.Guns;

// Guns that fire bursts, guns with several barrels, and guns that fire several bullets per barrel.
public sealed partial class GunKinds
{
    /// <summary>Builds a gun that fires a fan of bullets several times in a row.</summary>
    public GunOneForAll Burst(ObjectAttribute shooter) => Burst(new GunOneForAll
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Bolt, EnemyBullets.Orb),
        fireRate = 5f,
        barrelConfig = new() { numberBarrel = 5, fromAngle = -16f, toAngle = 16f },
        bulletConfig = new() { numberBullet = 3, restTimeBetweenBullet = side.Seconds(0.05f) },
    }, "Player Shot");

    public GunHomingOneForAll HomingBurst(ObjectAttribute shooter) => Burst(new GunHomingOneForAll
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Plasma, EnemyBullets.Bubble),
        fireRate = 2.5f,
        targetLayer = side.TargetMask,
        findMultiTarget = true,
        barrelConfig = new() { numberBarrel = 4, fromAngle = -70f, toAngle = 70f },
        bulletConfig = new() { numberBullet = 1, restTimeBetweenBullet = 0f },
    }, "Player Shot Plasma");

    public GunOneForAllCurve CurveBurst(ObjectAttribute shooter) => Burst(new GunOneForAllCurve
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Wing, EnemyBullets.Star),
        fireRate = 3f,
        rotateSpeed = side.PerSecond(60f),
        barrelConfig = new() { numberBarrel = 6, fromAngle = -75f, toAngle = 35f },
        bulletConfig = new() { numberBullet = 2, restTimeBetweenBullet = side.Seconds(0.08f) },
    }, "Player Shot");

    public GunOneForAllReverse ReverseBurst(ObjectAttribute shooter) => Burst(new GunOneForAllReverse
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Blade, EnemyBullets.Boomerang),
        fireRate = 2f,
        reverseDelay = side.Seconds(0.35f),
        reverseDuration = side.Seconds(0.6f),
        rotateSpeed = side.PerSecond(25f),
        barrelConfig = new() { numberBarrel = 4, fromAngle = -50f, toAngle = 40f },
        bulletConfig = new() { numberBullet = 1, restTimeBetweenBullet = 0f },
    }, "Player Shot Heavy");

    public GunOneForAllBackThenForward BackThenForwardBurst(ObjectAttribute shooter) => Burst(new GunOneForAllBackThenForward
    {
        objectAttribute = shooter,
        bulletTemplate = ForSide(PlayerBullets.Dart, EnemyBullets.Saw),
        fireRate = 2.5f,
        backDistance = 0.8f,
        backDuration = side.Seconds(0.25f),
        changeDirectionDelay = side.Seconds(0.5f),
        changeDirectionAngle = 40f,
        changeDirectionDuration = side.Seconds(0.4f),
        barrelConfig = new() { numberBarrel = 7, fromAngle = -50f, toAngle = 50f, restTimeBetweenBarrel = side.Seconds(0.03f) },
        bulletConfig = new() { numberBullet = 1, restTimeBetweenBullet = 0f },
    }, "Player Shot Heavy");
}
