namespace Vantoria.Gallery;

/// <summary>Something that the autopilot avoids: a bullet, an enemy or a beam.</summary>
/// <param name="To">End of a beam; equal to At for anything round.</param>
/// <param name="Turn">Degrees per second by which a beam rotates about its start.</param>
public readonly record struct Threat(Vector2 At, Vector2 To, Vector2 Speed, float Radius, float Turn = 0f)
{
    public Threat After(float seconds) => Turn == 0f ? this : this with { To = At + (To - At).Rotated(Turn * seconds) };
}

/// <summary>
/// The autopilot's view of the battle: positions and velocities of everything on screen, slightly late and inexact, as a human sees them. Future
/// movements are unknown to it.
/// </summary>
internal sealed class Eyes(Skill skill, Random chance)
{
    /// <summary>Seconds between two looks.</summary>
    public const float Interval = 0.05f;

    /// <summary>Number of looks that are remembered.</summary>
    private const int Memory = 16;

    /// <summary>
    /// Number of looks between the two positions that give a velocity. Bullets move in steps of 0.02 s, so only an even number spans whole steps.
    /// </summary>
    private const int SpeedLooks = 2;

    /// <summary>Distance in units at which even an overlooked object is noticed.</summary>
    private const float NoticedAnyway = 1.5f;

    /// <summary>Minimum length of a beam in units. Shorter lines are decoration.</summary>
    private const float MinBeamLength = 8f;

    private const float BeamRadius = 0.25f;

    /// <summary>
    /// Speeds in units per second below which an object is at rest and above which it charges, and the seconds for which a charge is a threat.
    /// </summary>
    private const float Rest = 1f, Rush = 2f, RushSeconds = 1.3f;

    /// <summary>Extra distance in units to keep from charging enemies and unwanted pickups, and from mines.</summary>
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

    /// <summary>Hostile bullets, beams and enemies near the ship.</summary>
    public List<Threat> Threats { get; } = [];

    /// <summary>Positions of the enemies on screen.</summary>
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

    /// <summary>False for a pickup that would replace the ship with a weaker one.</summary>
    private static bool IsWelcome(Collider gift) =>
        gift.Object.Get<SwitchShipItem>() is not { } ship
        || Firepower.OfOwnedShip(ship.shipId) >= Firepower.OfOwnedShip(GlobalVariable.Battle.GetCurrentShipId()!);

    private void See(Collider thing, Vector2 ship, float reach)
    {
        if (!tracks.TryGetValue(thing, out var track)) tracks[thing] = track = new Track();
        // Bullets are pooled: a bullet that was missing in the last look is a new one.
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
        // An enemy may slow down or turn back, so the threat covers its path from where it was seen to where it should be now. A bullet at rest is a
        // mine about to explode.
        if (thing.Object.Layer == LayerLibrary.Enemy) Threats.Add(new Threat(track.Places[seen % Memory] + track.Error, at, speed, radius));
        else Threats.Add(new Threat(at, at, speed, speed.Length() < Rest ? radius + MineRespect : radius));
    }

    /// <summary>Detects an enemy that starts to charge. It charges at the ship's current position, which therefore becomes a threat.</summary>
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

    /// <summary>Adds beams and their warning lines as threats, with their exact rotation speed.</summary>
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

    /// <summary>True for the aim line of a burst. It follows the ship and does no damage; only the bullets fired along it are threats.</summary>
    private static bool FollowsShip(LineRenderer line) => line.Object.Parent?.Get<GunOneForAll>() is not null;

    private static float RadiusOf(Collider thing)
    {
        var scale = thing.Transform.TransformVector(Vector2.UnitX).Length();
        return scale * thing switch { CircleCollider circle => circle.Radius, BoxCollider box => MathF.Max(box.Size.X, box.Size.Y) / 2f, _ => 0f };
    }

    /// <summary>Returns a random number with an approximately normal distribution, mostly near 0 and hardly ever beyond ±2.</summary>
    private float Bell() => (float)(chance.NextDouble() + chance.NextDouble() + chance.NextDouble() - 1.5) * 1.6f;
}
