using nkast.Aether.Physics2D.Dynamics;
using Body = Nimbrel.Engine.Body;
using PeerBody = nkast.Aether.Physics2D.Dynamics.Body;
using PeerVector = nkast.Aether.Physics2D.Common.Vector2;

namespace Vantoria.Benchmarks;

/// <summary>Compares one physics step of the same scene in our engine and in Aether.Physics2D.</summary>
public sealed class ContactsAgainstPeer : IBenchmark
{
    private const int StepsInRound = 10;

    public IEnumerable<Figure> Measure(int effort)
    {
        using var host = new Host();
        var ours = new Ours(host);
        var peer = new Peer();
        Timing.Repeat(100, ours.Step);
        Timing.Repeat(20, peer.Step);
        ours.Entries = peer.Entries = 0;

        var rounds = 12 * effort;
        var (a, b) = Timing.Best(rounds, () => Timing.Repeat(StepsInRound, ours.Step), () => Timing.Repeat(StepsInRound, peer.Step));

        // A step that is faster because it misses contacts is not a valid result.
        if (ours.Entries < peer.Entries * 0.9)
            throw new InvalidOperationException($"Only {ours.Entries} contacts were found, but Aether.Physics2D found {peer.Entries}.");
        yield return new Figure("Contacts step, 5000 bullets, 60 targets", a / StepsInRound, b / StepsInRound, "ms");
    }

    private sealed class Counter(Ours ours) : Component
    {
        protected internal override void OnTriggerEnter(Collider other) => ours.Entries++;
    }

    private sealed class Ours
    {
        private readonly List<Transform> all = [];

        public int Entries;

        public Ours(Host host)
        {
            Contacts.SetLayersCollide(1, 2);
            foreach (var (position, velocity) in Swarm.Create(Swarm.Bullets, 8f))
                Add(host, 1, position, velocity, Swarm.BulletRadius, new Counter(this));
            foreach (var (position, velocity) in Swarm.Create(Swarm.Targets, 1f)) Add(host, 2, position, velocity, Swarm.TargetRadius);
        }

        private void Add(Host host, int layer, Vector2 position, Vector2 velocity, float radius, Component? extra = null)
        {
            var x = new SceneObject("x", layer) { At = position };
            x.Add(new Body { Velocity = velocity });
            x.Add(new CircleCollider { Radius = radius });
            if (extra is not null) x.Add(extra);
            host.Add(x);
            all.Add(x.Transform);
        }

        public void Step()
        {
            Contacts.Step(Swarm.Step);
            foreach (var transform in all)
                if (Swarm.IsOutside(transform.Position)) transform.Position = Swarm.WrapAround(transform.Position);
        }
    }

    private sealed class Peer
    {
        private readonly World world = new(PeerVector.Zero);
        private readonly List<PeerBody> all = [];

        public int Entries;

        public Peer()
        {
            foreach (var (position, velocity) in Swarm.Create(Swarm.Bullets, 8f))
                Add(BodyType.Dynamic, position, velocity, Swarm.BulletRadius, Category.Cat1, Category.Cat2);
            foreach (var (position, velocity) in Swarm.Create(Swarm.Targets, 1f))
                Add(BodyType.Kinematic, position, velocity, Swarm.TargetRadius, Category.Cat2, Category.Cat1);
        }

        private void Add(BodyType type, Vector2 position, Vector2 velocity, float radius, Category own, Category others)
        {
            var body = world.CreateBody(new PeerVector(position.X, position.Y), 0f, type);
            body.IgnoreGravity = true;
            body.SleepingAllowed = false;
            var fixture = body.CreateCircle(radius, 1f);
            fixture.IsSensor = true;
            fixture.CollisionCategories = own;
            fixture.CollidesWith = others;
            if (type == BodyType.Dynamic)
            {
                fixture.OnCollision += (_, _, _) =>
                {
                    Entries++;
                    return true;
                };
            }
            body.LinearVelocity = new PeerVector(velocity.X, velocity.Y);
            all.Add(body);
        }

        public void Step()
        {
            world.Step(Swarm.Step);
            foreach (var body in all)
            {
                var position = new Vector2(body.Position.X, body.Position.Y);
                if (!Swarm.IsOutside(position)) continue;
                var wrapped = Swarm.WrapAround(position);
                body.Position = new PeerVector(wrapped.X, wrapped.Y);
            }
        }
    }
}
