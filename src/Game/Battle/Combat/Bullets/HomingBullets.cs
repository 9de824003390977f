namespace Vantoria.Battle;

public enum HomingType
{
    /// <summary>The bullet overshoots the target and curves back.</summary>
    Stupid = 0,

    Exactly = 1,
}

/// <summary>Base class for bullets that steer towards a living target.</summary>
public abstract class TargetSeekingBullet : SteeredBullet
{
    /// <summary>Turn rate in degrees per second.</summary>
    public float turnSpeed;

    protected bool HasTarget => target.IsAlive();

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        rigidbody2D.Velocity = direction.Normalized * bulletSpeed;
    }

    protected Vector2 OffsetToTarget => target!.Transform.Position - Transform.Position;

    /// <summary>Keeps the velocity and points the bullet in its direction of flight.</summary>
    protected void FlyStraight()
    {
        rigidbody2D.AngularVelocity = 0f;
        if (rigidbody2D.Velocity != Vector2.Zero) Transform.Up = rigidbody2D.Velocity;
    }

    protected static float MoveToward(float from, float to, float maxDelta) => from + Math.Clamp(to - from, -maxDelta, maxDelta);
}

public class HomingBullet : TargetSeekingBullet
{
    public float delayHoming;
    public HomingType homingType;

    protected override void Steer(float step)
    {
        if (FlightTime <= delayHoming || !HasTarget)
        {
            FlyStraight();
            return;
        }
        var up = Transform.Up;
        var direction = OffsetToTarget;
        rigidbody2D.Velocity = up * bulletSpeed;
        if (homingType == HomingType.Exactly) Transform.RotateToward(direction, turnSpeed * step);
        // Do not normalise the direction: its length makes the bullet turn faster towards a distant target.
        else rigidbody2D.AngularVelocity = turnSpeed * (up.X * direction.Y - up.Y * direction.X);
    }
}

/// <summary>Homing bullet that explodes on impact. The explosion damages everything nearby, including the object that was hit.</summary>
public class HomingBulletExplosion : HomingBullet
{
    private readonly List<Collider> nearby = [];

    public float explosionRadius = 2f;
    public float explosionDamageMultiplier = 0.5f;

    protected override void OnTakeDamageToOther(Collider other, Damageable damageable)
    {
        Contacts.FindInCircle(Transform.Position, explosionRadius, 1 << other.Object.Layer, nearby);
        foreach (var collider in nearby)
        {
            if (collider.Object.GetInParents<Damageable>() is not { } hit) continue;
            var splash = damageMessage!.Clone();
            splash.physicDamage *= explosionDamageMultiplier;
            Send(splash, hit);
        }
    }
}

/// <summary>Homing bullet that speeds up while its target is ahead.</summary>
public class HomingBulletAdvanced : TargetSeekingBullet
{
    private float speedSmooth;

    public HomingBulletAdvanced() => turnSpeed = 250f;

    public float delayHoming;

    /// <summary>Maximum angle to either side, in degrees, at which the target counts as ahead.</summary>
    public float sightAngle = 20f;

    public float increaseSpeedInSight = 4f;

    /// <summary>Acceleration in units per second squared.</summary>
    public float changeSpeedSpeed = 50f;

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        speedSmooth = bulletSpeed;
    }

    protected override void Steer(float step)
    {
        if (FlightTime <= delayHoming || !HasTarget)
        {
            FlyStraight();
            return;
        }
        var direction = OffsetToTarget;
        var isInSight = MathF.Abs(Transform.Up.AngleTo(direction)) <= sightAngle;
        speedSmooth = MoveToward(speedSmooth, isInSight ? bulletSpeed * increaseSpeedInSight : bulletSpeed, changeSpeedSpeed * step);
        Transform.RotateToward(direction, turnSpeed * step);
        FlyAhead(speedSmooth);
    }
}

