using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A circle or a turned box in the world, and the straight way that it came.</summary>
internal struct Shape
{
    public Vector2 Center;
    public Vector2 Moved;

    /// <summary>Half the box's size; zero for a circle.</summary>
    public Vector2 Half;

    /// <summary>The box's own right axis. Not set for a circle on a root object.</summary>
    public Vector2 Right;

    /// <summary>The circle's radius; zero for a box.</summary>
    public float Round;

    /// <summary>Nothing of the shape is farther from its centre.</summary>
    public float Reach;

    public static Shape Circle(Vector2 center, float radius) =>
        new() { Center = center, Right = Vector2.UnitX, Round = radius, Reach = radius };

    public static Shape Box(Vector2 center, Vector2 size, float angle)
    {
        var half = Vector2.Abs(size) / 2f;
        return new Shape { Center = center, Right = Vector2.UnitX.Rotated(angle), Half = half, Reach = half.Length() };
    }

    public readonly bool IsBox => Half != Vector2.Zero;

    /// <summary>The upright box around all that the shape passed on its way.</summary>
    public readonly void Way(out Vector2 middle, out Vector2 half)
    {
        var way = Moved * 0.5f;
        middle = Center - way;
        half = Vector2.Abs(way) + new Vector2(Round);
        if (!IsBox) return;
        var right = Vector2.Abs(Right);
        half += right * Half.X + new Vector2(right.Y, right.X) * Half.Y;
    }

    /// <summary>The point of the shape that is nearest to this one; the point itself when it lies inside.</summary>
    public readonly Vector2 Nearest(Vector2 point)
    {
        var away = point - Center;
        if (!IsBox)
        {
            var distance = away.Length();
            return distance <= Round ? point : Center + away * (Round / distance);
        }
        var local = Vector2.Clamp(Into(away), -Half, Half);
        return Center + Right * local.X + Up * local.Y;
    }

    /// <summary>Whether two shapes touch while they move, and at which part (0 to 1) of the way first.</summary>
    public static bool Meet(in Shape a, in Shape b, out float at)
    {
        var from = a.Center - a.Moved - (b.Center - b.Moved);
        var way = a.Moved - b.Moved;
        if (!Reaches(from, way, a.Reach + b.Reach, out at)) return false;
        if (!a.IsBox && !b.IsBox) return true;
        if (a.IsBox && b.IsBox) return BoxesMeet(a, b, from, way, out at);
        return a.IsBox
            ? ReachesBox(a.Into(-from), a.Into(-way), a.Half, b.Round, out at)
            : ReachesBox(b.Into(from), b.Into(way), b.Half, a.Round, out at);
    }

    private readonly Vector2 Up => new(-Right.Y, Right.X);

    private readonly Vector2 Into(Vector2 v) => new(Vector2.Dot(v, Right), Vector2.Dot(v, Up));

    /// <summary>When a moving point first comes this near to the origin.</summary>
    private static bool Reaches(Vector2 from, Vector2 way, float radius, out float at)
    {
        at = 0f;
        var outside = from.LengthSquared() - radius * radius;
        if (outside <= 0f) return true;
        var towards = -Vector2.Dot(from, way);
        if (towards <= 0f) return false;
        // How near it passes decides; a long way would drown that in its own square.
        var length = way.LengthSquared();
        var nearest = towards / length;
        var inside = radius * radius - (from + way * nearest).LengthSquared();
        if (inside < 0f) return false;
        at = MathF.Max(0f, nearest - MathF.Sqrt(inside / length));
        return at <= 1f;
    }

    /// <summary>When a moving point first comes this near to an upright box around the origin.</summary>
    private static bool ReachesBox(Vector2 from, Vector2 way, Vector2 half, float radius, out float at)
    {
        at = 0f;
        var gap = Vector2.Max(Vector2.Abs(from) - half, Vector2.Zero);
        if (gap.LengthSquared() <= radius * radius) return true;
        if (way == Vector2.Zero) return false;

        // The box with its rounded rim is two boxes and a circle at each corner.
        at = float.PositiveInfinity;
        if (Enters(from, way, half + new Vector2(radius, 0f), out var enter)) at = enter;
        if (Enters(from, way, half + new Vector2(0f, radius), out enter)) at = MathF.Min(at, enter);
        for (var corner = 0; corner < 4; corner++)
        {
            var centre = new Vector2((corner & 1) == 0 ? half.X : -half.X, (corner & 2) == 0 ? half.Y : -half.Y);
            if (Reaches(from - centre, way, radius, out enter)) at = MathF.Min(at, enter);
        }
        return at <= 1f;
    }

    private static bool Enters(Vector2 from, Vector2 way, Vector2 half, out float at)
    {
        at = 0f;
        var last = 1f;
        return Narrow(from.X, way.X, half.X, ref at, ref last) && Narrow(from.Y, way.Y, half.Y, ref at, ref last);
    }

    private static bool BoxesMeet(in Shape a, in Shape b, Vector2 from, Vector2 way, out float at)
    {
        // Two boxes are apart as long as a line along a side of one of them fits between.
        at = 0f;
        var last = 1f;
        return Overlap(a.Right, a, b, from, way, ref at, ref last)
            && Overlap(a.Up, a, b, from, way, ref at, ref last)
            && Overlap(b.Right, a, b, from, way, ref at, ref last)
            && Overlap(b.Up, a, b, from, way, ref at, ref last);
    }

    private static bool Overlap(Vector2 axis, in Shape a, in Shape b, Vector2 from, Vector2 way, ref float first, ref float last) =>
        Narrow(Vector2.Dot(from, axis), Vector2.Dot(way, axis), a.HalfAlong(axis) + b.HalfAlong(axis), ref first, ref last);

    private readonly float HalfAlong(Vector2 axis) =>
        MathF.Abs(Vector2.Dot(Right, axis)) * Half.X + MathF.Abs(Vector2.Dot(Up, axis)) * Half.Y;

    /// <summary>Keeps of the time from first to last only the part in which a moving number is within ±half.</summary>
    private static bool Narrow(float from, float way, float half, ref float first, ref float last)
    {
        if (way == 0f) return MathF.Abs(from) <= half;
        var enter = (-half - from) / way;
        var leave = (half - from) / way;
        if (enter > leave) (enter, leave) = (leave, enter);
        first = MathF.Max(first, enter);
        last = MathF.Min(last, leave);
        return first <= last;
    }
}
