using System.Numerics;
using System.Runtime.CompilerServices;

namespace Nimbrel.Engine;

/// <summary>Position, rotation and scale of an object relative to its parent. Rotations are in degrees, counter-clockwise.</summary>
public sealed class Transform
{
    // Keep the matrix last, so that one cache line holds all smaller fields. The runtime keeps fields whose type is a struct in this order.
    private float localRotation;
    private bool dirty = true;
    private Vector2 localPosition;
    private Vector2 localScale = Vector2.One;
    private Matrix3x2 world = Matrix3x2.Identity;

    internal List<SceneObject>? Children;

    internal Transform(SceneObject owner) => Object = owner;

    public SceneObject Object { get; }

    public Transform? Parent { get; internal set; }

    public Vector2 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            if (dirty) return;
            if (Parent is not null)
            {
                MarkDirty();
                return;
            }
            // If a root object is only moved, the rest of its matrix remains valid.
            world.Translation = value;
            if (Children is not null) MarkChildrenDirty();
        }
    }

    /// <summary>Rotation in degrees. Full turns are kept, so 720 stays 720.</summary>
    public float LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            if (!dirty) MarkDirty();
        }
    }

    public Vector2 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            if (!dirty) MarkDirty();
        }
    }

    /// <summary>Matrix from local space to world space.</summary>
    public ref readonly Matrix3x2 World
    {
        get
        {
            if (dirty) Refresh();
            return ref world;
        }
    }

    public Vector2 Position
    {
        get
        {
            if (Parent is null) return localPosition;
            return World.Translation;
        }
        set => LocalPosition = Parent is { } parent ? parent.InverseTransformPoint(value) : value;
    }

    public float Rotation
    {
        get
        {
            if (Parent is not { } parent) return localRotation;
            return parent.Rotation + (parent.IsMirrored ? -localRotation : localRotation);
        }
        set => LocalRotation = Parent is { } parent ? parent.InverseTransformRotation(value) : value;
    }

    /// <summary>Scale in world space. Not exact for a rotated object inside a non-uniformly scaled one.</summary>
    public Vector2 WorldScale => Parent is { } parent ? parent.WorldScale * localScale : localScale;

    /// <summary>Unit vector of the object's up axis in world space.</summary>
    public Vector2 Up
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Rotation * (MathF.PI / 180f));
            return new Vector2(-sin, cos);
        }
        set => Rotation = MathF.Atan2(-value.X, value.Y) * (180f / MathF.PI);
    }

    /// <summary>Unit vector of the object's right axis in world space.</summary>
    public Vector2 Right
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Rotation * (MathF.PI / 180f));
            return new Vector2(cos, sin);
        }
        set => Rotation = MathF.Atan2(value.Y, value.X) * (180f / MathF.PI);
    }

    private bool IsMirrored => WorldScale is var s && s.X * s.Y < 0f;

    public Vector2 TransformPoint(Vector2 local) => Vector2.Transform(local, World);

    public Vector2 InverseTransformPoint(Vector2 point) =>
        Matrix3x2.Invert(World, out var inverse) ? Vector2.Transform(point, inverse) : Vector2.Zero;

    /// <summary>Converts a rotation from world space to local space.</summary>
    public float InverseTransformRotation(float rotation) => IsMirrored ? Rotation - rotation : rotation - Rotation;

    /// <summary>Converts a direction or offset from local to world space. The object's position does not affect it.</summary>
    public Vector2 TransformVector(Vector2 local) => Vector2.TransformNormal(local, World);

    public Vector2 InverseTransformVector(Vector2 vector) =>
        Matrix3x2.Invert(World, out var inverse) ? Vector2.TransformNormal(vector, inverse) : Vector2.Zero;

    /// <summary>Sets the position and rotation in world space.</summary>
    public void SetPositionAndRotation(Vector2 position, float rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    /// <summary>Rotates the up axis towards a direction by at most the given number of degrees.</summary>
    public void RotateToward(Vector2 direction, float atMostDegrees) =>
        Rotation += Math.Clamp(Up.AngleTo(direction), -atMostDegrees, atMostDegrees);

    /// <summary>Moves the object by an offset in world space.</summary>
    internal void MoveBy(Vector2 offset) => LocalPosition += Parent is { } parent ? parent.InverseTransformVector(offset) : offset;

    internal void MarkDirty()
    {
        dirty = true;
        if (Children is not null) MarkChildrenDirty();
    }

    private void MarkChildrenDirty()
    {
        for (var i = 0; i < Children!.Count; i++)
        {
            var child = Children[i].Transform;
            if (!child.dirty) child.MarkDirty();
        }
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Refresh()
    {
        Matrix3x2 local;
        if (localRotation == 0f)
        {
            local = new Matrix3x2(localScale.X, 0f, 0f, localScale.Y, localPosition.X, localPosition.Y);
        }
        else
        {
            var (sin, cos) = MathF.SinCos(localRotation * (MathF.PI / 180f));
            local = new Matrix3x2(
                cos * localScale.X, sin * localScale.X,
                -sin * localScale.Y, cos * localScale.Y,
                localPosition.X, localPosition.Y);
        }
        world = Parent is { } parent ? local * parent.World : local;
        dirty = false;
    }
}
