using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Checks that a wave is fair and can be finished.</summary>
public static class WaveRules
{
    private const float Side = 3.5f, Top = 6f;

    /// <summary>Minimum height at which enemies may stop. The space below is for the ship.</summary>
    private const float Bottom = -2.1f;

    private const float MaxStartSeconds = 60f;

    public static void Check(Enemy enemy, Species species)
    {
        var flight = enemy.Flight;
        if (enemy.Fire is not null && species.DefaultFire is null) throw new LevelSyntaxException($"\"{enemy.Id}\" cannot fire.");
        if (enemy.Delay < 0f) throw new LevelSyntaxException($"\"{enemy.Id}\" starts before the wave.");
        if (enemy.Delay > MaxStartSeconds)
            throw new LevelSyntaxException($"\"{enemy.Id}\" must start within {MaxStartSeconds} seconds, not after {enemy.Delay:0}.");
        if (flight.FallSpeed > 0f != (species.Kind == Kind.Falls))
            throw new LevelSyntaxException($"\"{enemy.Id}\" {(species.Kind == Kind.Falls ? "can only fall" : "does not fall")}.");
        if (flight.Habits.Any(x => x.Kind == HabitKind.Chase) != (species.Kind == Kind.Chases))
            throw new LevelSyntaxException($"\"{enemy.Id}\" {(species.Kind == Kind.Chases ? "only chases" : "does not chase")}.");
        if (flight.FallSpeed > 0f)
        {
            if (flight.FallSpeed is < 0.5f or > 9f) throw new LevelSyntaxException($"\"{enemy.Id}\" must fall at 0.5 to 9 units per second.");
            if (flight.Habits.Count > 0) throw new LevelSyntaxException($"\"{enemy.Id}\" can only fall.");
            if (MathF.Abs(flight.Path[0].X) > Side) throw new LevelSyntaxException($"\"{enemy.Id}\" must fall within the screen.");
            return;
        }
        if (flight.Seconds < 0.5f) throw new LevelSyntaxException($"\"{enemy.Id}\" needs at least half a second to arrive.");
        if (flight.Loops)
        {
            if (!IsEverInSight(flight.Path)) throw new LevelSyntaxException($"The loop of \"{enemy.Id}\" is never in sight.");
            if (MathF.Abs(flight.Path[0].X) < Side + 0.3f && flight.Path[0].Y < 1f)
                throw new LevelSyntaxException($"The loop of \"{enemy.Id}\" must start higher up or outside the screen.");
            return;
        }
        CheckPlace(enemy.Id, flight.Path[^1]);
    }

    public static void Check(Placed placed, Species? species)
    {
        if (placed.Delay is < 0f or > MaxStartSeconds)
            throw new LevelSyntaxException($"\"{placed.Id}\" must appear after 0 to {MaxStartSeconds} seconds, not after {placed.Delay:0.#}.");
        if (species is not null && species.DefaultFire is null && placed.Enemy?.Fire is not null)
            throw new LevelSyntaxException($"\"{placed.Id}\" cannot fire.");
        // The height of a falling enemy is not checked, because it always starts above the screen.
        foreach (var place in placed.Places) CheckPlace(placed.Id, species?.Kind == Kind.Falls ? place with { Y = 0f } : place);
    }

    /// <summary>Returns true if an enemy could swap places with one that has stopped below the ship, and then stay there, where no shot reaches it.</summary>
    public static bool CanStrandEnemies(Wave wave)
    {
        var habits = wave.Enemies.Concat(wave.Placed.Select(x => x.Enemy).OfType<Enemy>()).SelectMany(x => x.Flight.Habits).ToList();
        return habits.Exists(x => x.Kind == HabitKind.Swap) && habits.Exists(x => x.Kind is HabitKind.Dart or HabitKind.Run);
    }

    private static void CheckPlace(string id, Vector2 place)
    {
        if (MathF.Abs(place.X) > Side || place.Y is < Bottom or > Top)
            throw new LevelSyntaxException($"\"{id}\" ends at {place.X:0.#},{place.Y:0.#}, outside of -{Side},{Bottom} to {Side},{Top}.");
    }

    public static bool IsInSight(Vector2 place) => place is { X: > -Side and < Side, Y: > Bottom and < Top };

    private static bool IsEverInSight(Vector2[] path)
    {
        for (var i = 1; i < path.Length; i++)
            for (var fraction = 0f; fraction < 1f; fraction += 0.1f)
                if (IsInSight(Vector2.Lerp(path[i - 1], path[i], fraction))) return true;
        return false;
    }
}
