namespace Vantoria.Gallery;

/// <summary>Something to keep away from.</summary>
/// <param name="To">The other end of a beam; the same place for everything round.</param>
/// <param name="Turn">Degrees a second that a beam turns about its beginning.</param>
public readonly record struct Threat(Vector2 At, Vector2 To, Vector2 Speed, float Radius, float Turn = 0f)
{
    public Threat After(float seconds) => Turn == 0f ? this : this with { To = At + (To - At).Rotated(Turn * seconds) };
}

/// <summary>
/// What a pilot sees: where things are on the screen and how they move, a moment late and not quite exactly. He knows nothing of what they will do.
/// </summary>
internal sealed class Eyes(Skill skill, Random chance)
{
    /// <summary>Seconds between two looks.</summary>
    public const float Interval = 0.05f;

    /// <summary>Looks that he remembers.</summary>
    private const int Memory = 16;

    /// <summary>Looks between the two places that tell a speed. Shots move in steps of 0.02 s: only an even number of looks holds whole ones.</summary>
    private const int SpeedLooks = 2;

    /// <summary>So near even an overlooked thing is seen.</summary>
    private const float NoticedAnyway = 1.5f;

    /// <summary>Shorter lines are decoration.</summary>
    private const float MinBeamLength = 8f;

    private const float BeamRadius = 0.25f;

    /// <summary>Units a second: slower counts as lying still, faster as rushing off. A rush lasts so many seconds.</summary>
    private const float Rest = 1f, Rush = 2f, RushSeconds = 1.3f;

    /// <summary>Room that he leaves around what may grow or swerve, and around what is about to burst.</summary>
    private const float Respect = 0.3f, MineRespect = 1f;

    private readonly int delay = Math.Clamp((int)MathF.Round(skill.Reaction / Interval), SpeedLooks, Memory - 1 - SpeedLooks);
    private readonly Dictionary<Collider, Track> tracks = [];
    private readonly Dictionary<LineRenderer, (int Look, Vector2 Way)> beams = [];
    private readonly List<Collider> found = [];
    private readonly List<(int Since, Threat Place)> rushes = [];
    private int look;

    private sealed class Track
    {
        public readonly Vector2[] Places = new Vector2[Memory];
        public int First, Last = -1;
        public Vector2 Error;
        public float Misjudged;
        public bool IsOverlooked;
    }

    /// <summary>Hostile shots and enemies near the ship.</summary>
    public List<Threat> Threats { get; } = [];

    /// <summary>Where the enemies are that could be shot at.</summary>
    public List<Vector2> Victims { get; } = [];

    public List<Vector2> Pickups { get; } = [];

    public void Look(Vector2 ship, float reach)
    {
        look++;
        Threats.Clear();
        Victims.Clear();
        Pickups.Clear();
        var screen = ScreenInWorld.Instance;
        screen.OverlapInScreenAll(LayerLibrary.EnemyBulletMask | LayerLibrary.EnemyMask, found);
        foreach (var thing in found)
        {
            if (thing.Object.Layer == LayerLibrary.Enemy) Victims.Add(thing.Transform.Position);
            if (thing.Object.Get<GiftOnTouch>() is null) See(thing, ship, reach);
            else Pickups.Add(thing.Transform.Position);
        }
        screen.OverlapInScreenAll(1 << LayerLibrary.Pickup, found);
        foreach (var gift in found)
        {
            if (IsWelcome(gift)) Pickups.Add(gift.Transform.Position);
            else Threats.Add(new Threat(gift.Transform.Position, gift.Transform.Position, Vector2.Zero, RadiusOf(gift) + Respect));
        }
        if (look % 4 == 0)
            foreach (var gone in tracks.Where(x => x.Value.Last < look - 4).Select(x => x.Key).ToList()) tracks.Remove(gone);
        SeeBeams();
        rushes.RemoveAll(x => look - x.Since > RushSeconds / Interval);
        Threats.AddRange(rushes.Where(x => look - x.Since >= delay).Select(x => x.Place));
    }

