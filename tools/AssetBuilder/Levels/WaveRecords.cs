using System.Numerics;
using System.Text.Json.Nodes;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Writes a wave in the words that the game reads.</summary>
public static class WaveRecords
{
    private const int Classic = 0, FallDown = 1, Chase = 2;
    private const float LeapSeconds = 1.1f, DartSeconds = 0.9f, ChaseRest = 1f;

    public static JsonObject Move(Enemy enemy)
    {
        var flight = enemy.Flight;
        if (flight.FallSpeed > 0f)
            return new JsonObject { ["moveDataType"] = FallDown, ["delayStart"] = Rounded(enemy.Delay), ["appearPosX"] = Rounded(flight.Path[0].X), ["fallSpeed"] = Rounded(flight.FallSpeed) };
        if (flight.Habits.FirstOrDefault(x => x.Kind == HabitKind.Chase) is { } chase)
            return new JsonObject
            {
                ["moveDataType"] = Chase, ["delayStart"] = Rounded(enemy.Delay), ["appearPath"] = Points(flight.Path), ["appearDuration"] = Rounded(flight.Seconds),
                ["delayChase"] = ChaseRest, ["chaseDuration"] = Rounded(chase.First),
            };
        var record = new JsonObject { ["moveDataType"] = Classic, ["delayStart"] = Rounded(enemy.Delay), ["durationMove"] = Rounded(flight.Seconds), ["totalPaths"] = Points(flight.Path) };
        if (flight.Curved) record["isCurve"] = true;
        if (flight.Loops) record["loopPath"] = true;
        if (flight.Appearance != Appearance.Flies) record["isNewAppear"] = (int)flight.Appearance;
        foreach (var habit in flight.Habits) Add(record, habit);
        return record;
    }

    public static JsonObject Stat(Enemy enemy, int level) => Stat(enemy.Id, enemy.Toughness * (enemy.IsLeader ? 2f : 1f), level, enemy.IsLeader, enemy.Gift);

    public static JsonObject Combat(Enemy enemy) => Combat(enemy.Fire);

    /// <summary>What the wave's template holds beside its data.</summary>
    public static JsonObject Template(Level level, int wave)
    {
        var plan = level.Waves[wave - 1];
        var template = new JsonObject { ["level"] = level.Number, ["wave"] = wave, ["description"] = plan.Name };
        if (plan.Sway is { } sway) template["sway"] = new JsonObject { ["axis"] = sway.Axis.ToString(), ["reach"] = Rounded(sway.Reach), ["seconds"] = Rounded(sway.Seconds) };
        if (plan.Placed.Count > 0) template["placed"] = new JsonArray([.. plan.Placed.Select(x => PlacedOne(x, level.Number))]);
        return template;
    }

    private static JsonObject PlacedOne(Placed placed, int level)
    {
        var record = new JsonObject { ["id"] = placed.Id, ["places"] = Points(placed.Places) };
        if (placed.Delay > 0f) record["delay"] = Rounded(placed.Delay);
        if (placed.Difficult is { } difficult) record["difficult"] = difficult;
        if (placed.Toughness <= 0f) return record;
        record["stat"] = Stat(placed.Id, placed.Toughness, level, isLeader: false, placed.Gift);
        record["combat"] = Combat(placed.Fire);
        return record;
    }

    private static JsonObject Stat(string id, float toughness, int level, bool isLeader, Gift? gift)
    {
        var drop = new JsonObject();
        if (gift is not null) drop["isDrop"] = true;
        if (gift?.Percent > 0f) drop["percentDrop"] = gift.Percent;
        if (gift?.Bonus > 0) drop["dropBonusEnemy"] = gift.Bonus;
        var hp = toughness * 10f * MathF.Pow(1.035f, level - 1);
        var record = new JsonObject { ["id"] = id, ["hp"] = MathF.Round(hp), ["dropData"] = drop };
        if (isLeader) record["point"] = 1;
        return record;
    }

    private static JsonObject Combat(Fire? fire) => fire is null
        ? new JsonObject { ["combatDataType"] = Classic, ["delayStart"] = 1 }
        : new JsonObject { ["combatDataType"] = Classic, ["isFire"] = true, ["isLoop"] = true, ["delayStart"] = Rounded(fire.Every), ["speedBullet"] = Rounded(fire.Speed) };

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
                (record["isMoveAround"], record["isLoopMoveAround"], record["delayStartMoveAround"], record["delayNextMoveAround"]) = (true, true, first, again);
                break;
            case HabitKind.Dart:
                (record["isSquidMove"], record["timeDelayMoveSquid"], record["durationSquidMove"], record["durationBetweenSquidMove"]) = (true, first, DartSeconds, again);
                break;
        }
    }

    private static JsonArray Points(IEnumerable<Vector2> points) => new([.. points.Select(x => new JsonObject { ["x"] = Rounded(x.X), ["y"] = Rounded(x.Y) })]);

    private static decimal Rounded(float value) => Math.Round((decimal)value, 2);
}
