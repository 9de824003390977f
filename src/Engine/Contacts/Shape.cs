using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A circle or rotated box in world space, with its motion in the current physics step.</summary>
internal struct Shape
{
    public Vector2 Center;
    public Vector2 Displacement;

    /// <summary>Half the box's size. Zero for a circle.</summary>
    public Vector2 HalfSize;

    /// <summary>Direction of the box's right axis in world space. May be uninitialised for a circle.</summary>
    public Vector2 Right;

    /// <summary>Radius of a circle. 0 for a box.</summary>
    public float CircleRadius;

    /// <summary>Radius of the circle around the centre that contains the whole shape.</summary>
    public float BoundingRadius;

    public static Shape Circle(Vector2 center, float radius) =>
        new() { Center = center, Right = Vector2.UnitX, CircleRadius = radius, BoundingRadius = radius };

    public static Shape Box(Vector2 center, Vector2 size, float angle)
    {
        var half = Vector2.Abs(size) / 2f;
        return new Shape { Center = center, Right = Vector2.UnitX.Rotated(angle), HalfSize = half, BoundingRadius = half.Length() };
    }

    public readonly bool IsBox => HalfSize != Vector2.Zero;

    /// <summary>Returns the axis-aligned box around everything that the shape covers while it moves.</summary>
    public readonly void GetPathBounds(out Vector2 middle, out Vector2 half)
    {
        var motion = Displacement * 0.5f;
        middle = Center - motion;
        half = Vector2.Abs(motion) + new Vector2(CircleRadius);
        if (!IsBox) return;
        var right = Vector2.Abs(Right);
        half += right * HalfSize.X + new Vector2(right.Y, right.X) * HalfSize.Y;
    }

    /// <summary>Returns the point of the shape that is closest to the given point.</summary>
    public readonly Vector2 GetClosestPoint(Vector2 point)
    {
        var away = point - Center;
        if (!IsBox)
        {
            var distance = away.Length();
            return distance <= CircleRadius ? point : Center + away * (CircleRadius / distance);
        }
        var local = Vector2.Clamp(ToLocal(away), -HalfSize, HalfSize);
        return Center + Right * local.X + Up * local.Y;
    }

    /// <summary>True if two moving shapes touch.</summary>
    /// <param name="time">First contact, as a fraction of the motion from 0 to 1.</param>
    public static bool TouchWhileMoving(in Shape a, in Shape b, out float time)
    {
        var from = a.Center - a.Displacement - (b.Center - b.Displacement);
        var motion = a.Displacement - b.Displacement;
        if (!EntersCircle(from, motion, a.BoundingRadius + b.BoundingRadius, out time)) return false;
        if (!a.IsBox && !b.IsBox) return true;
        if (a.IsBox && b.IsBox) return BoxesTouch(a, b, from, motion, out time);
        return a.IsBox
            ? EntersRoundedBox(a.ToLocal(-from), a.ToLocal(-motion), a.HalfSize, b.CircleRadius, out time)
            : EntersRoundedBox(b.ToLocal(from), b.ToLocal(motion), b.HalfSize, a.CircleRadius, out time);
    }

    private readonly Vector2 Up => new(-Right.Y, Right.X);

    private readonly Vector2 ToLocal(Vector2 v) => new(Vector2.Dot(v, Right), Vector2.Dot(v, Up));

    /// <summary>True if a moving point comes within <paramref name="radius"/> of the origin.</summary>
    private static bool EntersCircle(Vector2 from, Vector2 motion, float radius, out float time)
    {
        time = 0f;
        var outside = from.LengthSquared() - radius * radius;
        if (outside <= 0f) return true;
        var towards = -Vector2.Dot(from, motion);
        if (towards <= 0f) return false;
        // Start from the point nearest to the centre, because solving the quadratic equation directly is imprecise for long paths.
        var length = motion.LengthSquared();
        var nearest = towards / length;
        var inside = radius * radius - (from + motion * nearest).LengthSquared();
        if (inside < 0f) return false;
        time = MathF.Max(0f, nearest - MathF.Sqrt(inside / length));
        return time <= 1f;
    }

    /// <summary>True if a moving point comes within <paramref name="radius"/> of a box centred on the origin.</summary>
    private static bool EntersRoundedBox(Vector2 from, Vector2 motion, Vector2 half, float radius, out float time)
    {
        time = 0f;
        var gap = Vector2.Max(Vector2.Abs(from) - half, Vector2.Zero);
        if (gap.LengthSquared() <= radius * radius) return true;
        if (motion == Vector2.Zero) return false;

        // The box grown by the radius consists of two boxes and a circle at each corner.
        time = float.PositiveInfinity;
        if (EntersBox(from, motion, half + new Vector2(radius, 0f), out var enter)) time = enter;
        if (EntersBox(from, motion, half + new Vector2(0f, radius), out enter)) time = MathF.Min(time, enter);
        for (var corner = 0; corner < 4; corner++)
        {
            var centre = new Vector2((corner & 1) == 0 ? half.X : -half.X, (corner & 2) == 0 ? half.Y : -half.Y);
            if (EntersCircle(from - centre, motion, radius, out enter)) time = MathF.Min(time, enter);
        }
        return time <= 1f;
    }

    private static bool EntersBox(Vector2 from, Vector2 motion, Vector2 half, out float time)
    {
        time = 0f;
        var last = 1f;
        return Narrow(from.X, motion.X, half.X, ref time, ref last) && Narrow(from.Y, motion.Y, half.Y, ref time, ref last);
    }

    private static bool BoxesTouch(in Shape a, in Shape b, Vector2 from, Vector2 motion, out float time)
    {
        // Separating axis test: boxes touch only while their projections onto all four axes overlap.
        time = 0f;
        var last = 1f;
        return Overlap(a.Right, a, b, from, motion, ref time, ref last)
            && Overlap(a.Up, a, b, from, motion, ref time, ref last)
            && Overlap(b.Right, a, b, from, motion, ref time, ref last)
            && Overlap(b.Up, a, b, from, motion, ref time, ref last);
    }

    private static bool Overlap(Vector2 axis, in Shape a, in Shape b, Vector2 from, Vector2 motion, ref float first, ref float last) =>
        Narrow(Vector2.Dot(from, axis), Vector2.Dot(motion, axis), a.HalfAlong(axis) + b.HalfAlong(axis), ref first, ref last);

    private readonly float HalfAlong(Vector2 axis) =>
        MathF.Abs(Vector2.Dot(Right, axis)) * HalfSize.X + MathF.Abs(Vector2.Dot(Up, axis)) * HalfSize.Y;

    /// <summary>
    /// Narrows the time interval [first, last] to the part in which the moving value is between -half and half. Returns false if there is none.
    /// </summary>
    private static bool Narrow(float from, float motion, float half, ref float first, ref float last)
    {
        if (motion == 0f) return MathF.Abs(from) <= half;
        var enter = (-half - from) / motion;
        var leave = (half - from) / motion;
        if (enter > leave) (enter, leave) = (leave, enter);
        first = MathF.Max(first, enter);
        last = MathF.Min(last, leave);
        return first <= last;
    }
}
