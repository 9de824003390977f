namespace Vantoria.Battle;

/// <summary>
/// Base class for bullets that change their direction or speed in flight. They do so in physics steps instead of using tweens or coroutines. The path
/// is therefore the same at any frame rate, and thousands of bullets create no garbage.
/// </summary>
public abstract class SteeredBullet : BulletNormal
{
    private bool isFiring;

    // Sum of the durations of all physics steps since the shot. Counting the steps is not enough, because slow motion shortens them. A double,
    // because a float's rounding errors would delay the end of the flight.
    private double flightTime;

    /// <summary>Seconds from the shot to the end of the current physics step.</summary>
    protected float FlightTime => (float)flightTime;

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        isFiring = true;
        flightTime = 0.0;
    }

    /// <summary>Called before each physics step to set the velocity for it.</summary>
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
        // Active is the bullet's own state. It stays true if only a parent was deactivated, and the bullet is then still in flight.
        isFiring &= Object.Active;
    }

    protected void FlyAhead(float speed) => rigidbody2D.Velocity = Transform.Up * speed;

    /// <summary>
    /// Sets the velocity so that the bullet reaches the point in this physics step. Setting the position instead would skip collisions on the way.
    /// </summary>
    protected void FlyTo(Vector2 point, float step) => rigidbody2D.Velocity = (point - Transform.Position) / step;

    /// <summary>Returns the progress of a delayed change, from 0 to 1.</summary>
    protected static float ProgressOf(float time, float delay, float duration)
    {
        if (time <= delay) return 0f;
        return time >= delay + duration ? 1f : (time - delay) / duration;
    }
}
