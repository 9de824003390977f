using System.Numerics;

namespace Nimbrel.Engine;

public enum BodyKind
{
    /// <summary>The body moves only at its own velocity and ignores forces.</summary>
    Kinematic,

    /// <summary>The body is affected by gravity and forces.</summary>
    Dynamic,
}

public enum ForceMode
{
    /// <summary>A force that acts during the next physics step.</summary>
    Force,

    /// <summary>A push that changes the velocity immediately.</summary>
    Impulse,
}

/// <summary>Moves its object by velocity. Setting the object's position directly skips contacts along the way.</summary>
public sealed class Body : Component
{
    private Vector2 pendingForce;
    private Vector2 physicsPosition;

    internal int Slot = -1;

    /// <summary>Offset by which the current physics step moved the object.</summary>
    internal Vector2 Displacement;

    /// <summary>Velocity in units per second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Angular velocity in degrees per second, counter-clockwise.</summary>
    public float AngularVelocity { get; set; }

    public BodyKind Kind { get; set; }

    /// <summary>Factor for <see cref="Contacts.Gravity"/>. Has no effect on kinematic bodies.</summary>
    public float GravityScale { get; set; } = 1f;

    public float Mass { get; set; } = 1f;

    /// <summary>Pushes a dynamic body. Has no effect on a kinematic one.</summary>
    public void AddForce(Vector2 force, ForceMode mode = ForceMode.Force)
    {
        if (Kind != BodyKind.Dynamic) return;
        if (mode == ForceMode.Impulse) Velocity += force / Mass;
        else pendingForce += force;
    }

    public Tween DoVelocity(Vector2 end, float duration) =>
        Tweens.To(this, static x => x.Velocity, static (x, v) => x.Velocity = v, end, duration);

    // Colliders that were enabled before this body was added have no reference to it yet.
    protected internal override void OnWake() => Collider.UpdateBodies(Object);

    protected internal override void OnEnabled() => Contacts.Add(this);

    protected internal override void OnDisabled()
    {
        Contacts.Remove(this);
        Displacement = pendingForce = Vector2.Zero;
    }

    internal void Step(float seconds)
    {
        if (Kind == BodyKind.Dynamic)
        {
            Velocity += (Contacts.Gravity * GravityScale + pendingForce / Mass) * seconds;
            pendingForce = Vector2.Zero;
        }
        Displacement = Velocity * seconds;
        if (Displacement != Vector2.Zero) Transform.MoveBy(Displacement);
        if (AngularVelocity != 0f) Transform.Rotation += AngularVelocity * seconds;
    }

    /// <summary>Moves the object to where it will be after the given number of seconds. <see cref="RestorePosition"/> moves it back.</summary>
    internal void Extrapolate(float seconds)
    {
        physicsPosition = Transform.LocalPosition;
        if (Velocity != Vector2.Zero) Transform.MoveBy(Velocity * seconds);
    }

    internal void RestorePosition()
    {
        if (Transform.LocalPosition != physicsPosition) Transform.LocalPosition = physicsPosition;
    }
}
