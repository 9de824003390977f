namespace Vantoria.Gallery;

/// <summary>Steers the ship: away from what comes, towards pickups, and otherwise below somebody to shoot at.</summary>
/// <param name="phase">Of his swinging: no two flights are the same.</param>
internal sealed class Hand(Skill skill, float phase)
{
    /// <summary>Seconds between two moments that he thinks through.</summary>
    private const float Step = 0.08f;

    /// <summary>Of the ship: the radius in which it is hit, and two gaps around it that he finds tight, or rather near.</summary>
    private const float Core = 0.16f, Tight = 0.15f, Margin = 0.4f;

    /// <summary>The height at which he likes to fly, and how far he swings there.</summary>
    private const float Home = -4.2f, Sway = 0.4f;

    /// <summary>What he minds: being hit, a tight gap, a near one, and each unit beside or above the place where he wants to be.</summary>
    private const float HitCost = 60f, TightCost = 20f, NearCost = 2f, WayCost = 0.35f, HeightCost = 0.25f;

    /// <summary>Whoever fled above everybody hits nobody there: he minds the height so many times more, and as much again with each second.</summary>
    private const float Impatience = 8f;

    private static readonly Vector2[] Ways =
        [Vector2.Zero, .. from turn in Enumerable.Range(0, 12)
            from far in (float[])[0.3f, 0.8f, 1.6f, 2.8f] select Vector2.UnitY.Rotated(turn * 30f) * far];

    /// <summary>When he was last seen below somebody.</summary>
    private float wasBelow;

    /// <summary>Where he wants the ship to be.</summary>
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
        // Whoever came lowest is the most urgent one, but nobody crosses the whole screen for him.
        var victims = eyes.Victims.Where(x => x.Y > ship.Y + 1.5f).ToList();
        var below = victims.Count > 0 ? victims.MinBy(x => MathF.Abs(x.X - ship.X) + 0.3f * x.Y).X : ship.X * 0.5f;
        // Shots from both wings may pass a small enemy, so nobody stays right below.
        return new Vector2(below + Sway * MathF.Sin(2f * Time.Now + phase), Home);
    }

    /// <summary>What the way there may cost; hits soon count more than late ones.</summary>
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

    /// <summary>How near the ship comes on its way from here to there, as the threat sees it.</summary>
    private static float Distance(Vector2 from, Vector2 to, in Threat threat) =>
        threat.To == threat.At ? Distance(threat.At, from, to) : MathF.Min(Distance(from, threat.At, threat.To), Distance(to, threat.At, threat.To));

    /// <summary>From a point to a line.</summary>
    private static float Distance(Vector2 point, Vector2 from, Vector2 to)
    {
        var (line, away) = (to - from, point - from);
        var length = line.LengthSquared();
        return length < 1e-6f ? away.Length() : (away - line * Math.Clamp(Vector2.Dot(away, line) / length, 0f, 1f)).Length();
    }
}
