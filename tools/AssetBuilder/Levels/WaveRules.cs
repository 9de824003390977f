using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>What keeps a wave fair, and lets it end: only what falls may leave.</summary>
public static class WaveRules
{
    private const float Side = 3.5f, Top = 6f;

    /// <summary>Nobody waits in the ship's third of the screen.</summary>
    private const float Low = -2.1f;

    private const float MaxStartSeconds = 60f;

    public static void Check(Enemy enemy, Species species)
    {
        var flight = enemy.Flight;
        if (enemy.Fire is not null && species.Usual is null) throw new SlipException($"\"{enemy.Id}\" cannot fire.");
        if (enemy.Delay < 0f) throw new SlipException($"\"{enemy.Id}\" starts before the wave.");
        if (enemy.Delay > MaxStartSeconds) throw new SlipException($"\"{enemy.Id}\" starts after {enemy.Delay:0} seconds; nobody waits that long.");
        if (flight.FallSpeed > 0f != (species.Kind == Kind.Falls))
            throw new SlipException($"\"{enemy.Id}\" {(species.Kind == Kind.Falls ? "can only fall" : "does not fall")}.");
        if (flight.Habits.Any(x => x.Kind == HabitKind.Chase) != (species.Kind == Kind.Chases))
            throw new SlipException($"\"{enemy.Id}\" {(species.Kind == Kind.Chases ? "only chases" : "does not chase")}.");
        if (flight.FallSpeed > 0f)
        {
            if (flight.FallSpeed is < 0.5f or > 9f) throw new SlipException($"\"{enemy.Id}\" falls 0.5 to 9 units a second.");
            if (flight.Habits.Count > 0) throw new SlipException($"\"{enemy.Id}\" can only fall.");
            if (MathF.Abs(flight.Path[0].X) > Side) throw new SlipException($"\"{enemy.Id}\" falls beside the screen.");
            return;
        }
        if (flight.Seconds < 0.5f) throw new SlipException($"\"{enemy.Id}\" needs at least half a second to arrive.");
        if (flight.Loops)
        {
            if (!IsEverInSight(flight.Path)) throw new SlipException($"The loop of \"{enemy.Id}\" is never in sight.");
            if (MathF.Abs(flight.Path[0].X) < Side + 0.3f && flight.Path[0].Y < 1f)
                throw new SlipException($"The loop of \"{enemy.Id}\" begins too low: it appears there.");
            return;
        }
        CheckPlace(enemy.Id, flight.Path[^1]);
    }

    /// <summary>Somebody who is placed, and all places of his patrol.</summary>
    public static void Check(Placed placed, Species? species)
    {
        if (placed.Delay is < 0f or > MaxStartSeconds)
            throw new SlipException($"\"{placed.Id}\" comes after {placed.Delay:0.#} seconds; 0 to {MaxStartSeconds} are possible.");
        if (species is not null && species.Usual is null && placed.Enemy?.Fire is not null) throw new SlipException($"\"{placed.Id}\" cannot fire.");
        // Whoever falls starts above the screen, however high.
        foreach (var place in placed.Places) CheckPlace(placed.Id, species?.Kind == Kind.Falls ? place with { Y = 0f } : place);
    }

    private static void CheckPlace(string id, Vector2 place)
    {
        if (MathF.Abs(place.X) > Side || place.Y is < Low or > Top)
            throw new SlipException($"\"{id}\" ends at {place.X:0.#},{place.Y:0.#}, outside of -{Side},{Low} to {Side},{Top}.");
    }

    public static bool IsInSight(Vector2 place) => place is { X: > -Side and < Side, Y: > Low and < Top };

    private static bool IsEverInSight(Vector2[] path)
    {
        for (var i = 1; i < path.Length; i++)
            for (var part = 0f; part < 1f; part += 0.1f)
                if (IsInSight(Vector2.Lerp(path[i - 1], path[i], part))) return true;
        return false;
    }
}