    /// <summary>Nobody swaps his ship for a weaker one.</summary>
    private static bool IsWelcome(Collider gift) =>
        gift.Object.Get<SwitchShipItem>() is not { } ship
        || Firepower.OfOwnedShip(ship.shipId) >= Firepower.OfOwnedShip(GlobalVariable.Battle.GetCurrentShipId()!);

    private void See(Collider thing, Vector2 ship, float reach)
    {
        if (!tracks.TryGetValue(thing, out var track)) tracks[thing] = track = new Track();
        // Shots are used again and again; one that was away is a new one.
        if (track.Last != look - 1) Notice(track);
        track.Last = look;
        track.Places[look % Memory] = thing.Transform.Position;
        if (thing.Object.Layer == LayerLibrary.Enemy) SeeRush(thing, track, ship);
        var seen = look - delay;
        if (track.First > seen) return;
        var before = Math.Max(track.First, seen - SpeedLooks);
        var way = track.Places[(before + SpeedLooks) % Memory] - track.Places[before % Memory];
        var speed = way / (SpeedLooks * Interval) * track.Misjudged;
        var at = track.Places[seen % Memory] + track.Error + speed * (delay * Interval);
        var distance = Vector2.Distance(at, ship);
        if (distance > reach + speed.Length() * skill.Foresight || track.IsOverlooked && distance > NoticedAnyway) return;
        var radius = RadiusOf(thing);
        // An enemy may slow down or turn back, so the whole stretch where he could be is his. What lies still is about to burst.
        if (thing.Object.Layer == LayerLibrary.Enemy) Threats.Add(new Threat(track.Places[seen % Memory] + track.Error, at, speed, radius));
        else Threats.Add(new Threat(at, at, speed, speed.Length() < Rest ? radius + MineRespect : radius));
    }

    /// <summary>Whoever rushes off out of a rest goes for the ship: its place is no good place any more.</summary>
    private void SeeRush(Collider thing, Track track, Vector2 ship)
    {
        if (track.First > look - 2) return;
        var (now, before, earlier) = (track.Places[look % Memory], track.Places[(look - 1) % Memory], track.Places[(look - 2) % Memory]);
        if (Vector2.Distance(now, before) > Rush * Interval && Vector2.Distance(before, earlier) < Rest * Interval)
            rushes.Add((look, new Threat(ship, ship, Vector2.Zero, RadiusOf(thing) + Respect)));
    }

    private void Notice(Track track)
    {
        track.First = look;
        track.Error = new Vector2(Bell(), Bell()) * skill.Blur;
        track.Misjudged = 1f + Bell() * skill.Blur;
        track.IsOverlooked = chance.NextDouble() < skill.Overlooks;
    }

    /// <summary>Beams, and the lines that warn of them. How they turn is plain to see.</summary>
    private void SeeBeams()
    {
        foreach (var line in Scenes.FindAll<LineRenderer>())
        {
            if (line.Points.Count < 2 || line.InWorld || line.Object.GetInParents<EnemyInfo>() is null || FollowsShip(line)) continue;
            var (from, to) = (line.Transform.TransformPoint(line.Points[0]), line.Transform.TransformPoint(line.Points[^1]));
            if (Vector2.Distance(from, to) <= MinBeamLength) continue;
            var way = to - from;
            var turn = beams.TryGetValue(line, out var before) && before.Look == look - 1 ? before.Way.AngleTo(way) / Interval : 0f;
            beams[line] = (look, way);
            Threats.Add(new Threat(from, to, Vector2.Zero, BeamRadius, turn));
        }
    }

    /// <summary>The aim line of a stream hurts nobody, and nobody gets away from it: what counts are the shots that will come along it.</summary>
    private static bool FollowsShip(LineRenderer line) => line.Object.Parent?.Get<GunOneForAll>() is not null;

    private static float RadiusOf(Collider thing)
    {
        var scale = thing.Transform.TransformVector(Vector2.UnitX).Length();
        return scale * thing switch { CircleCollider circle => circle.Radius, BoxCollider box => MathF.Max(box.Size.X, box.Size.Y) / 2f, _ => 0f };
    }

    /// <summary>Mostly near 0, hardly ever beyond 2.</summary>
    private float Bell() => (float)(chance.NextDouble() + chance.NextDouble() + chance.NextDouble() - 1.5) * 1.6f;
}
