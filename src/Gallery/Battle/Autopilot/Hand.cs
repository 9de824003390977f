namespace Vantoria.Gallery;

/// <summary>Steers the ship away from threats, towards pickups, and otherwise below an enemy to shoot at.</summary>
/// <param name="phase">Phase of the sideways sway, which makes every flight different.</param>
internal sealed class Hand(Skill skill, float phase)
{
    /// <summary>Time step in seconds for simulating a path.</summary>
    private const float Step = 0.08f;

    /// <summary>Radius of the ship's hitbox, and the gaps between it and a threat that count as tight and as near, in units.</summary>
    private const float Core = 0.16f, Tight = 0.15f, Margin = 0.4f;

    /// <summary>Preferred height of the ship, and the amplitude of its sideways sway there.</summary>
    private const float Home = -4.2f, Sway = 0.4f;

    /// <summary>Costs of a hit, a tight gap and a near gap, and of each unit of horizontal and vertical distance from the desired position.</summary>
    private const float HitCost = 60f, TightCost = 20f, NearCost = 2f, WayCost = 0.35f, HeightCost = 0.25f;

    /// <summary>Factor for the height cost while the ship is above all enemies and cannot hit them. It is added again with each second.</summary>
    private const float Impatience = 8f;

    private static readonly Vector2[] Ways =
        [Vector2.Zero, .. from turn in Enumerable.Range(0, 12)
            from far in (float[])[0.3f, 0.8f, 1.6f, 2.8f] select Vector2.UnitY.Rotated(turn * 30f) * far];

    /// <summary>Time at which the ship was last not above all enemies.</summary>
    private float wasBelow;

    /// <summary>Position to which the ship is steered.</summary>
    public Vector2 Target { get; private set; } = new(0f, Home);

    public void Decide(Vector2 ship, Eyes eyes)
    {
        var wish = Wish(ship, eyes);
        var isAboveAll = eyes.Victims.Count > 0 && eyes.Victims.TrueForAll(x => x.Y < ship.Y);
        if (!isAboveAll) wasBelow = Time.Now;
        var heightCost = isAboveAll ? HeightCost * Impatience * (1f + Time.Now - wasBelow) : HeightCost;
        var best = float.MaxValue;
        foreach (var way in Ways)
        {
            var end = ScreenInWorld.Instance.ClampPosInScreen(ship + way, 0.6f);
            var cost = MathF.Abs(end.X - wish.X) * WayCost + MathF.Abs(end.Y - wish.Y) * heightCost;
            cost += Danger(ship, end, eyes.Threats, best - cost);
            if (cost >= best) continue;
            (best, Target) = (cost, end);
        }
    }

    public Vector2 Move(Vector2 ship, float seconds)
    {
        var (way, step) = (Target - ship, skill.Pace * seconds);
        return way.Length() <= step ? Target : ship + Vector2.Normalize(way) * step;
    }

    private Vector2 Wish(Vector2 ship, Eyes eyes)
    {
        var gifts = eyes.Pickups.Where(x => x.Y < 1f && MathF.Abs(x.X - ship.X) < 4f).ToList();
        if (gifts.Count > 0) return gifts.MinBy(x => Vector2.Distance(x, ship));
        // The lowest enemy is the most urgent target, unless it is far to the side.
        var victims = eyes.Victims.Where(x => x.Y > ship.Y + 1.5f).ToList();
        var below = victims.Count > 0 ? victims.MinBy(x => MathF.Abs(x.X - ship.X) + 0.3f * x.Y).X : ship.X * 0.5f;
        // Bullets from both wings can pass a small enemy on either side, so the ship sways instead of staying right below it.
        return new Vector2(below + Sway * MathF.Sin(2f * Time.Now + phase), Home);
    }

    /// <summary>Returns the cost of all threats along a path. Early hits cost more than late ones.</summary>
    private float Danger(Vector2 from, Vector2 to, List<Threat> threats, float enough)
    {
        var (way, danger) = (to - from, 0f);
        var length = way.Length();
        var ship = from;
        for (var t = 0f; t < skill.Foresight && danger < enough; t += Step)
        {
            var next = length < 0.01f ? from : from + way * MathF.Min(1f, skill.Pace * (t + Step) / length);
            foreach (var threat in threats)
            {
                var gap = Distance(ship - threat.Speed * t, next - threat.Speed * (t + Step), threat.After(t)) - threat.Radius - Core;
                if (gap < 0f) danger += HitCost * Step / (0.15f + t);
                else if (gap < Tight) danger += TightCost * Step / (0.15f + t);
                else if (gap < Margin) danger += NearCost * Step * (1f - gap / Margin) / (0.15f + t);
            }
            ship = next;
        }
        return danger;
    }

    /// <summary>Returns the smallest gap between the ship on its path and a threat, both relative to the threat's movement.</summary>
    private static float Distance(Vector2 from, Vector2 to, in Threat threat) =>
        threat.To == threat.At ? Distance(threat.At, from, to) : MathF.Min(Distance(from, threat.At, threat.To), Distance(to, threat.At, threat.To));

    /// <summary>Returns the distance from a point to a line segment.</summary>
    private static float Distance(Vector2 point, Vector2 from, Vector2 to)
    {
        var (line, away) = (to - from, point - from);
        var length = line.LengthSquared();
        return length < 1e-6f ? away.Length() : (away - line * Math.Clamp(Vector2.Dot(away, line) / length, 0f, 1f)).Length();
    }
}
