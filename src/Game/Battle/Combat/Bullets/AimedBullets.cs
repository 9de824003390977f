namespace Vantoria.Battle;

/// <summary>Base class for bullets that wait at <see cref="preparedPos"/>, then fly at their target.</summary>
public abstract class PreparedBullet : SteeredBullet
{
    private Vector2 startPosition;
    private Vector2 flightVelocity;
    private bool isPrepared;
    private bool hasAimed;

    /// <summary>World position at which the bullet pauses before it attacks.</summary>
    public Vector2 preparedPos;

    public float moveToPreparedPosDuration = 0.5f;

    /// <summary>Seconds that the bullet pauses at <see cref="preparedPos"/>.</summary>
    public float preparedTime = 1f;

    public void FireWithPreparedPos(Vector2 direction, Vector2 preparedPos)
    {
        this.preparedPos = preparedPos;
        Fire(direction);
    }

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        rigidbody2D.Velocity = Vector2.Zero;
        startPosition = Transform.Position;
        isPrepared = hasAimed = false;
    }

    /// <summary>Returns the completed fraction of the path to <see cref="preparedPos"/>.</summary>
    private protected abstract float MoveProgress(float timeFraction);

    /// <summary>Returns the speed multiplier at the given number of seconds after aiming.</summary>
    private protected virtual float SpeedFactor(float sinceAim) => 1f;

    protected override void Steer(float step)
    {
        if (!isPrepared)
        {
            FlyTo(Vector2.Lerp(startPosition, preparedPos, MoveProgress(ProgressOf(FlightTime, 0f, moveToPreparedPosDuration))), step);
            isPrepared = FlightTime >= moveToPreparedPosDuration;
            return;
        }
        var sinceAim = FlightTime - moveToPreparedPosDuration - preparedTime;
        if (sinceAim <= 0f)
        {
            rigidbody2D.Velocity = Vector2.Zero;
            return;
        }
        if (!hasAimed)
        {
            hasAimed = true;
            var direction = target.IsAlive() ? (target.Transform.Position - Transform.Position).Normalized : Transform.Up;
            flightVelocity = direction * bulletSpeed;
        }
        rigidbody2D.Velocity = flightVelocity * SpeedFactor(sinceAim);
    }
}

public class AimBullet : PreparedBullet
{
    public Ease moveToPreparedPosEase = Ease.Linear;

    private protected override float MoveProgress(float timeFraction) => moveToPreparedPosEase.At(timeFraction);
}

/// <summary>Bullet that moves to its <see cref="PreparedBullet.preparedPos"/> with an easing curve, and can accelerate after aiming.</summary>
public class AimBulletAdvanced : PreparedBullet
{
    public Curve moveToPreparedPosEase = Curve.Linear;
    public float flyToTargetAccelerationDuration = 1f;
    public Curve flyToTargetAccelerationEase = Curve.One;

    private protected override float MoveProgress(float timeFraction) => moveToPreparedPosEase.At(timeFraction);

    private protected override float SpeedFactor(float sinceAim) =>
        flyToTargetAccelerationEase.At(ProgressOf(sinceAim, 0f, flyToTargetAccelerationDuration));
}

/// <summary>Bullet that flies straight, pauses, and then flies at its target's current position.</summary>
public class AimBulletV2 : SteeredBullet
{
    private bool hasAimed;

    /// <summary>Seconds that the bullet flies straight before it pauses to aim.</summary>
    public float aimDelay = 1f;

    /// <summary>Seconds that the bullet stands still after <see cref="aimDelay"/>, before it aims. 0 to aim without stopping.</summary>
    public float idleAfterAimDelayDuration = 1f;

    public float multiBulletSpeedAfterAim = 1f;

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        hasAimed = false;
    }

    protected override void Steer(float step)
    {
        if (hasAimed || FlightTime <= aimDelay) return;
        if (idleAfterAimDelayDuration > 0f) rigidbody2D.Velocity = Vector2.Zero;
        if (FlightTime <= aimDelay + idleAfterAimDelayDuration) return;
        hasAimed = true;
        if (!target.IsAlive()) return;
        var speed = bulletSpeed * bulletSpeedModifier * multiBulletSpeedAfterAim;
        rigidbody2D.Velocity = (target.Transform.Position - Transform.Position).Normalized * speed;
    }
}
