namespace Vantoria.Battle;

public enum HomingType
{
    /// <summary>Overshoots and comes round again.</summary>
    Stupid = 0,

    Exactly = 1,
}

/// <summary>Flies straight for a while, then steers to its target for as long as that lives or its own steering lasts.</summary>
public abstract class TargetSeekingBullet : SteeredBullet
{
    /// <summary>Degrees a second.</summary>
    public float turnSpeed;

    /// <summary>Seconds of flight after which it steers no more, so that it can be outrun.</summary>
    public float homingUntil = float.PositiveInfinity;

    protected bool HasTarget => FlightTime <= homingUntil && target.IsAlive();

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        rigidbody2D.Velocity = direction.Normalized * bulletSpeed;
    }

    protected Vector2 WayToTarget => target!.Transform.Position - Transform.Position;

    /// <summary>Faces where it flies.</summary>
    protected void FlyStraight()
    {
        rigidbody2D.AngularVelocity = 0f;
        if (rigidbody2D.Velocity != Vector2.Zero) Transform.Up = rigidbody2D.Velocity;
    }

    protected static float Toward(float from, float to, float atMost) => from + Math.Clamp(to - from, -atMost, atMost);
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
        var way = WayToTarget;
        rigidbody2D.Velocity = up * bulletSpeed;
        if (homingType == HomingType.Exactly) Transform.RotateToward(way, turnSpeed * step);
        // Turns the harder the farther the target is.
        else rigidbody2D.AngularVelocity = turnSpeed * (up.X * way.Y - up.Y * way.X);
    }
}

/// <summary>Every hit splashes what is near on the same layer, the victim included.</summary>
public class HomingBulletExplosion : HomingBullet
{
    private readonly List<Collider> near = [];

    public float explosionRadius = 2f;
    public float explosionDamageMultiplier = 0.5f;

    protected override void OnTakeDamageToOther(Collider other, Damageable damageable)
    {
        Contacts.FindInCircle(Transform.Position, explosionRadius, 1 << other.Object.Layer, near);
        foreach (var collider in near)
        {
            if (collider.Object.GetInParents<Damageable>() is not { } hit) continue;
            var splash = damageMessage!.Clone();
            splash.physicDamage *= explosionDamageMultiplier;
            Send(splash, hit);
        }
    }
}

/// <summary>Speeds up while its target is ahead.</summary>
public class HomingBulletAdvanced : TargetSeekingBullet
{
    private float speedSmooth;

    public HomingBulletAdvanced() => turnSpeed = 250f;

    public float delayHoming;

    /// <summary>A target this many degrees to either side is ahead.</summary>
    public float sightAngle = 20f;

    public float increaseSpeedInSight = 4f;

    /// <summary>Units a second, each second.</summary>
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
        var way = WayToTarget;
        var isInSight = MathF.Abs(Transform.Up.AngleTo(way)) <= sightAngle;
        speedSmooth = Toward(speedSmooth, isInSight ? bulletSpeed * increaseSpeedInSight : bulletSpeed, changeSpeedSpeed * step);
        Transform.RotateToward(way, turnSpeed * step);
        FlyAhead(speedSmooth);
    }
}

/// <summary>Flies straight, swings out to the side where its target is, then homes.</summary>
public class HomingBulletSwing : TargetSeekingBullet
{
    private const float NearEnough = 1f;

    private float speedSmooth;
    private bool isHoming;

    public HomingBulletSwing() => turnSpeed = 250f;

    public float delaySwing = 0.5f;
    public float swingDuration = 0.2f;

    /// <summary>The factor on its speed from the swing on.</summary>
    public float increaseSpeed = 4f;

    /// <summary>Units a second, each second.</summary>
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
            var way = WayToTarget;
            isHoming |= MathF.Abs(way.X) <= NearEnough || FlightTime >= delaySwing + swingDuration;
            Transform.RotateToward(isHoming ? way : new Vector2(way.X >= 0f ? 1f : -1f, 0f), turnSpeed * step);
        }
        speedSmooth = Toward(speedSmooth, bulletSpeed * increaseSpeed, changeSpeedSpeed * step);
        FlyAhead(speedSmooth);
    }
}

/// <summary>Sways around a heading that homes.</summary>
public class HomingBulletSine : TargetSeekingBullet
{
    private Vector2 moveDirection = Vector2.UnitY;
    private float finalStartAngle;
    private bool playedStartHomingVfx;

    public HomingBulletSine() => turnSpeed = 250f;

    public float delayHoming;
    public HomingType homingType = HomingType.Exactly;

    /// <summary>Shows that the homing began; it sits on the bullet, switched off.</summary>
    public ParticleEmitter? startHomingVfx;

    public float delayIncreaseBulletSpeed;
    public float increaseBulletSpeed;
    public float delaySine;

    /// <summary>Radians a second.</summary>
    public float frequency = 5f;

    /// <summary>Degrees to each side.</summary>
    public float startAngle = 45f;

    /// <summary>Lets every second bullet, by chance, sway to the other side first.</summary>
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
        if (IsHoming && HasTarget) moveDirection = Steered(WayToTarget, turnSpeed * step);
        var way = IsSine ? moveDirection.Rotated(finalStartAngle * MathF.Sin((FlightTime - delaySine) * frequency)) : moveDirection;
        Transform.Up = way;
        rigidbody2D.Velocity = way * FinalBulletSpeed;
        if (IsHoming && !playedStartHomingVfx) PlayStartHoming();
    }

    private Vector2 Steered(Vector2 way, float degrees)
    {
        if (homingType == HomingType.Exactly) return moveDirection.RotatedToward(way, degrees);
        return moveDirection.Rotated(moveDirection.AngleTo(way) >= 0f ? degrees : -degrees);
    }

    private void PlayStartHoming()
    {
        playedStartHomingVfx = true;
        if (startHomingVfx is null) return;
        startHomingVfx.Object.Active = true;
        startHomingVfx.Play();
    }
}
