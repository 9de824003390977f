namespace Engine.Tests.Kernel;

public sealed class ObjectTests : KernelTest
{
    [Fact]
    public void Component_callbacks_are_called_for_parents_before_their_children()
    {
        var x = Host.Add(Named("a", children: Named("b")));
        Assert.Equal(["a wake", "a enabled", "b wake", "b enabled"], TakeCalls());
        Host.Frame(0.02);
        Assert.Equal(["a start", "b start", "a step", "b step", "a update", "b update"], TakeCalls());
        x.Destroy();
        Assert.True(x.IsAlive());
        Host.Frame(0.001);
        Assert.Equal(["a update", "b update", "a disabled", "b disabled"], Calls.Take(4));
        Assert.Equal(1, CountCalls("a destroyed"));
        Assert.Equal(1, CountCalls("b destroyed"));
        Assert.False(x.IsAlive());
        TakeCalls();
        Host.Frame();
        Assert.Empty(Calls);
    }

    [Fact]
    public void An_object_that_is_created_inactive_wakes_when_it_is_first_activated()
    {
        var x = Host.Add(Named("a", active: false));
        Host.Frame();
        Assert.Empty(Calls);
        x.Active = true;
        x.Active = false;
        Host.Frame();
        Assert.Equal(["a wake", "a enabled", "a disabled"], TakeCalls());
        x.Active = true;
        Host.Frame(0.001);
        Assert.Equal(["a enabled", "a start", "a update"], TakeCalls());
    }

    [Fact]
    public void A_component_added_during_an_update_starts_before_its_own_first_update()
    {
        var made = false;
        Host.Add(Named("a", p => p.Update = () =>
        {
            if (!made) Host.Add(Named("b"));
            made = true;
        }));
        Host.Frame(0.001);
        Assert.Equal(["a wake", "a enabled", "a start", "a update", "b wake", "b enabled"], TakeCalls());
        Host.Frame(0.001);
        Assert.Equal(["b start", "a update", "b update"], TakeCalls());
    }

    [Fact]
    public void OnWake_may_rearrange_the_objects_that_are_being_woken()
    {
        SceneObject? late = null;
        var last = Named("last");
        var first = Named("first");
        var root = Named("root", p => p.Wake = () =>
        {
            // Create, move and deactivate objects before the engine has woken them.
            p.Object.Add(late = Named("late"));
            last.SiblingIndex = 0;
            first.Active = false;
            first.Active = true;
        }, children: [first, Named("second", p => p.Wake = () => p.Object.SetParent(null)), Named("third"), last]);
        Host.Add(root);
        Host.Frame(0.001);
        foreach (var name in new[] { "root", "first", "second", "third", "last", "late" })
        {
            Assert.Equal(1, CountCalls($"{name} wake"));
            Assert.Equal(1, CountCalls($"{name} enabled"));
            Assert.Equal(1, CountCalls($"{name} start"));
            Assert.Equal(1, CountCalls($"{name} update"));
        }
    }

    [Fact]
    public void OnEnabled_is_called_once_even_if_OnWake_toggles_the_component()
    {
        Host.Add(Named("a", p => p.Wake = () =>
        {
            p.Enabled = false;
            p.Enabled = true;
            p.Object.Active = false;
            p.Object.Active = true;
            Calls.Add("end of wake");
        }));
        Assert.Equal(["a wake", "end of wake", "a enabled"], Calls);
    }

    [Fact]
    public void An_object_destroyed_in_its_own_OnWake_never_starts()
    {
        Host.Add(Named("a", p => p.Wake = () => p.Object.Destroy(), children: Named("b")));
        Host.Frame();
        Assert.Equal(0, CountCalls("a start") + CountCalls("b start") + CountCalls("a update") + CountCalls("b update"));
        Assert.Equal(2, CountCalls("a destroyed") + CountCalls("b destroyed"));
    }

    public static TheoryData<string, Action<SceneObject>> CallbackActions => new()
    {
        { "destroys itself again", x => x.DestroyNow() },
        { "switches itself on again", x => { x.Active = false; x.Active = true; } },
        { "moves away", x => x.SetParent(null) },
        { "gets a child", x => x.Add(new SceneObject("late") { new Ticker() }) },
        { "gets a component", x => x.Add(new Ticker()) },
        { "starts a routine", x => x.Require<Ticker>().StartRoutine(Forever()) },
    };

