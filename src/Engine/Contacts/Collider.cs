using System.Numerics;
using System.Runtime.CompilerServices;

namespace Nimbrel.Engine;

/// <summary>A shape that detects contacts, once <see cref="Contacts.SetLayersCollide"/> has enabled them for its layer.</summary>
public abstract class Collider : Component
{
    private static readonly List<Collider> Buffer = [];

    // A circle has a half size of 0, a box has a radius of 0.
    private protected Vector2 HalfSize;
    private protected float CircleRadius;

    private Transform? cachedTransform;
    private Body? cachedBody;

    /// <summary>Index of this collider in the list of its layer.</summary>
    internal int Slot = -1;

    internal int ListedLayer;

    /// <summary>A new ID each time the collider is enabled, so that its contacts are reported again.</summary>
    internal int ContactId;

    /// <summary>Offset from the object's position, in local space.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>The body that moves this collider, found on its object or the nearest ancestor.</summary>
    public Body? Body => cachedBody.IsAlive() ? cachedBody : HasObject ? Object.GetInParents<Body>() : null;

    protected internal override void OnEnabled()
    {
        cachedTransform = Transform;
        cachedBody = Object.GetInParents<Body>();
        Contacts.Add(this);
    }

    protected internal override void OnDisabled() => Contacts.Remove(this);

    /// <summary>Updates the cached body of all colliders on the given object and its descendants.</summary>
    internal static void UpdateBodies(SceneObject x)
    {
        x.GetAllInChildren(Buffer);
        foreach (var collider in Buffer) collider.cachedBody = collider.Object.GetInParents<Body>();
        Buffer.Clear();
    }

    /// <summary>Returns the shape in world space, including its movement during this physics step.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void GetShape(out Shape shape)
    {
        var transform = cachedTransform!;
        if (transform.Parent is not null || HalfSize != Vector2.Zero || Offset != Vector2.Zero)
        {
            GetTransformedShape(out shape);
            return;
        }
        // Fast path for the most common shape: a circle at the position of a root object.
        Unsafe.SkipInit(out shape);
        var scale = Vector2.Abs(transform.LocalScale);
        shape.Center = transform.LocalPosition;
        shape.HalfSize = Vector2.Zero;
        shape.CircleRadius = shape.BoundingRadius = CircleRadius * MathF.Max(scale.X, scale.Y);
        shape.Displacement = cachedBody is null ? Vector2.Zero : cachedBody.Displacement;
    }

    /// <summary>Like <see cref="GetShape"/>, but without stretching the shape along the movement of this physics step.</summary>
    internal void GetStaticShape(out Shape shape)
    {
        GetShape(out shape);
        shape.Displacement = Vector2.Zero;
    }

    private void GetTransformedShape(out Shape shape)
    {
        ref readonly var world = ref cachedTransform!.World;
        var right = new Vector2(world.M11, world.M12);
        var scale = new Vector2(right.Length(), new Vector2(world.M21, world.M22).Length());
        shape.Center = Vector2.Transform(Offset, world);
        shape.HalfSize = HalfSize * scale;
        shape.Right = scale.X > 0f ? right / scale.X : Vector2.UnitX;
        shape.CircleRadius = CircleRadius * MathF.Max(scale.X, scale.Y);
        shape.BoundingRadius = shape.HalfSize.Length() + shape.CircleRadius;
        shape.Displacement = cachedBody is null ? Vector2.Zero : cachedBody.Displacement;
    }
}

public sealed class CircleCollider : Collider
{
    public CircleCollider() => CircleRadius = 0.5f;

    /// <summary>Radius in local units. It is multiplied by the object's horizontal or vertical scale, whichever is larger.</summary>
    public float Radius
    {
        get => CircleRadius;
        set => CircleRadius = value;
    }
}

public sealed class BoxCollider : Collider
{
    public BoxCollider() => HalfSize = new Vector2(0.5f);

    public Vector2 Size
    {
        get => HalfSize * 2f;
        set => HalfSize = Vector2.Abs(value) / 2f;
    }
}
