namespace Vantoria.Gallery;

/// <summary>Something that the autopilot avoids: a bullet, an enemy or a beam.</summary>
/// <param name="End">Second end of a line, such as a beam. Equal to Position for anything round.</param>
/// <param name="DegreesPerSecond">Speed at which a beam rotates about its start.</param>
public readonly record struct Threat(Vector2 Position, Vector2 End, Vector2 Velocity, float Radius, float DegreesPerSecond = 0f)
{
    public Threat After(float seconds) =>
        DegreesPerSecond == 0f ? this : this with { End = Position + (End - Position).Rotated(DegreesPerSecond * seconds) };
}

/// <summary>The autopilot's view of the battle, slightly late and inexact like a human player's.</summary>
internal sealed class Eyes(Skill skill, Random random)
{
    /// <summary>Seconds between two calls to <see cref="Look"/>.</summary>
    public const float Interval = 0.05f;

    /// <summary>Number of past positions stored for each object, one per call to <see cref="Look"/>.</summary>
    private const int MaxLooks = 16;

    /// <summary>Number of calls to <see cref="Look"/> over which the speed of an object is measured.</summary>
    // Must be even: one call covers 2.5 physics steps, and partial steps would make the measured speed fluctuate.
    private const int SpeedLooks = 2;

    /// <summary>Distance in world units within which the autopilot notices every object. Farther away, it overlooks some.</summary>
    private const float AlwaysNoticedDistance = 1.5f;

    /// <summary>Minimum length of a beam in world units. Shorter lines are decoration.</summary>
    private const float MinBeamLength = 8f;

    private const float BeamRadius = 0.25f;

    /// <summary>Speed in units per second below which an object counts as stationary.</summary>
    private const float RestSpeed = 1f;

    /// <summary>Minimum speed in units per second at which an enemy that was standing still counts as charging.</summary>
    private const float ChargeSpeed = 2f;

    /// <summary>Seconds for which the autopilot avoids the position that an enemy charges at.</summary>
    private const float ChargeSeconds = 1.3f;

    /// <summary>Extra clearance in world units around unwanted pickups, and around enemies that charge at the ship.</summary>
    private const float SafetyMargin = 0.3f;

    /// <summary>Extra clearance in world units around mines.</summary>
    private const float MineMargin = 1f;

    private readonly int delay = Math.Clamp((int)MathF.Round(skill.Reaction / Interval), SpeedLooks, MaxLooks - 1 - SpeedLooks);
    private readonly Dictionary<Collider, Track> tracks = [];
    private readonly Dictionary<LineRenderer, (int Look, Vector2 Way)> beams = [];
    private readonly List<Collider> overlaps = [];
    private readonly List<(int Since, Threat Place)> charges = [];
    private int look;

    private sealed class Track
    {
        public readonly Vector2[] Positions = new Vector2[MaxLooks];
        public int FirstLook, LastLook = -1;
        public Vector2 Error;
        public float SpeedFactor;
        public bool IsOverlooked;
    }

    /// <summary>Hostile bullets, beams and enemies near the ship.</summary>
    public List<Threat> Threats { get; } = [];

    /// <summary>Positions of the enemies on screen.</summary>
    public List<Vector2> Targets { get; } = [];

    public List<Vector2> Pickups { get; } = [];

    public void Look(Vector2 ship, float reach)
    {
        look++;
        Threats.Clear();
        Targets.Clear();
        Pickups.Clear();
        var screen = ScreenInWorld.Instance;
        screen.OverlapInScreenAll(LayerLibrary.EnemyBulletMask | LayerLibrary.EnemyMask, overlaps);
        foreach (var collider in overlaps)
        {
            var isEnemy = collider.Object.Layer == LayerLibrary.Enemy;
            if (isEnemy) Targets.Add(collider.Transform.Position);
            // Some enemies, such as postmen, do no damage on contact.
            if (!isEnemy || collider.Object.Get<DamageOnTouch>() is not null) AddThreat(collider, ship, reach);
        }
        screen.OverlapInScreenAll(1 << LayerLibrary.Pickup, overlaps);
        foreach (var pickup in overlaps)
        {
            if (IsUseful(pickup)) Pickups.Add(pickup.Transform.Position);
            else Threats.Add(new Threat(pickup.Transform.Position, pickup.Transform.Position, Vector2.Zero, RadiusOf(pickup) + SafetyMargin));
        }
        if (look % 4 == 0)
            foreach (var lost in tracks.Where(x => x.Value.LastLook < look - 4).Select(x => x.Key).ToList()) tracks.Remove(lost);
        AddBeams();
        charges.RemoveAll(x => look - x.Since > ChargeSeconds / Interval);
        Threats.AddRange(charges.Where(x => look - x.Since >= delay).Select(x => x.Place));
    }

