namespace Vantoria.Benchmarks;

/// <summary>Measures an engine frame with 5,000 moving bullets and no game code. Nothing is drawn.</summary>
public sealed class BulletFrame : IBenchmark
{
    public IEnumerable<Figure> Measure(int effort)
    {
        using var host = new Host();
        Contacts.SetLayersCollide(1, 2);
        var guns = new Guns();
        host.Add(new SceneObject("guns") { guns });
        foreach (var (position, velocity) in Swarm.Create(Swarm.Bullets, 8f))
        {
            host.Add(new SceneObject("bullet", 1)
            {
                new Body(),
                new CircleCollider { Radius = Swarm.BulletRadius },
                new Shot { Guns = guns, From = position, Velocity = velocity },
            });
        }
        foreach (var (position, velocity) in Swarm.Create(Swarm.Targets, 1f))
            host.Add(new SceneObject("target", 2)
                { new Body { Velocity = velocity }, new CircleCollider { Radius = Swarm.TargetRadius }, new StayInside() })
                .Transform.Position = position;

        Action frame = () => GameLoop.Frame(1.0 / 60.0);
        Timing.Repeat(300, frame);
        guns.Fired = 0;
        var best = Timing.BestFrame(effort, frame);
        if (guns.Fired == 0) throw new InvalidOperationException("No bullet hit anything.");
        yield return new Figure("Frame with 5000 bullets, not drawn", best, 2, "ms");
        yield return new Figure("Bytes allocated in that frame", Timing.AllocatedBytes(Timing.FramesInRound, frame), 0, "B");
    }

    /// <summary>Fires all inactive bullets again, so that the number of live bullets stays the same.</summary>
    private sealed class Guns : Component
    {
        public readonly List<Shot> Inactive = new(Swarm.Bullets);
        public int Fired;

        protected internal override void OnUpdate()
        {
            Fired += Inactive.Count;
            foreach (var shot in Inactive) shot.Object.Active = true;
            Inactive.Clear();
        }
    }

    private sealed class Shot : Component
    {
        public required Guns Guns;
        public Vector2 From;
        public Vector2 Velocity;

        protected internal override void OnEnabled()
        {
            Transform.Position = From;
            Object.Require<Body>().Velocity = Velocity;
        }

        protected internal override void OnUpdate()
        {
            if (Swarm.IsOutside(Transform.Position)) Deactivate();
        }

        protected internal override void OnTriggerEnter(Collider other) => Deactivate();

        private void Deactivate()
        {
            Object.Active = false;
            Guns.Inactive.Add(this);
        }
    }

    private sealed class StayInside : Component
    {
        private Body body = null!;

        protected internal override void OnWake() => body = Object.Require<Body>();

        protected internal override void OnUpdate()
        {
            if (Swarm.IsOutside(Transform.Position)) body.Velocity = -Transform.Position / 4f;
        }
    }
}
