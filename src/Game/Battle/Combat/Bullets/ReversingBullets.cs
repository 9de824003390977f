namespace Vantoria.Battle;

/// <summary>Curls while it slows down, stops and flies back.</summary>
public abstract class ReversingBullet : SteeredBullet
{
    public float reverseDelay = 1f;

    /// <summary>Seconds from full speed ahead to full speed back.</summary>
    public float reverseDuration = 1f;

    public Curve reverseEase = Curve.EaseInOut;

    /// <summary>Degrees a second.</summary>
    public float rotateSpeed = 15f;

    protected internal override void TakeSettingsOf(Bullet original)
    {
        var x = (ReversingBullet)original;
        (reverseDelay, reverseDuration, reverseEase, rotateSpeed) = (x.reverseDelay, x.reverseDuration, x.reverseEase, x.rotateSpeed);
    }

    /// <summary>Below 0 on the way back.</summary>
    protected float currentBulletSpeed => bulletSpeed * (1f - 2f * reverseEase.At(PartOf(FlightTime, reverseDelay, reverseDuration)));
}

public class BulletReverse : ReversingBullet
{
    protected override void Steer(float step)
    {
        Transform.Rotation += rotateSpeed * step;
        FlyAhead(currentBulletSpeed);
    }
}

/// <summary>Wobbles from side to side on its curling way out and back.</summary>
public class BulletSineReverse : ReversingBullet
{
    // Goes on from one use to the next, so that the bullets of a volley wobble apart.
    private float currentTime;

    /// <summary>Units to each side of its heading.</summary>
    public float amplitude = 1f;

    public float cyclesPerSecond = 0.5f;

    protected override void Steer(float step)
    {
        Transform.Rotation += rotateSpeed * step;
        var up = Transform.Up;
        var aside = amplitude * (Wave(currentTime) - Wave(currentTime - step));
        rigidbody2D.Velocity = up * currentBulletSpeed + new Vector2(-up.Y, up.X) * (aside / step);
        currentTime += step;
    }

    private float Wave(float time) => MathF.Sin(MathF.Tau * cyclesPerSecond * time);
}

/// <summary>Backs off, then speeds up ahead; on its way it may bend once.</summary>
public class BulletBackThenForward : SteeredBullet
{
    private Vector2 startDirection;
    private Vector2 fireDirection;
    private Vector2 startPosition;
    private Vector2 backWay;
    private bool isBack;

    public float backDistance = 0.5f;
    public float backDuration = 0.15f;
    public Curve backEase = Curve.EaseInOut;

    /// <summary>Degrees by which it misses the way straight back.</summary>
    public float changeBackDirectionAngle;

    /// <summary>Counts from the end of the way back.</summary>
    public float forwardAccelerationDelay;

    public float forwardAccelerationDuration = 0.25f;
    public Curve forwardAccelerationEase = Curve.Linear;

    /// <summary>Counts from the shot.</summary>
    public float changeDirectionDelay = 1f;

    /// <summary>Degrees of the bend; 0 for none.</summary>
    public float changeDirectionAngle;

    public float changeDirectionDuration = 0.25f;
    public Curve changeDirectionEase = Curve.Linear;

    protected internal override void TakeSettingsOf(Bullet original)
    {
        var x = (BulletBackThenForward)original;
        (backDistance, backDuration, backEase, changeBackDirectionAngle) = (x.backDistance, x.backDuration, x.backEase, x.changeBackDirectionAngle);
        forwardAccelerationDelay = x.forwardAccelerationDelay;
        forwardAccelerationDuration = x.forwardAccelerationDuration;
        forwardAccelerationEase = x.forwardAccelerationEase;
        changeDirectionDelay = x.changeDirectionDelay;
        changeDirectionAngle = x.changeDirectionAngle;
        changeDirectionDuration = x.changeDirectionDuration;
        changeDirectionEase = x.changeDirectionEase;
    }

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        startDirection = fireDirection = direction;
        startPosition = Transform.Position;
        backWay = -direction.Normalized.Rotated(changeBackDirectionAngle);
        isBack = false;
    }

    protected override void Steer(float step)
    {
        if (changeDirectionAngle != 0f) Bend();
        if (isBack)
        {
            var part = PartOf(FlightTime - backDuration, forwardAccelerationDelay, forwardAccelerationDuration);
            rigidbody2D.Velocity = fireDirection.Normalized * (bulletSpeed * forwardAccelerationEase.At(part));
            return;
        }
        FlyTo(startPosition + backWay * (backDistance * backEase.At(PartOf(FlightTime, 0f, backDuration))), step);
        isBack = FlightTime >= backDuration;
    }

    private void Bend()
    {
        var bent = changeDirectionEase.At(PartOf(FlightTime, changeDirectionDelay, changeDirectionDuration));
        var direction = Vector2.Lerp(startDirection, startDirection.Rotated(changeDirectionAngle), bent);
        if (direction == fireDirection) return;
        Transform.Up = fireDirection = direction;
    }
}
