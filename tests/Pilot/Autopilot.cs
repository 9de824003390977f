namespace Vantoria.Pilot;

/// <summary>
/// Steers a ship as a player does: it sees what is on the screen a moment late and not quite exactly, decides a few times a second, moves no
/// faster than a hand, and wants to stay below what it fires at.
/// </summary>
/// <param name="skill">From 0 to 1.</param>
internal sealed class Autopilot(SceneObject ship, float skill, int seed)
{
    private const float HandSpeed = 4.5f, Decisions = 5f, Ahead = 0.9f, Step = 0.06f, ShipRadius = 0.16f, Near = 0.3f, Edge = 3.2f, Lane = 0.2f;

    private readonly record struct Danger(Vector2 Position, Vector2 Velocity, float Radius);

    private readonly Random eyes = new(seed);
    private readonly Queue<(float Time, List<Danger> Dangers)> seen = new();
    private readonly List<Collider> found = [];
    private readonly float reaction = float.Lerp(0.4f, 0.2f, skill);
    private readonly float mistake = float.Lerp(0.8f, 0f, skill);
    private float nextDecision;
    private float goal;

    /// <summary>The most hostile shots that were on the screen at once.</summary>
    public int MostShots { get; private set; }

    public void Fly(float wish)
    {
        Look();
        var place = ship.Transform.Position;
        if (Time.Now >= nextDecision)
        {
            nextDecision = Time.Now + 1f / Decisions;
            goal = Choose(place, wish);
        }
        var reach = HandSpeed * Time.Delta;
        ship.Transform.Position = place with { X = place.X + Math.Clamp(goal - place.X, -reach, reach) };
    }

    private void Look()
    {
        Contacts.InBox(Vector2.Zero, new Vector2(8f, 14f), 0f, LayerLibrary.EnemyBulletMask, found);
        MostShots = Math.Max(MostShots, found.Count);
        seen.Enqueue((Time.Now, found.ConvertAll(DangerOf)));
        while (seen.Count > 1 && Time.Now - seen.Peek().Time > reaction) seen.Dequeue();
    }

    private Danger DangerOf(Collider shot)
    {
        var place = shot.Transform.Position + new Vector2((eyes.NextSingle() - 0.5f) * mistake, 0f);
        // A beam is as dangerous beside the ship as where it begins.
        if (shot is BoxCollider beam) return new Danger(place with { Y = ship.Transform.Position.Y }, Vector2.Zero, beam.Size.X / 2f);
        var radius = shot.Object.Get<BulletExplosion>()?.explosionRadius ?? (shot as CircleCollider)?.Radius ?? 0f;
        return new Danger(place, shot.Object.Get<Body>()?.Velocity ?? Vector2.Zero, radius);
    }

    private float Choose(Vector2 place, float wish)
    {
        var (time, dangers) = seen.Peek();
        var late = Time.Now - time;
        var (best, least) = (place.X, float.MaxValue);
        for (var x = -Edge; x <= Edge; x += Lane)
        {
            var cost = MathF.Abs(x - wish) * 0.25f + MathF.Abs(x - place.X) * 0.05f;
            foreach (var danger in dangers) cost += CostOf(danger, late, place, x);
            if (cost < least) (best, least) = (x, cost);
        }
        return best;
    }

    /// <summary>On the way to a place: the nearer and the sooner, the worse.</summary>
    private static float CostOf(Danger danger, float late, Vector2 place, float x)
    {
        var cost = 0f;
        for (var t = 0f; t <= Ahead; t += Step)
        {
            var then = place with { X = place.X + Math.Clamp(x - place.X, -HandSpeed * t, HandSpeed * t) };
            var gap = Vector2.Distance(danger.Position + danger.Velocity * (t + late), then) - danger.Radius - ShipRadius;
            if (gap < Near) cost += (Near - gap) * (gap < 0f ? 60f : 6f) * (1.2f - t);
        }
        return cost;
    }
}