    /// <summary>False for a pickup that would replace the ship with a weaker one.</summary>
    private static bool IsUseful(Collider pickup) =>
        pickup.Object.Get<SwitchShipItem>() is not { } ship
        || OwnedShip.FromSave(ship.shipId).Damage >= OwnedShip.FromSave(GlobalVariable.Battle.GetCurrentShipId()!).Damage;

    private void AddThreat(Collider collider, Vector2 ship, float reach)
    {
        if (!tracks.TryGetValue(collider, out var track)) tracks[collider] = track = new Track();
        // A pooled bullet that was missing in the previous call has been fired again, so start a new track.
        if (track.LastLook != look - 1) StartTracking(track);
        track.LastLook = look;
        track.Positions[look % MaxLooks] = collider.Transform.Position;
        if (collider.Object.Layer == LayerLibrary.Enemy) DetectCharge(collider, track, ship);
        var seenLook = look - delay;
        if (track.FirstLook > seenLook) return;
        var before = Math.Max(track.FirstLook, seenLook - SpeedLooks);
        var offset = track.Positions[(before + SpeedLooks) % MaxLooks] - track.Positions[before % MaxLooks];
        var velocity = offset / (SpeedLooks * Interval) * track.SpeedFactor;
        var position = track.Positions[seenLook % MaxLooks] + track.Error + velocity * (delay * Interval);
        var distance = Vector2.Distance(position, ship);
        if (distance > reach + velocity.Length() * skill.Foresight || track.IsOverlooked && distance > AlwaysNoticedDistance) return;
        var radius = RadiusOf(collider);
        // An enemy may slow down, so the threat reaches from its last known position to the predicted one.
        if (collider.Object.Layer == LayerLibrary.Enemy)
            Threats.Add(new Threat(track.Positions[seenLook % MaxLooks] + track.Error, position, velocity, radius));
        // A stationary bullet is a mine that is about to explode, so keep a larger distance from it.
        else Threats.Add(new Threat(position, position, velocity, velocity.Length() < RestSpeed ? radius + MineMargin : radius));
    }

    /// <summary>Detects an enemy that starts to charge at the ship's current position.</summary>
    private void DetectCharge(Collider collider, Track track, Vector2 ship)
    {
        if (track.FirstLook > look - 2) return;
        var (now, before, earlier) = (track.Positions[look % MaxLooks], track.Positions[(look - 1) % MaxLooks],
            track.Positions[(look - 2) % MaxLooks]);
        if (Vector2.Distance(now, before) > ChargeSpeed * Interval && Vector2.Distance(before, earlier) < RestSpeed * Interval)
            charges.Add((look, new Threat(ship, ship, Vector2.Zero, RadiusOf(collider) + SafetyMargin)));
    }

    private void StartTracking(Track track)
    {
        track.FirstLook = look;
        track.Error = new Vector2(NextGaussian(), NextGaussian()) * skill.Blur;
        track.SpeedFactor = 1f + NextGaussian() * skill.Blur;
        track.IsOverlooked = random.NextDouble() < skill.Overlooks;
    }

    /// <summary>Adds beams and their warning lines as threats. Unlike the speed of other threats, their rotation speed is known exactly.</summary>
    private void AddBeams()
    {
        foreach (var line in Scenes.FindAll<LineRenderer>())
        {
            if (line.Points.Count < 2 || line.UsesWorldSpace || line.Object.GetInParents<EnemyInfo>() is null || IsAimLine(line)) continue;
            var (from, to) = (line.Transform.TransformPoint(line.Points[0]), line.Transform.TransformPoint(line.Points[^1]));
            if (Vector2.Distance(from, to) <= MinBeamLength) continue;
            var direction = to - from;
            var degreesPerSecond = beams.TryGetValue(line, out var before) && before.Look == look - 1 ? before.Way.AngleTo(direction) / Interval : 0f;
            beams[line] = (look, direction);
            Threats.Add(new Threat(from, to, Vector2.Zero, BeamRadius, degreesPerSecond));
        }
    }

    /// <summary>True for the aiming line of a boss's gun. Unlike a beam, it does no damage.</summary>
    private static bool IsAimLine(LineRenderer line) => line.Object.Parent?.Get<GunOneForAll>() is not null;

    private static float RadiusOf(Collider collider)
    {
        var scale = collider.Transform.TransformVector(Vector2.UnitX).Length();
        return scale * collider switch { CircleCollider circle => circle.Radius, BoxCollider box => MathF.Max(box.Size.X, box.Size.Y) / 2f, _ => 0f };
    }

    /// <summary>Returns an approximately normally distributed random number with mean 0 and standard deviation 0.8.</summary>
    private float NextGaussian() => (float)(random.NextDouble() + random.NextDouble() + random.NextDouble() - 1.5) * 1.6f;
}
