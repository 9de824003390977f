using System.Numerics;
using System.Runtime.CompilerServices;

namespace Nimbrel.Engine;

/// <summary>
/// A shape that meets the shapes of other layers, as <see cref="Contacts.SetLayersCollide"/> says. It moves, turns and grows with its object;
/// its object's components hear of its contacts.
/// </summary>
public abstract class Collider : Component
{
    private static readonly List<Collider> Branch = [];

    // The shape is a box with rounded corners: a circle has no box, a box no rounding.
    private protected Vector2 Half;
    private protected float Round;

    private Transform? place;
    private Body? carrier;

    /// <summary>Where it is in the contacts' lists.</summary>
    internal int Slot = -1;

    internal int ListedLayer;

    /// <summary>New each time it is switched on, so that what it touches then counts as entered again.</summary>
    internal int Visit;

    /// <summary>From the object's own place, in its space.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>The body that carries it: on its own object or the nearest parent that has one.</summary>
    public Body? Body => carrier.IsAlive() ? carrier : HasObject ? Object.GetInParents<Body>() : null;

    protected internal override void OnEnabled()
    {
        place = Transform;
        carrier = Object.GetInParents<Body>();
        Contacts.Add(this);
    }

    protected internal override void OnDisabled() => Contacts.Remove(this);

    /// <summary>Looks again for the bodies that carry the colliders on this object and below it.</summary>
    internal static void FindCarriers(SceneObject x)
    {
        x.GetAllInChildren(Branch);
        foreach (var collider in Branch) collider.carrier = collider.Object.GetInParents<Body>();
        Branch.Clear();
    }

    /// <summary>The shape in the world, now. Moved is what its body did in this physics step.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Measure(out Shape shape)
    {
        var at = place!;
        if (at.Parent is not null || Half != Vector2.Zero || Offset != Vector2.Zero)
        {
            MeasureAny(out shape);
            return;
        }
        // Nearly all: a circle around the place of a root object.
        Unsafe.SkipInit(out shape);
        var scale = Vector2.Abs(at.LocalScale);
        shape.Center = at.LocalPosition;
        shape.Half = Vector2.Zero;
        shape.Round = shape.Reach = Round * MathF.Max(scale.X, scale.Y);
        shape.Moved = carrier is null ? Vector2.Zero : carrier.Moved;
    }

    /// <summary>The shape in the world, now, without the way that it came.</summary>
    internal void MeasureStanding(out Shape shape)
    {
        Measure(out shape);
        shape.Moved = Vector2.Zero;
    }

    private void MeasureAny(out Shape shape)
    {
        ref readonly var world = ref place!.World;
        var right = new Vector2(world.M11, world.M12);
        var scale = new Vector2(right.Length(), new Vector2(world.M21, world.M22).Length());
        shape.Center = Vector2.Transform(Offset, world);
        shape.Half = Half * scale;
        shape.Right = scale.X > 0f ? right / scale.X : Vector2.UnitX;
        shape.Round = Round * MathF.Max(scale.X, scale.Y);
        shape.Reach = shape.Half.Length() + shape.Round;
        shape.Moved = carrier is null ? Vector2.Zero : carrier.Moved;
    }
}

public sealed class CircleCollider : Collider
{
    public CircleCollider() => Round = 0.5f;

    /// <summary>Grows with the larger side of the object's scale.</summary>
    public float Radius
    {
        get => Round;
        set => Round = value;
    }
}

public sealed class BoxCollider : Collider
{
    public BoxCollider() => Half = new Vector2(0.5f);

    public Vector2 Size
    {
        get => Half * 2f;
        set => Half = Vector2.Abs(value) / 2f;
    }
}
