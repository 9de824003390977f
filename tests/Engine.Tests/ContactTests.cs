namespace Engine.Tests;

public sealed class ContactTests : IDisposable
{
    private const int Shots = 3;
    private const int Foes = 4;

    private readonly Host host = new() { FramesPerSecond = 50f };
    private readonly List<string> calls = [];

    public ContactTests() => Contacts.SetLayersCollide(Shots, Foes);

    public void Dispose() => host.Dispose();

    private sealed class ContactRecorder(List<string> calls) : Component
    {
        public Action<Collider>? OnEnter;

        protected internal override void OnTriggerEnter(Collider other)
        {
            calls.Add($"{Name}<{other.Name}");
            OnEnter?.Invoke(other);
        }
    }

    private SceneObject Add(string name, int layer, Vector2 at, Collider? collider = null, Vector2? velocity = null)
    {
        var x = new SceneObject(name, layer) { At = at };
        x.Add(collider ?? new CircleCollider { Radius = 0.5f });
        x.Add(new ContactRecorder(calls));
        if (velocity is { } v) x.Add(new Body { Velocity = v });
        return host.Add(x);
    }

    [Fact]
    public void A_contact_notifies_both_objects_once()
    {
        var shot = Add("shot", Shots, new Vector2(-3f, 0f), velocity: new Vector2(2f, 0f));
        Add("foe", Foes, Vector2.Zero);
        host.Run(0.9);
        Assert.Empty(calls);
        host.Run(3);
        Assert.Equal(["shot<foe", "foe<shot"], calls);

        shot.Require<Body>().Velocity = new Vector2(-2f, 0f);
        host.Run(3);
        Assert.Equal(4, calls.Count);
    }

    [Fact]
    public void Colliders_touch_only_if_their_layers_are_set_to_collide()
    {
        Add("a", Shots, Vector2.Zero);
        Add("b", Shots, Vector2.Zero);
        var stranger = Add("stranger", 7, Vector2.Zero);
        host.Run(0.1);
        Assert.Empty(calls);

        Contacts.SetLayersCollide(Shots, Shots);
        host.Run(0.1);
        Assert.Equal(["a<b", "b<a"], calls);

        calls.Clear();
        stranger.Layer = Foes;
        host.Run(0.1);
        Assert.Equal(["a<stranger", "b<stranger", "stranger<a", "stranger<b"], calls.Order());
    }

    [Fact]
    public void Enabling_a_collider_on_top_of_another_reports_a_new_contact()
    {
        var shot = Add("shot", Shots, Vector2.Zero);
        shot.Require<CircleCollider>().Enabled = false;
        var foe = Add("foe", Foes, Vector2.Zero);
        host.Run(0.1);
        Assert.Empty(calls);
        shot.Require<CircleCollider>().Enabled = true;
        host.Run(0.1);
        Assert.Equal(2, calls.Count);
        foe.Active = false;
        foe.Active = true;
        host.Run(0.1);
        Assert.Equal(4, calls.Count);
    }

