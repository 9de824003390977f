/*
 * Checks the paths that position and scale tweens take, and the shape of the easing functions. The
 * host runs at 100 frames per second, so one frame is 0.01 s and Record, which stores the position
 * before the first frame and after each one, returns a list whose index is the time in hundredths
 * of a second. Tests start a tween on the shared target and then record or step through it.
 */
namespace Engine.Tests.Tweening;

public sealed class MotionTests : IDisposable
{
    private readonly Host host = new() { FramesPerSecond = 100f };
    private readonly SceneObject target;

    public MotionTests() => target = host.Add(new SceneObject("thing"));

    public void Dispose() => host.Dispose();

    private List<Vector2> Record(double seconds)
    {
        var positions = new List<Vector2> { target.Transform.Position };
        for (var i = 0; i < seconds * 100; i++)
        {
            host.Frame();
            positions.Add(target.Transform.Position);
        }
        return positions;
    }

    [Theory]
    [InlineData(PathKind.Straight)]
    [InlineData(PathKind.Curved)]
    public void A_path_tween_passes_through_its_points_at_constant_speed(PathKind kind)
    {
        // The path starts at the object's current position.
        Vector2[] points = [Vector2.Zero, new(2f, 0f), new(2f, 5f), new(-1f, 4f)];
        target.Transform.DoPath(points, 2f, kind);
        var positions = Record(2);

        // The straight path is about 10.16 long, which makes 0.051 per frame. A frame therefore
        // falls close to each point, well within 0.06.
        foreach (var point in points) Assert.Contains(positions, p => Vector2.Distance(p, point) < 0.06f);
        Assert.Equal(points[^1], positions[^1]);
        var steps = positions.Zip(positions.Skip(1), Vector2.Distance).ToList();
        // The largest step may exceed the average by only a tenth, so the tween can't rush through
        // any segment; the lower bound rules out an object that barely moves.
        Assert.InRange(steps.Max(), 0.05f, 1.1f * steps.Average());
    }

    [Fact]
    public void A_jump_tween_reaches_its_height_and_lands_on_its_end_position()
    {
        target.Transform.DoJump(new Vector2(4f, 0f), 3f, 2, 1f);
        var positions = Record(1);
        // Two jumps share the second: the peaks are at 0.25 and 0.75 s, with a landing at 0.5 s.
        Assert.Equal(3f, positions[25].Y, 0.01f);
        Assert.Equal(0f, positions[50].Y, 0.01f);
        Assert.Equal(3f, positions[75].Y, 0.01f);
        Assert.Equal(new Vector2(4f, 0f), positions[^1]);
    }

    [Fact]
    public void A_shake_tween_stays_within_its_strength_and_returns_to_its_start()
    {
        // Floats can't hold 0.1 and 0.7 exactly, so offsets that are added and taken away again
        // could leave a rounding error. The last assertion demands the exact start.
        var start = new Vector2(0.1f, 0.7f);
        target.Transform.Position = start;
        target.Transform.DoShakePosition(1f, 0.5f, 20);
        var away = Record(1).Select(p => Vector2.Distance(p, start)).ToList();
        Assert.InRange(away.Max(), 0.25f, 0.5001f);
        Assert.True(away[10..40].Max() > 2f * away[80..].Max(), "the shake should fade out");
        Assert.Equal(start, target.Transform.Position);
    }

    [Fact]
    public void A_punch_tween_reaches_its_strength_and_returns_to_its_start()
    {
        target.Transform.DoPunchScale(new Vector2(0.2f), 0.25f, 1);
        var largest = 0f;
        // 26 frames are one more than the 0.25 s punch needs, so the scale must be back at exactly
        // 1 afterwards.
        for (var i = 0; i < 26; i++)
        {
            host.Frame();
            largest = Math.Max(largest, target.Transform.LocalScale.X);
        }
        Assert.Equal(1.2f, largest, 0.005f);
        Assert.Equal(Vector2.One, target.Transform.LocalScale);
    }

    [Fact]
    public void Every_easing_function_runs_smoothly_from_0_to_1()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0f, ease.At(0f));
            Assert.Equal(1f, ease.At(1f));
            // A step of 0.012 per 0.001 allows a slope of 12, steep but without jumps. The last
            // round also reads slightly beyond 1.
            for (var t = 0f; t <= 1f; t += 0.001f)
                Assert.True(MathF.Abs(ease.At(t + 0.001f) - ease.At(t)) < 0.012f, $"{ease} jumps at {t}");
            // Each In function must mirror its Out partner: 1 - In(0.3) = Out(0.7). InOut names
            // also start with "In" and have to be excluded.
            if (ease.ToString().StartsWith("In", StringComparison.Ordinal) && !ease.ToString().StartsWith("InOut", StringComparison.Ordinal))
                Assert.Equal(1f - ease.At(0.3f), Enum.Parse<Ease>("Out" + ease.ToString()[2..]).At(0.7f), 0.0001f);
        }
    }
}
