namespace Vantoria.Battle;

/// <summary>Takes up a position, waits there, and flies to where its target is then; without a target it flies where it faces.</summary>
public abstract class PreparedBullet : SteeredBullet
{
    private Vector2 startPosition;
    private Vector2 flight;
    private bool isPrepared;
    private bool hasAimed;

    /// <summary>Where the bullet goes before it flies.</summary>
    public Vector2 preparedPos;

    public float moveToPreparedPosDuration = 0.5f;

    /// <summary>Seconds of rest at that place.</summary>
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

    /// <summary>How much of the way to the prepared place is done at this part of the time.</summary>
    private protected abstract float MoveAt(float part);

    /// <summary>The part of its speed that it has so long after it took aim.</summary>
    private protected virtual float SpeedAt(float sinceAim) => 1f;

    protected override void Steer(float step)
    {
        if (!isPrepared)
        {
            FlyTo(Vector2.Lerp(startPosition, preparedPos, MoveAt(PartOf(FlightTime, 0f, moveToPreparedPosDuration))), step);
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
            flight = direction * bulletSpeed;
        }
        rigidbody2D.Velocity = flight * SpeedAt(sinceAim);
    }
}

public class AimBullet : PreparedBullet
{
    public Ease moveToPreparedPosEase = Ease.Linear;

    private protected override float MoveAt(float part) => moveToPreparedPosEase.At(part);
}

/// <summary>Moves by a curve, and may gather speed after it took aim.</summary>
public class AimBulletAdvanced : PreparedBullet
{
    public Curve moveToPreparedPosEase = Curve.Linear;
    public float flyToTargetAccelerationDuration = 1f;
    public Curve flyToTargetAccelerationEase = Curve.One;

    private protected override float MoveAt(float part) => moveToPreparedPosEase.At(part);

    private protected override float SpeedAt(float sinceAim) => flyToTargetAccelerationEase.At(PartOf(sinceAim, 0f, flyToTargetAccelerationDuration));
}

/// <summary>Flies straight, stops, and then flies to where its target is; without a target it stays where it stopped.</summary>
public class AimBulletV2 : SteeredBullet
{
    private bool hasAimed;

    /// <summary>Seconds of straight flight.</summary>
    public float aimDelay = 1f;

    /// <summary>Seconds of rest; at 0 it does not stop.</summary>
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