    [Theory, MemberData(nameof(CallbackActions), DisableDiscoveryEnumeration = true)]
    public void Callbacks_cannot_revive_an_object_that_is_being_destroyed(string description, Action<SceneObject> act)
    {
        foreach (var whole in new[] { true, false })
            foreach (var inDisabled in new[] { true, false })
            {
                SceneObject? child = null;
                child = Named("child", p =>
                {
                    if (inDisabled) p.Disable = () => act(child!);
                    else p.Destroyed = () => act(child!);
                });
                child.Add(new Ticker());
                var parent = Host.Add(Named("parent", children: [child, Named("brother")]));
                Host.Frame();
                TakeCalls();
                (whole ? parent : child).Destroy();
                Host.Frame();
                // A child can survive the destruction of its parent only by moving to another parent in OnDisabled.
                if (description == "moves away" && whole && inDisabled)
                {
                    Assert.True(child.IsAlive());
                    child.DestroyNow();
                }
                else
                {
                    Assert.False(child.IsAlive());
                }
                Assert.Equal(1, CountCalls("child destroyed"));
                Assert.Equal(whole ? 1 : 0, CountCalls("brother destroyed"));
                Ticker.Ticks = 0;
                parent.DestroyNow();
                Host.Frame();
                Assert.Equal(0, Ticker.Ticks);
                Assert.Empty(Scenes.Current.Roots);
            }
    }

    [Fact]
    public void OnDestroyed_of_a_component_is_called_only_once_even_if_it_destroys_the_whole_object()
    {
        var x = Host.Add(Named("a"));
        var probe = x.Require<Probe>();
        probe.Destroyed = () =>
        {
            probe.Enabled = false;
            probe.Enabled = true;
            x.DestroyNow();
        };
        Host.Frame();
        probe.Destroy();
        Host.Frame();
        Assert.Equal(1, CountCalls("a destroyed"));
        TakeCalls();
        Host.Frame();
        Assert.Empty(Calls);
    }

    [Fact]
    public void An_exception_in_a_callback_does_not_affect_other_objects()
    {
        Host.Add(Named("bad", p => p.Update = () =>
        {
            p.Enabled = false;
            throw new InvalidOperationException("no fuel");
        }));
        Host.Add(Named("good"));
        Host.Frame();
        Assert.Equal(1, CountCalls("good update"));
        var entry = Assert.Single(Host.Logs, e => e.Level == LogLevel.Exception);
        Assert.Contains("bad", entry.ToString());
        Assert.Contains("no fuel", entry.ToString());
    }

    [Fact]
    public void An_object_is_disabled_while_its_parent_is_not_in_the_scene()
    {
        var x = Host.Add(Named("a"));
        Host.Frame(0.001);
        var parent = new SceneObject("parent");
        TakeCalls();
        x.SetParent(parent);
        Host.Frame(0.001);
        Assert.Equal(["a disabled"], TakeCalls());
        Host.Add(parent);
        Host.Frame(0.001);
        Assert.Equal(["a enabled", "a update"], TakeCalls());
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(-1f)]
    public void An_object_keeps_its_world_position_and_rotation_when_moved_to_a_rotated_and_mirrored_parent(float mirror)
    {
        var parent = Host.Add(new SceneObject("parent"));
        parent.Transform.SetPositionAndRotation(new(3, 1), 30f);
        parent.Transform.LocalScale = new(2f * mirror, 2f);
        var seen = Vector2.Zero;
        var template = new Template<Probe>(() => Named("shot", p => p.Wake = () => seen = p.Transform.Position));
        var made = template.Create(new(5, 5), 70f, parent).Object;
        var moved = Host.Add(new SceneObject("moved"));
        moved.Transform.SetPositionAndRotation(new(5, 5), 70f);
        moved.SetParent(parent);
        Assert.Equal(5f, seen.X, 0.0001f);
        foreach (var x in new[] { made, moved })
        {
            Assert.Equal(0f, Vector2.Distance(new(5, 5), x.Transform.Position), 0.0001f);
            Assert.Equal(70f, x.Transform.Rotation, 0.001f);
        }
        // The world matrix matches the rotation.
        var up = Vector2.Normalize(made.Transform.TransformVector(Vector2.UnitY));
        Assert.Equal(0f, Vector2.Distance(up, made.Transform.Up), 0.0001f);
    }

    [Fact]
    public void Delayed_destruction_uses_game_time()
    {
        var x = Host.Add(Named("x"));
        x.Destroy(0.5f);
        Time.Scale = 0.5f;
        for (var i = 0; i < 59; i++) Host.Frame();
        Assert.True(x.IsAlive());
        Host.Frame();
        Assert.False(x.IsAlive());
    }
}
