namespace GunSystem.OneForAll;

/// <summary>Gives all bullets of a fire, or each one, something on screen to home in on.</summary>
public class GunHomingOneForAll : GunOneForAll
{
    public int targetLayer;

    /// <summary>Each bullet gets a target of its own.</summary>
    public bool findMultiTarget;

    public SceneObject? currentTarget { get; private set; }

    public SceneObject? FindTarget() => ScreenInWorld.Instance.FindOneInScreen(targetLayer);

    protected override void ExecuteFire()
    {
        if (!findMultiTarget) currentTarget = FindTarget();
        base.ExecuteFire();
    }

    protected override Bullet CreateOneBullet(in BulletCreationData data)
    {
        var bullet = base.CreateOneBullet(data);
        if (findMultiTarget) currentTarget = FindTarget();
        bullet.target = currentTarget;
        return bullet;
    }
}

/// <summary>Tells curling bullets how fast to curl.</summary>
public class GunOneForAllCurve : GunOneForAll
{
    /// <summary>Degrees a second.</summary>
    public float rotateSpeed = 15f;

    protected override Bullet CreateOneBullet(in BulletCreationData data)
    {
        var bullet = base.CreateOneBullet(data);
        if (bullet is CurveBullet curve) curve.rotateSpeed = rotateSpeed;
        return bullet;
    }
}

/// <summary>Tells reversing bullets when and how to turn back.</summary>
public class GunOneForAllReverse : GunOneForAll
{
    public float reverseDelay = 1f;
    public float reverseDuration = 1f;
    public Curve reverseEase = Curve.EaseInOut;

    /// <summary>Degrees a second.</summary>
    public float rotateSpeed = 15f;

    protected override Bullet CreateOneBullet(in BulletCreationData data)
    {
        var bullet = base.CreateOneBullet(data);
        if (bullet is not BulletReverse reverse) return bullet;
        reverse.reverseDelay = reverseDelay;
        reverse.reverseDuration = reverseDuration;
        reverse.reverseEase = reverseEase;
        reverse.rotateSpeed = rotateSpeed;
        return bullet;
    }
}

/// <summary>Tells bullets how to back off, speed up ahead and bend.</summary>
public class GunOneForAllBackThenForward : GunOneForAll
{
    public float backDistance = 3f;
    public float backDuration = 1f;
    public Curve backEase = Curve.EaseInOut;
    public float changeBackDirectionAngle;
    public float forwardAccelerationDelay;
    public float forwardAccelerationDuration = 0.25f;
    public Curve forwardAccelerationEase = Curve.Linear;
    public float changeDirectionDelay = 0.5f;
    public float changeDirectionAngle = 60f;
    public float changeDirectionDuration = 1f;
    public Curve changeDirectionEase = Curve.Linear;

    protected override Bullet CreateOneBullet(in BulletCreationData data)
    {
        var bullet = base.CreateOneBullet(data);
        if (bullet is not BulletBackThenForward back) return bullet;
        back.backDistance = backDistance;
        back.backDuration = backDuration;
        back.backEase = backEase;
        back.changeBackDirectionAngle = changeBackDirectionAngle;
        back.forwardAccelerationDelay = forwardAccelerationDelay;
        back.forwardAccelerationDuration = forwardAccelerationDuration;
        back.forwardAccelerationEase = forwardAccelerationEase;
        back.changeDirectionDelay = changeDirectionDelay;
        back.changeDirectionAngle = changeDirectionAngle;
        back.changeDirectionDuration = changeDirectionDuration;
        back.changeDirectionEase = changeDirectionEase;
        return bullet;
    }
}
