using System.Numerics;

namespace Nimbrel.Engine;

public enum BodyKind
{
    /// <summary>Flies as its velocities say and minds no force.</summary>
    Kinematic,

    /// <summary>Falls and can be pushed.</summary>
    Dynamic,
}

public enum ForceMode
{
    /// <summary>A push that lasts for one physics step.</summary>
    Force,

    /// <summary>A knock that changes the velocity at once.</summary>
    Impulse,
}

/// <summary>
/// Carries its object, and the colliders on it and below it, by velocity. What moves this way touches everything on its way;
/// a position set in any other way is a jump and keeps the velocity.
/// </summary>
public sealed class Body : Component
{
    private Vector2 push;
    private Vector2 standing;

    internal int Slot = -1;

    /// <summary>How far the running physics step carried the object.</summary>
    internal Vector2 Moved;

    /// <summary>Units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Degrees a second, counter-clockwise.</summary>
    public float AngularVelocity { get; set; }

    public BodyKind Kind { get; set; }

    /// <summary>How much of <see cref="Contacts.Gravity"/> pulls at a dynamic body.</summary>
    public float GravityScale { get; set; } = 1f;

    public float Mass { get; set; } = 1f;

    /// <summary>Pushes a dynamic body; a kinematic one minds it not.</summary>
    public void AddForce(Vector2 force, ForceMode mode = ForceMode.Force)
    {
        if (Kind != BodyKind.Dynamic) return;
        if (mode == ForceMode.Impulse) Velocity += force / Mass;
        else push += force;
    }

    public Tween DoVelocity(Vector2 end, float duration) =>
        Tweens.To(this, static x => x.Velocity, static (x, v) => x.Velocity = v, end, duration);

    // Colliders that were at work before this body came learn who carries them.
    protected internal override void OnWake() => Collider.FindCarriers(Object);

    protected internal override void OnEnabled() => Contacts.Add(this);

    protected internal override void OnDisabled()
    {
        Contacts.Remove(this);
        Moved = push = Vector2.Zero;
    }

    internal void Step(float seconds)
    {
        if (Kind == BodyKind.Dynamic)
        {
            Velocity += (Contacts.Gravity * GravityScale + push / Mass) * seconds;
            push = Vector2.Zero;
        }
        Moved = Velocity * seconds;
        if (Moved != Vector2.Zero) Transform.MoveBy(Moved);
        if (AngularVelocity != 0f) Transform.Rotation += AngularVelocity * seconds;
    }

    /// <summary>Puts the object where it will be in so many seconds, until <see cref="ComeBack"/>.</summary>
    internal void RunAhead(float seconds)
    {
        standing = Transform.LocalPosition;
        if (Velocity != Vector2.Zero) Transform.MoveBy(Velocity * seconds);
    }

    internal void ComeBack()
    {
        if (Transform.LocalPosition != standing) Transform.LocalPosition = standing;
    }
}