    // A reused bullet is teleported to the muzzle, so teleported bodies must not hit anything on the way.
    [Fact]
    public void A_moving_body_touches_everything_on_its_path_but_a_teleported_one_does_not()
    {
        var wall = new BoxCollider { Size = new Vector2(0.01f, 1f) };
        Add("wall", Foes, Vector2.Zero, wall);
        var jumper = Add("jumper", Shots, new Vector2(-2f, 0f), new CircleCollider { Radius = 0.05f }, Vector2.Zero);
        host.Run(0.1);
        jumper.Transform.Position = new Vector2(2f, 0f);
        host.Run(0.1);
        Assert.Empty(calls);
        jumper.Transform.DoMove(Vector2.Zero, 0.2f);
        host.Run(0.3);
        Assert.Equal(["jumper<wall", "wall<jumper"], calls);

        calls.Clear();
        Add("bullet", Shots, new Vector2(-2f, 0f), new CircleCollider { Radius = 0.05f }, new Vector2(200f, 0f));
        host.Frame();
        Assert.Equal(["bullet<wall", "wall<bullet"], calls);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_fast_bullet_hits_near_targets_before_distant_ones(bool byDestroying)
    {
        Add("far", Foes, new Vector2(3f, 0f));
        Add("near", Foes, new Vector2(1f, 0f));
        Add("middle", Foes, new Vector2(2f, 0f));
        var shot = Add("shot", Shots, new Vector2(-1f, 0f), velocity: new Vector2(500f, 0f));
        shot.Require<ContactRecorder>().OnEnter = other =>
        {
            if (other.Name != "middle") return;
            if (byDestroying) shot.Destroy();
            else shot.Active = false;
        };
        host.Frame();
        Assert.Equal(["shot<near", "near<shot", "shot<middle", "middle<shot"], calls);
    }

    [Fact]
    public void A_contact_notifies_all_components_even_if_one_deactivates_the_object()
    {
        var shot = Add("shot", Shots, Vector2.Zero);
        shot.Require<ContactRecorder>().OnEnter = _ => shot.Active = false;
        shot.Add(new ContactRecorder(calls));
        shot.Add(new ContactRecorder(calls) { Enabled = false });
        Add("foe", Foes, Vector2.Zero);
        host.Frame();
        Assert.Equal(["shot<foe", "shot<foe", "foe<shot"], calls);
    }

    [Fact]
    public void A_contact_of_a_child_collider_notifies_the_child_and_not_its_parent()
    {
        Add("foe", Foes, new Vector2(50f, 1f), new BoxCollider { Size = new Vector2(0.1f) });
        var ship = new SceneObject("ship") { new Body { Velocity = new Vector2(5000f, 0f) }, new ContactRecorder(calls) };
        ship.Add(new SceneObject("gun", Shots) { new CircleCollider { Radius = 0.1f, Offset = new Vector2(0f, 1f) }, new ContactRecorder(calls) });
        host.Add(ship);
        host.Frame();
        Assert.Equal(["gun<foe", "foe<gun"], calls);
    }

    [Fact]
    public void An_exception_in_OnTriggerEnter_does_not_affect_the_other_object_of_the_contact()
    {
        Add("shot", Shots, Vector2.Zero).Require<ContactRecorder>().OnEnter = _ => throw new InvalidOperationException("oh dear");
        Add("foe", Foes, Vector2.Zero);
        host.Frame();
        Assert.Equal(["shot<foe", "foe<shot"], calls);
        Assert.Contains("oh dear", Assert.Single(host.Errors));
    }

    private sealed class StayRecorder : Component
    {
        public readonly List<Vector2> Velocities = [];

        protected internal override void OnTriggerStay(Collider other, Vector2 relativeVelocity) => Velocities.Add(relativeVelocity);
    }

    [Fact]
    public void OnTriggerStay_is_called_in_every_step_with_the_relative_velocity()
    {
        var recorder = new StayRecorder();
        Add("foe", Foes, Vector2.Zero, velocity: new Vector2(0f, 1f)).Add(recorder);
        Add("shot", Shots, new Vector2(-1.5f, 0f), velocity: new Vector2(5f, 1f));
        host.Run(2);
        // The shot moves 0.1 units per step, and overlaps the foe for about 20 steps.
        Assert.InRange(recorder.Velocities.Count, 18, 21);
        Assert.All(recorder.Velocities, v => Assert.Equal(new Vector2(5f, 0f), v));
    }

    [Fact]
    public void Contacts_and_area_queries_find_the_same_colliders()
    {
        var random = new Random(5);
        Vector2 RandomPosition() => new(random.NextSingle() * 200f - 100f, random.NextSingle() * 20f);
        Collider RandomCollider() => random.Next(3) == 0
            ? new BoxCollider { Size = new Vector2(random.NextSingle() * 9f, 0.5f) }
            : new CircleCollider { Radius = random.NextSingle() };
        var shots = Enumerable.Range(0, 500).Select(i => Add($"s{i}", Shots, RandomPosition(), RandomCollider())).ToList();
        var foes = Enumerable.Range(0, 200).Select(i => Add($"f{i}", Foes, RandomPosition(), RandomCollider())).ToList();
        foreach (var x in shots.Concat(foes)) x.Transform.Rotation = random.Next(360);

        var found = new List<Collider>();
        var expected = new List<string>();
        foreach (var shot in shots)
        {
            var shape = shot.Get<CircleCollider>();
            if (shape is not null) Contacts.FindInCircle(shot.Transform.Position, shape.Radius, 1 << Foes, found);
            else Contacts.FindInBox(shot.Transform.Position, shot.Require<BoxCollider>().Size, shot.Transform.Rotation, 1 << Foes, found);
            foreach (var foe in found) expected.AddRange([$"{shot.Name}<{foe.Name}", $"{foe.Name}<{shot.Name}"]);
        }
        host.Frame();
        Assert.True(expected.Count > 200);
        Assert.Equal(expected.Order(), calls.Order());
    }

    private sealed class Pooled : Component
    {
        public int Hits;

        protected internal override void OnTriggerEnter(Collider other)
        {
            Hits++;
            Object.Active = false;
        }

        protected internal override void OnEnabled() => Transform.Position = new Vector2(-3f, 0f);
    }

    [Fact]
    public void Pooled_bullets_that_hit_and_are_fired_again_allocate_nothing()
    {
        host.Add(new SceneObject("foe", Foes) { new CircleCollider() });
        var bullets = new List<Pooled>();
        for (var i = 0; i < 200; i++)
        {
            var bullet = new Pooled();
            bullets.Add(bullet);
            host.Add(new SceneObject("bullet", Shots) { new Body { Velocity = new Vector2(5f + i, 0f) }, new CircleCollider(), bullet });
        }

        void Run(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                foreach (var bullet in bullets) bullet.Object.Active = true;
                GameLoop.Frame(0.02);
            }
        }

        Run(200);
        Assert.Equal(0, Host.MeasureAllocatedBytes(() => Run(100)));
        Assert.All(bullets, b => Assert.True(b.Hits > 5));
    }
}
