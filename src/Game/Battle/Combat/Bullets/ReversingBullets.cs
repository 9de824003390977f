namespace Vantoria.Battle;

/// <summary>Base class for bullets that fly in a curve, slow down, stop and fly back.</summary>
public abstract class ReversingBullet : SteeredBullet
{
    public float reverseDelay = 1f;

    /// <summary>Seconds from full speed forwards to full speed backwards.</summary>
    public float reverseDuration = 1f;

    public Curve reverseEase = Curve.EaseInOut;

    /// <summary>Turn rate in degrees per second.</summary>
    public float rotateSpeed = 15f;

    protected internal override void RestoreSettings(Bullet prototype)
    {
        var source = (ReversingBullet)prototype;
        (reverseDelay, reverseDuration, reverseEase, rotateSpeed) =
            (source.reverseDelay, source.reverseDuration, source.reverseEase, source.rotateSpeed);
    }

    /// <summary>Speed along the bullet's heading, negative while it flies back.</summary>
    protected float currentBulletSpeed => bulletSpeed * (1f - 2f * reverseEase.At(ProgressOf(FlightTime, reverseDelay, reverseDuration)));
}

public class BulletReverse : ReversingBullet
{
    protected override void Steer(float step)
    {
        Transform.Rotation += rotateSpeed * step;
        FlyAhead(currentBulletSpeed);
    }
}

/// <summary>Reversing bullet that weaves from side to side.</summary>
public class BulletSineReverse : ReversingBullet
{
    // Deliberately not reset when the bullet is reused, so that the bullets of a volley do not weave in step.
    private float currentTime;

    /// <summary>How far the bullet weaves to each side, in world units.</summary>
    public float amplitude = 1f;

    public float cyclesPerSecond = 0.5f;

    protected override void Steer(float step)
    {
        Transform.Rotation += rotateSpeed * step;
        var up = Transform.Up;
        var sidewaysDelta = amplitude * (Wave(currentTime) - Wave(currentTime - step));
        rigidbody2D.Velocity = up * currentBulletSpeed + new Vector2(-up.Y, up.X) * (sidewaysDelta / step);
        currentTime += step;
    }

    private float Wave(float time) => MathF.Sin(MathF.Tau * cyclesPerSecond * time);
}

/// <summary>Bullet that backs up and then accelerates forwards. It can change its direction once during the flight.</summary>
public class BulletBackThenForward : SteeredBullet
{
    private Vector2 startDirection;
    private Vector2 fireDirection;
    private Vector2 startPosition;
    private Vector2 backDirection;
    private bool isBack;

    public float backDistance = 0.5f;
    public float backDuration = 0.15f;
    public Curve backEase = Curve.EaseInOut;

    /// <summary>Degrees by which the backward path is rotated. 0 is straight back.</summary>
    public float changeBackDirectionAngle;

    /// <summary>Seconds that the bullet waits between backing up and accelerating forwards.</summary>
    public float forwardAccelerationDelay;

    public float forwardAccelerationDuration = 0.25f;
    public Curve forwardAccelerationEase = Curve.Linear;

    /// <summary>Seconds from the shot until the direction changes.</summary>
    public float changeDirectionDelay = 1f;

    /// <summary>Degrees by which the direction changes; 0 for no change.</summary>
    public float changeDirectionAngle;

    public float changeDirectionDuration = 0.25f;
    public Curve changeDirectionEase = Curve.Linear;

    protected internal override void RestoreSettings(Bullet prototype)
    {
        var source = (BulletBackThenForward)prototype;
        (backDistance, backDuration, backEase, changeBackDirectionAngle) =
            (source.backDistance, source.backDuration, source.backEase, source.changeBackDirectionAngle);
        forwardAccelerationDelay = source.forwardAccelerationDelay;
        forwardAccelerationDuration = source.forwardAccelerationDuration;
        forwardAccelerationEase = source.forwardAccelerationEase;
        changeDirectionDelay = source.changeDirectionDelay;
        changeDirectionAngle = source.changeDirectionAngle;
        changeDirectionDuration = source.changeDirectionDuration;
        changeDirectionEase = source.changeDirectionEase;
    }

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        startDirection = fireDirection = direction;
        startPosition = Transform.Position;
        backDirection = -direction.Normalized.Rotated(changeBackDirectionAngle);
        isBack = false;
    }

    protected override void Steer(float step)
    {
        if (changeDirectionAngle != 0f) UpdateDirection();
        if (isBack)
        {
            var progress = ProgressOf(FlightTime - backDuration, forwardAccelerationDelay, forwardAccelerationDuration);
            rigidbody2D.Velocity = fireDirection.Normalized * (bulletSpeed * forwardAccelerationEase.At(progress));
            return;
        }
        FlyTo(startPosition + backDirection * (backDistance * backEase.At(ProgressOf(FlightTime, 0f, backDuration))), step);
        isBack = FlightTime >= backDuration;
    }

    private void UpdateDirection()
    {
        var progress = changeDirectionEase.At(ProgressOf(FlightTime, changeDirectionDelay, changeDirectionDuration));
        var direction = Vector2.Lerp(startDirection, startDirection.Rotated(changeDirectionAngle), progress);
        if (direction == fireDirection) return;
        Transform.Up = fireDirection = direction;
    }
}
