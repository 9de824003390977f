namespace GunSystem.OneForAll;

/// <summary>Burst gun whose homing bullets chase random targets on the screen.</summary>
public class GunHomingOneForAll : GunOneForAll
{
    public int targetLayer;

    /// <summary>True if each bullet gets its own target.</summary>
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

/// <summary>Burst gun that sets the turn rate of <see cref="CurveBullet"/> bullets.</summary>
public class GunOneForAllCurve : GunOneForAll
{
    /// <summary>Turn rate in degrees per second.</summary>
    public float rotateSpeed = 15f;

    protected override Bullet CreateOneBullet(in BulletCreationData data)
    {
        var bullet = base.CreateOneBullet(data);
        if (bullet is CurveBullet curve) curve.rotateSpeed = rotateSpeed;
        return bullet;
    }
}

/// <summary>Burst gun that sets when and how <see cref="BulletReverse"/> bullets turn back.</summary>
public class GunOneForAllReverse : GunOneForAll
{
    public float reverseDelay = 1f;
    public float reverseDuration = 1f;
    public Curve reverseEase = Curve.EaseInOut;

    /// <summary>Turn rate in degrees per second.</summary>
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

/// <summary>Burst gun that sets the flight path of <see cref="BulletBackThenForward"/> bullets.</summary>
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
