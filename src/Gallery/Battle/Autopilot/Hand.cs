namespace Vantoria.Gallery;

/// <summary>Steers the ship to pickups or below an enemy, and avoids threats on the way.</summary>
/// <param name="phase">Phase of the sideways sway. Random, so that every flight is different.</param>
internal sealed class Hand(Skill skill, float phase)
{
    /// <summary>Time step in seconds for simulating a path.</summary>
    private const float TimeStep = 0.08f;

    /// <summary>Radius of the ship's hitbox in world units.</summary>
    private const float HitRadius = 0.16f;

    /// <summary>Distances in units below which a bullet counts as a very close miss (TightGap) or a close miss (NearGap).</summary>
    private const float TightGap = 0.15f, NearGap = 0.4f;

    /// <summary>Y position that the ship prefers, and the amplitude of its sideways sway there.</summary>
    private const float HomeY = -4.2f, SwayWidth = 0.4f;

    /// <summary>Penalties for a hit, a very close miss and a close miss.</summary>
    private const float HitCost = 60f, TightCost = 20f, NearCost = 2f;

    /// <summary>Penalties per unit of horizontal and of vertical distance from the desired position.</summary>
    private const float HorizontalCost = 0.35f, HeightCost = 0.25f;

    /// <summary>Distance in units that an enemy must be above the ship to be hit.</summary>
    private const float FiringDistance = 1.5f;

    /// <summary>Lowest Y position for shooting at enemies that are too low for <see cref="HomeY"/>.</summary>
    private const float LowestY = -5.6f;

    /// <summary>Y position to which the ship lures enemies that it cannot fly below.</summary>
    private const float LureY = -1f;

    /// <summary>Multiplier for <see cref="HeightCost"/> while the ship is too high to hit any enemy.</summary>
    private const float TooHighFactor = 8f;

    private static readonly Vector2[] Offsets =
        [Vector2.Zero, .. from turn in Enumerable.Range(0, 12)
            from far in (float[])[0.3f, 0.8f, 1.6f, 2.8f] select Vector2.UnitY.Rotated(turn * 30f) * far];

    /// <summary>Last time at which the ship could hit an enemy, or there were no enemies.</summary>
    private float lastInRangeTime;

    /// <summary>Position to which the ship is steered.</summary>
    public Vector2 Target { get; private set; } = new(0f, HomeY);

    public void Decide(Vector2 ship, Eyes eyes)
    {
        var desired = ChoosePosition(ship, eyes);
        var isTooHigh = eyes.Targets.Count > 0 && eyes.Targets.TrueForAll(x => x.Y < ship.Y + FiringDistance);
        if (!isTooHigh) lastInRangeTime = Time.Now;
        // The cost increases with the time for which the ship has been too high, so that the ship finally breaks through the enemies below.
        var heightCost = isTooHigh ? HeightCost * TooHighFactor * (1f + Time.Now - lastInRangeTime) : HeightCost;
        var best = float.MaxValue;
        foreach (var offset in Offsets)
        {
            var end = ScreenInWorld.Instance.ClampPosInScreen(ship + offset, 0.6f);
            var cost = MathF.Abs(end.X - desired.X) * HorizontalCost + MathF.Abs(end.Y - desired.Y) * heightCost;
            cost += PathCost(ship, end, eyes.Threats, best - cost);
            if (cost >= best) continue;
            (best, Target) = (cost, end);
        }
    }

    public Vector2 Move(Vector2 ship, float seconds)
    {
        var (offset, step) = (Target - ship, skill.Pace * seconds);
        return offset.Length() <= step ? Target : ship + Vector2.Normalize(offset) * step;
    }

    private Vector2 ChoosePosition(Vector2 ship, Eyes eyes)
    {
        // Without an enemy in sight, there is time to fetch those that are far up.
        var highest = eyes.Targets.Count > 0 ? 1f : 5f;
        var pickups = eyes.Pickups.Where(x => x.Y < highest && MathF.Abs(x.X - ship.X) < 4f).ToList();
        if (pickups.Count > 0) return pickups.MinBy(x => Vector2.Distance(x, ship));
        var y = ChooseHeight(eyes.Targets);
        // Prefer enemies that are nearly straight ahead and low.
        var targets = eyes.Targets.FindAll(x => x.Y >= ship.Y + FiringDistance);
        if (targets.Count == 0) targets = eyes.Targets.FindAll(x => x.Y >= y + FiringDistance);
        var targetX = targets.Count > 0 ? targets.MinBy(x => MathF.Abs(x.X - ship.X) + 0.3f * x.Y).X : ship.X * 0.5f;
        // Sway, because otherwise a small enemy can stay untouched between the bullets of the two wings.
        return new Vector2(targetX + SwayWidth * MathF.Sin(2f * Time.Now + phase), y);
    }

    /// <summary>Returns the Y position from which the ship can hit an enemy.</summary>
    private static float ChooseHeight(List<Vector2> targets)
    {
        var highest = targets.Select(x => x.Y).DefaultIfEmpty(float.PositiveInfinity).Max() - FiringDistance;
        return highest > HomeY ? HomeY : highest > LowestY ? highest : LureY;
    }

    /// <summary>Returns the cost of all threats along a path. Early hits cost more than late ones.</summary>
    private float PathCost(Vector2 from, Vector2 to, List<Threat> threats, float limit)
    {
        var (path, cost) = (to - from, 0f);
        var length = path.Length();
        var ship = from;
        for (var t = 0f; t < skill.Foresight && cost < limit; t += TimeStep)
        {
            var next = length < 0.01f ? from : from + path * MathF.Min(1f, skill.Pace * (t + TimeStep) / length);
            foreach (var threat in threats)
            {
                var gap = Distance(ship - threat.Velocity * t, next - threat.Velocity * (t + TimeStep), threat.After(t)) - threat.Radius - HitRadius;
                if (gap < 0f) cost += HitCost * TimeStep / (0.15f + t);
                else if (gap < TightGap) cost += TightCost * TimeStep / (0.15f + t);
                else if (gap < NearGap) cost += NearCost * TimeStep * (1f - gap / NearGap) / (0.15f + t);
            }
            ship = next;
        }
        return cost;
    }

    /// <summary>Returns the smallest distance between a threat and the ship's path during one time step.</summary>
    private static float Distance(Vector2 from, Vector2 to, in Threat threat) =>
        threat.End == threat.Position ? Distance(threat.Position, from, to)
            // The ship's path is short, so if the threat is a line, it is enough to check the path's two ends.
            : MathF.Min(Distance(from, threat.Position, threat.End), Distance(to, threat.Position, threat.End));

    /// <summary>Returns the distance from a point to a line segment.</summary>
    private static float Distance(Vector2 point, Vector2 from, Vector2 to)
    {
        var (line, away) = (to - from, point - from);
        var length = line.LengthSquared();
        return length < 1e-6f ? away.Length() : (away - line * Math.Clamp(Vector2.Dot(away, line) / length, 0f, 1f)).Length();
    }
}
