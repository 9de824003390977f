namespace Vantoria.Battle;

/// <summary>Base class for bullets that change their direction or speed in flight.</summary>
public abstract class SteeredBullet : BulletNormal
{
    private bool isFiring;

    // A double, because a float's rounding errors would delay the end of the flight.
    private double flightTime;

    /// <summary>Seconds from the shot to the end of the current physics step.</summary>
    protected float FlightTime => (float)flightTime;

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        isFiring = true;
        flightTime = 0.0;
    }

    /// <summary>Sets the velocity for the next physics step.</summary>
    protected abstract void Steer(float step);

    protected sealed override void OnPhysicsStep()
    {
        if (!isFiring) return;
        flightTime += Time.PhysicsStep;
        // Steering in physics steps keeps the path the same at any frame rate.
        Steer(Time.PhysicsStep);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Deactivating the bullet ends its flight. Deactivating only a parent does not.
        isFiring &= Object.Active;
    }

    protected void FlyAhead(float speed) => rigidbody2D.Velocity = Transform.Up * speed;

    /// <summary>Sets a velocity that reaches the point in this step. Setting the position would skip collisions.</summary>
    protected void FlyTo(Vector2 point, float step) => rigidbody2D.Velocity = (point - Transform.Position) / step;

    /// <summary>Returns the progress of a delayed change, from 0 to 1.</summary>
    protected static float ProgressOf(float time, float delay, float duration)
    {
        if (time <= delay) return 0f;
        return time >= delay + duration ? 1f : (time - delay) / duration;
    }
}
