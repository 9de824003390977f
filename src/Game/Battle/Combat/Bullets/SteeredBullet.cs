namespace Vantoria.Battle;

/// <summary>
/// A bullet that goes on steering after it was fired. It counts its time in physics steps and needs no tweens or routines:
/// thousands fly without garbage, a shot takes the same way at any frame rate, and nothing of it outlives the bullet.
/// </summary>
public abstract class SteeredBullet : BulletNormal
{
    private bool isFiring;

    // Added up step by step, since slow time makes steps shorter in mid-flight; in double, so that a thousand of them still end on time.
    private double flightTime;

    /// <summary>Seconds since the shot, at the end of the physics step that begins.</summary>
    protected float FlightTime => (float)flightTime;

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        isFiring = true;
        flightTime = 0.0;
    }

    /// <summary>Sets the way for the physics step that begins.</summary>
    protected abstract void Steer(float step);

    protected sealed override void OnPhysicsStep()
    {
        if (!isFiring) return;
        flightTime += Time.PhysicsStep;
        Steer(Time.PhysicsStep);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Hidden together with what carries it, it is still under way.
        isFiring &= Object.Active;
    }

    protected void FlyAhead(float speed) => rigidbody2D.Velocity = Transform.Up * speed;

    /// <summary>
    /// Reaches a point within this one step. It hits what stands in its way and is drawn smoothly, which a set position would not give.
    /// </summary>
    protected void FlyTo(Vector2 point, float step) => rigidbody2D.Velocity = (point - Transform.Position) / step;

    /// <summary>How much of a change is over (0 to 1) that begins after a delay.</summary>
    protected static float PartOf(float time, float delay, float duration)
    {
        if (time <= delay) return 0f;
        return time >= delay + duration ? 1f : (time - delay) / duration;
    }
}
