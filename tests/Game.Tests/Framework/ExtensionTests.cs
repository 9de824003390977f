namespace Game.Tests.Framework;

public class ExtensionTests
{
    private sealed class TestComponent : Component;

    private static TestComponent Add(Host host, Vector2 position = default)
    {
        var component = new TestComponent();
        host.Add(new SceneObject("part") { component }).Transform.Position = position;
        return component;
    }

    [Fact]
    public void Objects_rotate_towards_their_target_at_a_limited_speed()
    {
        using var host = new Host();
        var target = host.Add(new SceneObject("target") { At = new(0f, -5f) });
        TestComponent[] guns = [Add(host, new(5f, -5f)), Add(host, new(-5f, -5f)), Add(host)];
        guns[2].Object.DestroyNow();

        guns.DoYLookAtTarget(target, rotateSpeed: 60f, duration: 1f);
        host.Run(1.1);
        Assert.Equal([60f, -60f, 0f], guns.Select(x => MathF.Round(x.Transform.Rotation, 2)));
        guns.DoYLookAtTarget(null, -Vector2.UnitY, rotateSpeed: 999f, duration: 0.5f);
        host.Run(0.6);
        Assert.Equal(180f, MathF.Abs(guns[0].Transform.Rotation), 0.01f);
        guns.DoYRotate(Vector2.UnitX, duration: 0.5f);
        host.Run(0.6);
        Assert.Equal(1f, guns[1].Transform.Up.X, 0.0001f);

        Assert.Null(guns.DoYLookAtTarget(null, 60f, 1f));
        Assert.Equal(["Cannot tween because target null"], host.Errors);
    }

    [Fact]
    public void A_label_keeps_counting_up_while_the_game_is_paused()
    {
        using var host = new Host();
        var label = new Label();
        host.Add(new SceneObject("label") { label });
        Time.Scale = 0f;
        label.DoTextNumber("{0:0} %", 20, 100, 1f);
        host.Run(0.55);
        Assert.InRange(int.Parse(label.Text[..^2]), 55, 70);
        Time.Scale = 1f;
        host.Run(0.6);
        Assert.Equal("100 %", label.Text);
    }

    [Fact]
    public void A_label_regains_its_colour_if_it_stops_blinking_early()
    {
        using var host = new Host();
        var label = new Label();
        host.Add(new SceneObject("label") { label });
        var blink = label.DoBlinkColor(Color.White, new Color(1f, 0f, 0f), 0.3f, 3f);
        host.Run(0.115);
        Assert.InRange(label.Color.G, 0f, 0.5f);
        blink.Kill();
        Assert.Equal(Color.White, label.Color);
    }

    [Theory]
    [InlineData("2026-06-01T00:00", true, "2026-06-01")]
    [InlineData("2026-05-31T23:59", false, "2026-05-25")]
    [InlineData("2026-06-07T12:00", false, "2026-06-01")]
    public void IsToday_and_GetStartOfWeek_use_calendar_days(string date, bool isToday, string monday)
    {
        using var host = new Host();
        var day = DateTime.Parse(date);
        Assert.Equal(isToday, day.IsToday());
        Assert.Equal(isToday, day.ToString("dd-MM-yyyy").IsToday());
        Assert.Equal(DateTime.Parse(monday), day.GetStartOfWeek(DayOfWeek.Monday));
    }

    [Theory]
    [InlineData(0.299, "a")]
    [InlineData(0.301, "b")]
    [InlineData(0.801, "none")]
    [InlineData(1.0, "none")]
    public void The_values_of_a_probability_table_are_percentages(double draw, string picked)
    {
        using var host = new Host();
        Rng.Source = new FixedRandom(draw);
        Assert.Equal(picked, new Dictionary<string, float> { ["a"] = 30f, ["b"] = 50f }.RandomFromBangTiLe("none"));
    }

    [Fact]
    public void A_stopped_timer_never_calls_back()
    {
        using var host = new Host();
        var component = Add(host);
        var runs = new List<string>();
        component.StartTimer(0f, () => runs.Add("at once"));
        Assert.Equal(["at once"], runs);
        Routine? stopped = component.StartTimer(0.1f, () => runs.Add("never"));
        component.StopRoutineIfNotNull(ref stopped);
        component.StopRoutineIfNotNull(ref stopped);
        Assert.Null(stopped);
        Time.Scale = 0f;
        component.StartTimer(0.1f, () => runs.Add("game time"));
        component.StartTimer(0.1f, () => runs.Add("real time"), realTime: true);
        host.Run(0.2);
        Assert.Equal(["at once", "real time"], runs);
    }

    [Fact]
    public void GetComponentManaged_also_finds_components_in_the_container_for_managed_components()
    {
        using var host = new Host();
        var container = new SceneObject("boosters");
        var ship = host.Add(new SceneObject("ship") { new ComponentManager { childComponentsManagedParent = container } });
        ship.Add(container);
        Assert.Null(ship.GetComponentManaged<TestComponent>());
        var managed = ship.AddComponentToManaged<TestComponent>();
        Assert.Same(container, managed.Object.Parent);
        Assert.Same(managed, ship.GetComponentManaged<TestComponent>());
        var own = ship.Add<TestComponent>();
        Assert.Same(own, ship.GetComponentManaged<TestComponent>());

        var moved = Add(host, new(3f, 4f));
        ship.MoveComponentToManaged(moved);
        Assert.Equal((container, new Vector2(3f, 4f)), (moved.Object.Parent, moved.Transform.Position));
        Assert.Throws<InvalidOperationException>(() => moved.Object.MoveComponentToManaged(own));
    }

    [Fact]
    public void TransformWorldPoint_returns_the_point_with_the_same_offset_from_the_centre_of_the_other_canvas()
    {
        using var host = new Host();
        UiRect Canvas(Vector2 position, float scale)
        {
            var rect = UiRect.Center(720f, 1280f);
            var x = host.Add(new SceneObject("canvas") { rect, new Canvas { Space = CanvasSpace.World } });
            x.Transform.Position = position;
            x.Transform.LocalScale = new Vector2(scale);
            return rect;
        }
        var (small, large) = (Canvas(new(1f, 1f), 0.01f), Canvas(new(-2f, 0f), 0.02f));
        Assert.Equal(new Vector2(0f, -2f), CanvasExtension.TransformWorldPoint(small, large, new Vector2(2f, 0f)));
        var icon = UiRect.Center(10f, 10f, 100f, -100f);
        small.Object.Add(new SceneObject("icon") { icon });
        Assert.Equal(new Vector2(0f, -2f), CanvasExtension.TransformWorldPoint(large, icon));
    }

    [Fact]
    public void An_explosion_pushes_closer_bodies_harder_and_distant_ones_not_at_all()
    {
        using var host = new Host();
        var bodies = new[] { 1f, 3f, 5f }.Select(x =>
        {
            var body = new Body { Kind = BodyKind.Dynamic };
            host.Add(new SceneObject("body") { body }).Transform.Position = new(x, 0f);
            body.AddExplosionForce(8f, Vector2.Zero, 4f, forceMode: ForceMode.Impulse);
            return body.Velocity;
        });
        Assert.Equal([new(6f, 0f), new(2f, 0f), Vector2.Zero], bodies);
    }
}
