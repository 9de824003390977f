using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Describes how a 2D value moves over time. <see cref="Tweens.Along"/> plays it.</summary>
public abstract class Motion
{
    /// <summary>Called once at the start, with the current value.</summary>
    internal virtual void Begin(Vector2 start, bool relative) { }

    /// <summary>Returns the value at the given progress (0 to 1).</summary>
    internal abstract Vector2 At(float progress);
}

public enum PathKind { Straight, Curved }

/// <summary>Moves from the current value through all points, at constant speed.</summary>
public sealed class PathMotion(IReadOnlyList<Vector2> points, PathKind kind = PathKind.Curved) : Motion
{
    private const int SamplesPerPart = 16;

    private Vector2[] corners = [];

    // Length of the path up to each sample.
    private float[] lengths = [];

    internal override void Begin(Vector2 start, bool relative)
    {
        var list = new List<Vector2>(points.Count + 1) { start };
        foreach (var point in points)
        {
            var next = relative ? start + point : point;
            if (Vector2.DistanceSquared(next, list[^1]) > 1e-10f) list.Add(next);
        }
        corners = [.. list];
        lengths = new float[(corners.Length - 1) * SamplesPerPart + 1];
        var last = start;
        for (var i = 1; i < lengths.Length; i++)
        {
            var point = Interpolate(i / (float)SamplesPerPart);
            lengths[i] = lengths[i - 1] + Vector2.Distance(last, point);
            last = point;
        }
    }

    internal override Vector2 At(float progress)
    {
        if (progress <= 0f || corners.Length == 1) return corners[0];
        if (progress >= 1f) return corners[^1];
        var length = progress * lengths[^1];
        var i = Array.BinarySearch(lengths, length);
        if (i < 0) i = ~i;
        var gap = lengths[i] - lengths[i - 1];
        var fraction = gap > 0f ? (length - lengths[i - 1]) / gap : 0f;
        return Interpolate((i - 1 + fraction) / SamplesPerPart);
    }

    /// <summary>Returns a point on the path. Position 0 is the first corner, 1 the second, and 0.5 is in between.</summary>
    private Vector2 Interpolate(float position)
    {
        var i = Math.Min((int)position, corners.Length - 2);
        var t = position - i;
        Vector2 from = corners[i], to = corners[i + 1];
        if (kind == PathKind.Straight) return Vector2.Lerp(from, to, t);

        return Curve(corners, i, t);
    }

    /// <summary>Returns a position on the Catmull-Rom curve through the given points, between point <paramref name="from"/> and the next.</summary>
    public static Vector2 Curve(IReadOnlyList<Vector2> points, int from, float fraction)
    {
        var (a, b, t) = (points[from], points[from + 1], fraction);
        // The first and last point lack a neighbour, so extrapolate it in a straight line.
        var before = from > 0 ? points[from - 1] : a + a - b;
        var after = from + 2 < points.Count ? points[from + 2] : b + b - a;
        return 0.5f * (2f * a + (b - before) * t
            + (2f * before - 5f * a + 4f * b - after) * (t * t)
            + (3f * a - before - 3f * b + after) * (t * t * t));
    }
}

/// <summary>Moves to an end point in one or more jumps of the given height.</summary>
public sealed class JumpMotion(Vector2 end, float height, int hops = 1) : Motion
{
    private Vector2 start;
    private Vector2 to;

    internal override void Begin(Vector2 from, bool relative)
    {
        start = from;
        to = relative ? from + end : end;
    }

    internal override Vector2 At(float progress)
    {
        if (progress >= 1f) return to;
        var hop = progress * hops % 1f;
        return Vector2.Lerp(start, to, progress) + new Vector2(0f, 4f * height * hop * (1f - hop));
    }
}

/// <summary>Pushes the value in one direction and lets it swing back to its start.</summary>
/// <param name="elasticity">Size of the swing to the opposite side, from 0 to 1.</param>
public sealed class PunchMotion(Vector2 punch, int swings = 10, float elasticity = 1f) : SwingMotion(Math.Max(1, swings))
{
    private protected override Vector2 Extreme(int i) =>
        punch * ((i & 1) == 0 ? 1f : -elasticity) * (1f - i / (float)Swings);
}

/// <summary>Shakes the value back and forth roughly along a random axis, and finally returns it to its start.</summary>
/// <param name="strength">Maximum displacement along each axis.</param>
/// <param name="randomness">Maximum angle between a swing and that axis, in degrees.</param>
public sealed class ShakeMotion(Vector2 strength, int swings = 10, float randomness = 90f, bool fadeOut = true) : SwingMotion(Math.Max(1, swings))
{
    private readonly float[] angles = Directions(Math.Max(1, swings), randomness, strength.Y == 0f);

    private protected override Vector2 Extreme(int i) =>
        Vector2.UnitX.Rotated(angles[i]) * strength * (fadeOut ? 1f - i / (float)Swings : 1f);

    private static float[] Directions(int swings, float randomness, bool alongX)
    {
        var angles = new float[swings];
        var axis = alongX ? 0f : new FloatRange(0f, 360f).Draw();
        for (var i = 0; i < swings; i++) angles[i] = axis + 180f * i + new FloatRange(-randomness, randomness).Draw();
        return angles;
    }
}

/// <summary>Swings the value back and forth, and finally returns it to its start.</summary>
public abstract class SwingMotion : Motion
{
    private Vector2 start;

    private protected SwingMotion(int swings) => Swings = swings;

    private protected int Swings { get; }

    private protected abstract Vector2 Extreme(int i);

    internal override void Begin(Vector2 from, bool relative) => start = from;

    internal override Vector2 At(float progress)
    {
        if (progress <= 0f || progress >= 1f) return start;
        var position = progress * (Swings + 1);
        var i = (int)position;
        var from = i == 0 ? Vector2.Zero : Extreme(i - 1);
        var to = i >= Swings ? Vector2.Zero : Extreme(i);
        return start + Vector2.Lerp(from, to, Ease.InOutSine.At(position - i));
    }
}

internal sealed class MotionTween<TTarget> : Tween
{
    private readonly TTarget target;
    private readonly Func<TTarget, Vector2> get;
    private readonly Action<TTarget, Vector2> set;
    private readonly Motion motion;

    public MotionTween(TTarget target, Func<TTarget, Vector2> get, Action<TTarget, Vector2> set, Motion motion, float duration) : base(duration)
    {
        this.target = target;
        this.get = get;
        this.set = set;
        this.motion = motion;
        Target = target;
        Ease = Ease.Linear;
    }

    private protected override void Begin() => motion.Begin(get(target), Relative);

    private protected override void Show(float progress, int loopIndex)
    {
        var loops = ParentLoops + (LoopKind == LoopKind.Incremental ? loopIndex : 0);
        var value = motion.At(progress);
        if (loops > 0) value += (motion.At(1f) - motion.At(0f)) * loops;
        set(target, value);
    }
}
