namespace Engine.Tests.Tweening;

public sealed class MotionTests : IDisposable
{
    private readonly Host host = new() { FramesPerSecond = 100f };
    private readonly SceneObject thing;

    public MotionTests() => thing = host.Add(new SceneObject("thing"));

    public void Dispose() => host.Dispose();

    private List<Vector2> Record(double seconds)
    {
        var places = new List<Vector2> { thing.Transform.Position };
        for (var i = 0; i < seconds * 100; i++)
        {
            host.Frame();
            places.Add(thing.Transform.Position);
        }
        return places;
    }

    [Theory]
    [InlineData(PathKind.Straight)]
    [InlineData(PathKind.Curved)]
    public void A_path_runs_through_its_points_at_an_even_speed(PathKind kind)
    {
        // The first point is where the object already stands, as when an enemy was put on its way's first point.
        Vector2[] points = [Vector2.Zero, new(2f, 0f), new(2f, 5f), new(-1f, 4f)];
        thing.Transform.DoPath(points, 2f, kind);
        var places = Record(2);

        foreach (var point in points) Assert.Contains(places, p => Vector2.Distance(p, point) < 0.06f);
        Assert.Equal(points[^1], places[^1]);
        var steps = places.Zip(places.Skip(1), Vector2.Distance).ToList();
        Assert.InRange(steps.Max(), 0.05f, 1.1f * steps.Average());
    }

    [Fact]
    public void A_jump_rises_by_its_height_and_lands_on_its_end()
    {
        thing.Transform.DoJump(new Vector2(4f, 0f), 3f, 2, 1f);
        var places = Record(1);
        Assert.Equal(3f, places[25].Y, 0.01f);
        Assert.Equal(0f, places[50].Y, 0.01f);
        Assert.Equal(3f, places[75].Y, 0.01f);
        Assert.Equal(new Vector2(4f, 0f), places[^1]);
    }

    [Fact]
    public void A_shake_moves_within_its_strength_and_ends_where_it_began()
    {
        var home = new Vector2(0.1f, 0.7f);
        thing.Transform.Position = home;
        thing.Transform.DoShakePosition(1f, 0.5f, 20);
        var away = Record(1).Select(p => Vector2.Distance(p, home)).ToList();
        Assert.InRange(away.Max(), 0.25f, 0.5001f);
        Assert.True(away[10..40].Max() > 2f * away[80..].Max(), "the shake should fade out");
        Assert.Equal(home, thing.Transform.Position);
    }

    [Fact]
    public void A_punch_swings_out_to_its_strength_and_back()
    {
        thing.Transform.DoPunchScale(new Vector2(0.2f), 0.25f, 1);
        var largest = 0f;
        for (var i = 0; i < 26; i++)
        {
            host.Frame();
            largest = Math.Max(largest, thing.Transform.LocalScale.X);
        }
        Assert.Equal(1.2f, largest, 0.005f);
        Assert.Equal(Vector2.One, thing.Transform.LocalScale);
    }

    [Fact]
    public void Every_ease_runs_from_0_to_1_without_a_jump_and_out_mirrors_in()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0f, ease.At(0f));
            Assert.Equal(1f, ease.At(1f));
            for (var t = 0f; t <= 1f; t += 0.001f)
                Assert.True(MathF.Abs(ease.At(t + 0.001f) - ease.At(t)) < 0.012f, $"{ease} jumps at {t}");
            if (ease.ToString().StartsWith("In", StringComparison.Ordinal) && !ease.ToString().StartsWith("InOut", StringComparison.Ordinal))
                Assert.Equal(1f - ease.At(0.3f), Enum.Parse<Ease>("Out" + ease.ToString()[2..]).At(0.7f), 0.0001f);
        }
    }
}
