using System.Numerics;
using System.Runtime.CompilerServices;

namespace Nimbrel.Engine;

/// <summary>Where an object stands: position, rotation in degrees (positive turns counter-clockwise) and scale, in its parent's space.</summary>
public sealed class Transform
{
    // Thousands of these are read and moved in every frame: what that needs lies side by side, and the matrix last.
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
            // A root that only moves keeps the rest of its matrix.
            world.Translation = value;
            if (Children is not null) MarkChildrenDirty();
        }
    }

    /// <summary>Degrees; all turns count, so 720 stays 720.</summary>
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

    /// <summary>Local space to world space.</summary>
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
            if (Parent is not { } above) return localRotation;
            return above.Rotation + (above.IsMirrored ? -localRotation : localRotation);
        }
        set => LocalRotation = Parent is { } above ? above.InverseTransformRotation(value) : value;
    }

    /// <summary>The product of all scales from the root down; exact as long as no turned object stands below an unevenly scaled one.</summary>
    public Vector2 WorldScale => Parent is { } parent ? parent.WorldScale * localScale : localScale;

    /// <summary>The unit vector of the object's own up axis in the world.</summary>
    public Vector2 Up
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Rotation * (MathF.PI / 180f));
            return new Vector2(-sin, cos);
        }
        set => Rotation = MathF.Atan2(-value.X, value.Y) * (180f / MathF.PI);
    }

    /// <summary>The unit vector of the object's own right axis in the world.</summary>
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

    /// <summary>The rotation that a child needs to stand at this one in the world.</summary>
    public float InverseTransformRotation(float rotation) => IsMirrored ? Rotation - rotation : rotation - Rotation;

    /// <summary>Turns and scales a vector into the world without moving it.</summary>
    public Vector2 TransformVector(Vector2 local) => Vector2.TransformNormal(local, World);

    public Vector2 InverseTransformVector(Vector2 vector) =>
        Matrix3x2.Invert(World, out var inverse) ? Vector2.TransformNormal(vector, inverse) : Vector2.Zero;

    /// <summary>Sets place and direction in one step.</summary>
    public void SetPositionAndRotation(Vector2 position, float rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    /// <summary>Turns the up axis toward a direction by no more than this, and never past it.</summary>
    public void RotateToward(Vector2 direction, float atMostDegrees) =>
        Rotation += Math.Clamp(Up.AngleTo(direction), -atMostDegrees, atMostDegrees);

    /// <summary>Moves the object by this much in the world.</summary>
    internal void MoveBy(Vector2 by) => LocalPosition += Parent is { } parent ? parent.InverseTransformVector(by) : by;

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