/// <summary>Homing bullet that flies straight, swings sideways towards its target, and then homes in.</summary>
public class HomingBulletSwing : TargetSeekingBullet
{
    private const float AlignedDistanceX = 1f;

    private float speedSmooth;
    private bool isHoming;

    public HomingBulletSwing() => turnSpeed = 250f;

    public float delaySwing = 0.5f;
    public float swingDuration = 0.2f;

    /// <summary>After its straight flight, the bullet accelerates to this multiple of its initial speed.</summary>
    public float increaseSpeed = 4f;

    /// <summary>Acceleration in units per second squared.</summary>
    public float changeSpeedSpeed = 50f;

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        speedSmooth = bulletSpeed;
        isHoming = false;
    }

    protected override void Steer(float step)
    {
        if (FlightTime <= delaySwing)
        {
            FlyStraight();
            return;
        }
        if (HasTarget)
        {
            var direction = OffsetToTarget;
            isHoming |= MathF.Abs(direction.X) <= AlignedDistanceX || FlightTime >= delaySwing + swingDuration;
            Transform.RotateToward(isHoming ? direction : new Vector2(direction.X >= 0f ? 1f : -1f, 0f), turnSpeed * step);
        }
        speedSmooth = MoveToward(speedSmooth, bulletSpeed * increaseSpeed, changeSpeedSpeed * step);
        FlyAhead(speedSmooth);
    }
}

/// <summary>Homing bullet that weaves from side to side.</summary>
public class HomingBulletSine : TargetSeekingBullet
{
    private Vector2 moveDirection = Vector2.UnitY;
    private float finalStartAngle;
    private bool playedStartHomingVfx;

    public HomingBulletSine() => turnSpeed = 250f;

    public float delayHoming;
    public HomingType homingType = HomingType.Exactly;

    /// <summary>Effect that plays when homing begins. Its object is part of the bullet and inactive until then.</summary>
    public ParticleEmitter? startHomingVfx;

    public float delayIncreaseBulletSpeed;
    public float increaseBulletSpeed;
    public float delaySine;

    /// <summary>Angular frequency of the weaving, in radians per second.</summary>
    public float frequency = 5f;

    /// <summary>Despite the name, the maximum angle of the weaving, in degrees.</summary>
    public float startAngle = 45f;

    /// <summary>True to choose at random whether each bullet first weaves to the left or to the right.</summary>
    public bool randomMirrorStartAngle;

    private bool IsHoming => FlightTime > delayHoming;
    private bool IsSine => FlightTime > delaySine;
    private float FinalBulletSpeed => (bulletSpeed + (FlightTime > delayIncreaseBulletSpeed ? increaseBulletSpeed : 0f)) * bulletSpeedModifier;

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        moveDirection = direction.Normalized;
        finalStartAngle = randomMirrorStartAngle && Rng.Range(0, 2) == 0 ? -startAngle : startAngle;
        playedStartHomingVfx = false;
        if (startHomingVfx is not null) startHomingVfx.Object.Active = false;
    }

    protected override void Steer(float step)
    {
        if (IsHoming && HasTarget) moveDirection = RotateHeading(OffsetToTarget, turnSpeed * step);
        var direction = IsSine ? moveDirection.Rotated(finalStartAngle * MathF.Sin((FlightTime - delaySine) * frequency)) : moveDirection;
        Transform.Up = direction;
        rigidbody2D.Velocity = direction * FinalBulletSpeed;
        if (IsHoming && !playedStartHomingVfx) PlayStartHoming();
    }

    private Vector2 RotateHeading(Vector2 direction, float degrees)
    {
        if (homingType == HomingType.Exactly) return moveDirection.RotatedToward(direction, degrees);
        return moveDirection.Rotated(moveDirection.AngleTo(direction) >= 0f ? degrees : -degrees);
    }

    private void PlayStartHoming()
    {
        playedStartHomingVfx = true;
        if (startHomingVfx is null) return;
        startHomingVfx.Object.Active = true;
        startHomingVfx.Play();
    }
}
