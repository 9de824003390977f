using System.Numerics;
using System.Text.Json.Nodes;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Converts a wave into the JSON records that the game reads.</summary>
public static class WaveRecords
{
    private const int Classic = 0, FallDown = 1, Chase = 2;
    private const float LeaderHpFactor = 1.3f;
    private const float LeapSeconds = 1.5f, DartSeconds = 1.2f, ChaseRest = 1f;

    public static JsonObject Move(Enemy enemy)
    {
        var flight = enemy.Flight;
        if (flight.FallSpeed > 0f)
            return new JsonObject
            {
                ["moveDataType"] = FallDown, ["delayStart"] = Rounded(enemy.Delay), ["appearPosX"] = Rounded(flight.Path[0].X),
                ["fallSpeed"] = Rounded(flight.FallSpeed),
            };
        if (flight.Habits.FirstOrDefault(x => x.Kind == HabitKind.Chase) is { } chase)
            return new JsonObject
            {
                ["moveDataType"] = Chase, ["delayStart"] = Rounded(enemy.Delay), ["appearPath"] = Points(flight.Path),
                ["appearDuration"] = Rounded(flight.Seconds),
                ["delayChase"] = ChaseRest, ["chaseDuration"] = Rounded(chase.First),
            };
        var record = new JsonObject
        {
            ["moveDataType"] = Classic, ["delayStart"] = Rounded(enemy.Delay), ["durationMove"] = Rounded(flight.Seconds),
            ["totalPaths"] = Points(flight.Path),
        };
        if (flight.Curved) record["isCurve"] = true;
        if (flight.Loops) record["loopPath"] = true;
        if (flight.Appearance != Appearance.Flies) record["isNewAppear"] = (int)flight.Appearance;
        foreach (var habit in flight.Habits) Add(record, habit);
        return record;
    }

    /// <param name="hitPoints">Hit points of an enemy with a toughness of 1.</param>
    public static JsonObject Stat(Enemy enemy, float hitPoints)
    {
        // Always true, because every enemy can drop the pickup that calls a drone.
        var drop = new JsonObject { ["isDrop"] = true };
        if (enemy.Gift?.Percent > 0f) drop["percentDrop"] = enemy.Gift.Percent;
        if (enemy.Gift?.Only > 0) drop["dropType"] = enemy.Gift.Only;
        if (enemy.Gift?.Bonus > 0) drop["dropBonusEnemy"] = enemy.Gift.Bonus;
        // Four times the toughness means only twice the hit points. Otherwise, waves would end with a long fight against a single tough enemy.
        var hp = enemy.LastOpponentHp ?? MathF.Sqrt(enemy.Toughness) * hitPoints * (enemy.IsLeader ? LeaderHpFactor : 1f);
        var id = enemy.LastOpponentHp is null ? enemy.Id : Bestiary.GetIdOfLastOpponent(enemy.Id);
        var record = new JsonObject { ["id"] = id, ["hp"] = MathF.Round(hp), ["dropData"] = drop };
        if (enemy.IsLeader) record["point"] = 1;
        return record;
    }

    public static JsonObject Combat(Enemy enemy) => enemy.Fire is not { } fire
        ? new JsonObject { ["combatDataType"] = Classic, ["delayStart"] = 1 }
        : new JsonObject
        {
            ["combatDataType"] = Classic, ["isFire"] = true, ["isLoop"] = true, ["delayStart"] = Rounded(SecondsToShot(enemy, fire)),
            ["speedBullet"] = Rounded(fire.Speed),
        };

    /// <summary>Returns the seconds until the first shot. Falling enemies fire by the middle of the screen, because they leave soon after.</summary>
    private static float SecondsToShot(Enemy enemy, Fire fire) =>
        enemy.Flight.FallSpeed > 0f ? MathF.Min(fire.Every, Flight.FallStart / enemy.Flight.FallSpeed) : fire.Every;

    /// <summary>Returns the wave's name, its sway (movement back and forth), and all enemies and bosses that have fixed positions.</summary>
    public static JsonObject Template(Level level, int wave, float hitPoints)
    {
        var plan = level.Waves[wave - 1];
        var template = new JsonObject { ["description"] = plan.Name };
        if (level.Name is null) (template["level"], template["wave"]) = (level.Number, wave);
        if (plan.Sway is { } sway)
            template["sway"] = new JsonObject
            {
                ["axis"] = sway.Axis.ToString(), ["reach"] = Rounded(sway.Reach),
                ["seconds"] = Rounded(sway.Seconds),
            };
        if (plan.Placed.Count > 0) template["placed"] = new JsonArray([.. plan.Placed.Select(x => PlacedOne(x, hitPoints))]);
        return template;
    }

    private static JsonObject PlacedOne(Placed placed, float hitPoints)
    {
        var record = new JsonObject
        {
            ["id"] = placed.Id,
            ["places"] = new JsonArray([.. placed.Places.Select(x => new JsonArray(Rounded(x.X), Rounded(x.Y)))]),
        };
        if (placed.Delay > 0f) record["delay"] = Rounded(placed.Delay);
        if (placed.Difficult is { } difficult) record["difficult"] = difficult;
        if (placed.Enemy is not { } enemy) return record;
        (record["move"], record["stat"], record["combat"]) = (Move(enemy), Stat(enemy, hitPoints), Combat(enemy));
        return record;
    }

    private static void Add(JsonObject record, Habit habit)
    {
        var (first, again) = (Rounded(habit.First), Rounded(habit.Again));
        switch (habit.Kind)
        {
            case HabitKind.Jump: (record["jumpToChar"], record["delayJump"], record["durationHit"]) = (true, first, LeapSeconds); break;
            case HabitKind.Sore: (record["hitToFly"], record["durationHit"]) = (true, LeapSeconds); break;
            case HabitKind.Swap: (record["isSwap"], record["nextSwap"]) = (true, first); break;
            case HabitKind.Run: (record["moveToChar"], record["durationMoveToChar"]) = (true, first); break;
            case HabitKind.Dive:
                (record["isMoveAround"], record["isLoopMoveAround"], record["delayStartMoveAround"], record["delayNextMoveAround"]) =
                    (true, true, first, again);
                break;
            case HabitKind.Dart:
                (record["isSquidMove"], record["timeDelayMoveSquid"], record["durationSquidMove"], record["durationBetweenSquidMove"]) =
                    (true, first, DartSeconds, again);
                break;
        }
    }

    private static JsonArray Points(IEnumerable<Vector2> points) =>
        new([.. points.Select(x => new JsonObject { ["x"] = Rounded(x.X), ["y"] = Rounded(x.Y) })]);

    private static decimal Rounded(float value) => Math.Round((decimal)value, 2);
}
