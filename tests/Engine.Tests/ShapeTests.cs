/*
 * Compares Shape.TouchWhileMoving with a slow numerical estimate for 600 pairs of random circles
 * and boxes. FindFirstTouch places both shapes at successive times with At and measures each
 * snapshot with Gap, which samples the outline of one shape and takes signed distances to the
 * other, in both directions. The fixed seed repeats the same pairs in each run.
 */
namespace Engine.Tests;

public sealed class ShapeTests
{
    // The expected time is found by brute force: the test compares the outlines of both shapes at 101 points in time.
    [Fact]
    public void TouchWhileMoving_returns_the_time_at_which_two_shapes_first_touch()
    {
        var random = new Random(3);
        var touchCount = 0;
        for (var round = 0; round < 600; round++)
        {
            var a = RandomShape(random);
            var b = RandomShape(random);
            var first = FindFirstTouch(a, b, out var gap);
            // Sampled outlines and times can miss a grazing contact or misjudge a near miss, so
            // pairs this close to touching decide nothing.
            if (MathF.Abs(gap) < 0.02f) continue;
            var isTouching = Shape.TouchWhileMoving(a, b, out var time);
            Assert.Equal(gap < 0f, isTouching);
            if (!isTouching) continue;
            touchCount++;
            Assert.Equal(first, time, 0.03f);
        }
        // Guards the test itself: if nearly all or nearly no pairs touched, one of the two
        // outcomes would hardly be tested.
        Assert.InRange(touchCount, 100, 500);
    }

    private static Shape RandomShape(Random random)
    {
        float Range(float size) => (random.NextSingle() * 2f - 1f) * size;
        var position = new Vector2(Range(3f), Range(3f));
        var shape = random.Next(2) == 0
            ? Shape.Circle(position, 0.1f + random.NextSingle())
            : Shape.Box(position, new Vector2(0.1f + random.NextSingle() * 3f, 0.1f + random.NextSingle()), Range(180f));
        if (random.Next(3) > 0) shape.Displacement = new Vector2(Range(4f), Range(4f));
        return shape;
    }

    /// <summary>
    /// Returns the first snapshot time with an overlap, or -1 if there is none. The result can be
    /// up to one snapshot, 0.01, later than the real contact, which the caller's tolerance of 0.03
    /// covers.
    /// </summary>
    private static float FindFirstTouch(Shape a, Shape b, out float smallestGap)
    {
        const int Snapshots = 100;
        smallestGap = float.MaxValue;
        var first = -1f;
        for (var i = 0; i <= Snapshots; i++)
        {
            var t = i / (float)Snapshots;
            var gap = Gap(At(a, t), At(b, t));
            if (gap < 0f && first < 0f) first = t;
            smallestGap = MathF.Min(smallestGap, gap);
        }
        return first;
    }

    private static Shape At(Shape shape, float t)
    {
        // Center is where the movement ends, so time 0 lies a full displacement before it and time
        // 1 exactly on it.
        shape.Center -= shape.Displacement * (1f - t);
        return shape;
    }

    /// <summary>Returns the distance between the outlines of two shapes. Negative if they overlap.</summary>
    private static float Gap(Shape a, Shape b) => MathF.Min(OutlineTo(a, b), OutlineTo(b, a));

    /// <summary>
    /// One direction alone isn't enough: a box corner can poke into a circle although none of the
    /// circle's own sample points lies inside the box.
    /// </summary>
    private static float OutlineTo(Shape from, Shape to)
    {
        var up = new Vector2(-from.Right.Y, from.Right.X);
        var nearest = float.MaxValue;
        for (var i = 0; i < 80; i++)
        {
            var (sin, cos) = MathF.SinCos(i / 80f * MathF.Tau);
            // Dividing by the larger component pushes the direction out to the square from -1 to
            // 1. Step 10 of 80 is 45 degrees and gives (1, 1), so the corners are among the
            // samples.
            var onSquare = new Vector2(cos, sin) / MathF.Max(MathF.Abs(cos), MathF.Abs(sin));
            var point = from.IsBox
                ? from.Center + from.Right * (onSquare.X * from.HalfSize.X) + up * (onSquare.Y * from.HalfSize.Y)
                : from.Center + new Vector2(cos, sin) * from.CircleRadius;
            nearest = MathF.Min(nearest, SignedDistance(to, point));
        }
        return nearest;
    }

    private static float SignedDistance(Shape shape, Vector2 point)
    {
        var away = point - shape.Center;
        if (!shape.IsBox) return away.Length() - shape.CircleRadius;
        var up = new Vector2(-shape.Right.Y, shape.Right.X);
        // Folds the point into one quadrant of the box's own axes. With half size (2, 1), the
        // local point (3, 0.5) gives (1, -0.5) and a distance of 1; (1.5, 0) gives (-0.5, -1) and
        // -0.5, the way to the nearest side.
        var outside = Vector2.Abs(new Vector2(Vector2.Dot(away, shape.Right), Vector2.Dot(away, up))) - shape.HalfSize;
        return Vector2.Max(outside, Vector2.Zero).Length() + MathF.Min(MathF.Max(outside.X, outside.Y), 0f);
    }
}
