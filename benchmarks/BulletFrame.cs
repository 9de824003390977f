namespace Vantoria.Benchmarks;

/// <summary>A whole frame of the engine with 5,000 bullets that hit, are put away and are fired again; nothing is drawn.</summary>
public sealed class BulletFrame : IBenchmark
{
    public IEnumerable<Figure> Measure(int effort)
    {
        using var host = new Host();
        Contacts.SetLayersCollide(1, 2);
        var guns = new Guns();
        host.Add(new SceneObject("guns") { guns });
        foreach (var (at, velocity) in Swarm.Of(Swarm.Bullets, 8f))
        {
            host.Add(new SceneObject("bullet", 1)
            {
                new Body(),
                new CircleCollider { Radius = Swarm.BulletRadius },
                new Shot { Guns = guns, From = at, Velocity = velocity },
            });
        }
        foreach (var (at, velocity) in Swarm.Of(Swarm.Targets, 1f))
            host.Add(new SceneObject("target", 2) { new Body { Velocity = velocity }, new CircleCollider { Radius = Swarm.TargetRadius }, new Turning() }).Transform.Position = at;

        Action frame = () => GameLoop.Frame(1.0 / 60.0);
        Stopwatched.Repeat(300, frame);
        guns.Fired = 0;
        var best = Stopwatched.BestFrame(effort, frame);
        if (guns.Fired == 0) throw new InvalidOperationException("No bullet hit anything.");
        yield return new Figure("Frame with 5000 bullets, undrawn", best, 2, "ms");
        yield return new Figure("Garbage of that frame", Stopwatched.Garbage(Stopwatched.FramesInRound, frame), 0, "B");
    }

    /// <summary>Fires what was put away, so that the number in the air stays the same.</summary>
    private sealed class Guns : Component
    {
        public readonly List<Shot> Away = new(Swarm.Bullets);
        public int Fired;

        protected internal override void OnUpdate()
        {
            Fired += Away.Count;
            foreach (var shot in Away) shot.Object.Active = true;
            Away.Clear();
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
            if (Swarm.IsOut(Transform.Position)) PutAway();
        }

        protected internal override void OnTriggerEnter(Collider other) => PutAway();

        private void PutAway()
        {
            Object.Active = false;
            Guns.Away.Add(this);
        }
    }

    private sealed class Turning : Component
    {
        private Body body = null!;

        protected internal override void OnWake() => body = Object.Require<Body>();

        protected internal override void OnUpdate()
        {
            if (Swarm.IsOut(Transform.Position)) body.Velocity = -Transform.Position / 4f;
        }
    }
}
