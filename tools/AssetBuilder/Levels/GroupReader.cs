using System.Numerics;
using GameDataTable;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Parses one line of a wave. "Formations.txt" explains the notation.</summary>
public sealed class GroupReader(Bestiary bestiary)
{
    /// <summary>Coordinates just outside the play area, from where enemies fly in.</summary>
    private const float TopY = 7.4f, SideX = 4.6f;

    private const float DefaultEntrySeconds = 1.6f;

    public IEnumerable<Enemy> Read(string line)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        if (parts.Length > 7)
            throw new LevelSyntaxException(
                $"This line has {parts.Length} parts, but there are only these: count id | places | entry | start+step | then | fire | gift.");
        string Part(int i) => i < parts.Length ? parts[i] : "";

        var who = new WordReader(parts[0]);
        if (!char.IsAsciiDigit(line[0]) && line[0] != '-')
            throw new LevelSyntaxException(
                $"\"{who.Word("")}\" cannot start a line. Use a count, @, use, sway, #, level, guests, tough, pauses or hurry, in lower case.");
        var count = who.Whole("the count", 1, 200);
        var (id, leader) = ReadLeader(who.Word("an enemy"), count);
        who.End();
        var species = bestiary.Require(id);
        if (species.Kind == Kind.Stands) throw new LevelSyntaxException($"\"{id}\" does not fly; write \"@{id} x y\".");

        var places = ReadPlaces(Part(1), count, species.Kind);
        var entry = Part(2).Length > 0 ? Part(2) : species.Kind == Kind.Falls ? "fall 2.5" : $"top {DefaultEntrySeconds}";
        var (start, step) = Part(3).Length > 0 ? ReadStart(Part(3)) : (0f, 0f);
        var fire = Part(5).Length > 0 ? ReadFire(Part(5)) : null;
        var gift = Part(6).Length > 0 ? ReadGift(Part(6)) : null;
        for (var i = 0; i < count; i++)
        {
            // The leader carries the pickup. Without a leader, the last enemy carries it, or all enemies do if it is random (Bonus 0).
            var carries = leader >= 0 ? i == leader : gift?.Bonus == 0 || i == count - 1;
            var enemy = new Enemy(id)
            {
                Toughness = species.Toughness,
                IsLeader = i == leader,
                Delay = start + step * i,
                Begin = start,
                Flight = ReadEntry(entry, places is null ? null : places[i]) with { Habits = ReadHabits(Part(4), i) },
                Fire = fire,
                Gift = carries ? gift : null,
            };
            WaveRules.Check(enemy, species);
            yield return enemy;
        }
    }

    /// <summary>Parses a string such as "3@4", a shot every 3 seconds at 4 units per second.</summary>
    public static Fire ReadFire(string text)
    {
        if (text.Split('@') is not [var every, var speed]) throw new LevelSyntaxException($"\"{text}\" must be seconds and a speed, as in 3@4.");
        var fire = new Fire(WordReader.OnlyNumber(every, "the seconds between shots", 0f, 60f),
            WordReader.OnlyNumber(speed, "the speed of a shot", 0f, 99f));
        if (fire.Every < 1f) throw new LevelSyntaxException($"\"{text}\": enemies must not fire more often than once a second.");
        if (fire.Speed is < 1f or > 7f) throw new LevelSyntaxException($"\"{text}\": bullets must fly at 1 to 7 units per second.");
        return fire;
    }

    public static Gift ReadGift(string text) => text switch
    {
        "level" => new Gift(0f, EnemyGift.BulletLevelUp),
        "power" => new Gift(0f, EnemyGift.SuperPower),
        _ when text.EndsWith('%') => new Gift(WordReader.OnlyNumber(text[..^1], "the chance", 0f, 100f), 0),
        _ => throw new LevelSyntaxException($"\"{text}\" is not a gift. Use level, power or a chance such as 8%."),
    };

    public static List<Habit> ReadHabits(string text, int index)
    {
        var habits = new List<Habit>();
        foreach (var part in text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var words = new WordReader(part);
            var name = words.Word("a habit");
            if (!Enum.TryParse<HabitKind>(name, ignoreCase: true, out var kind))
                throw new LevelSyntaxException($"\"{name}\" must be one of {string.Join(", ", Enum.GetNames<HabitKind>()).ToLowerInvariant()}.");
            var (first, step) = kind == HabitKind.Sore ? (0f, 0f) : words.Rising("the seconds");
            var again = kind is HabitKind.Dive or HabitKind.Dart ? words.Number("the seconds until the next time", 1f, 60f) : first;
            words.End();
            if (kind != HabitKind.Sore && (first < 1f || step < 0f)) throw new LevelSyntaxException($"\"{part}\" must begin after 1 second or more.");
            if (kind is HabitKind.Run or HabitKind.Chase && first < 1.8f)
                throw new LevelSyntaxException($"\"{part}\": a run must take 1.8 seconds or more, so that the player can dodge it.");
            habits.Add(new Habit(kind, first + step * index, again));
        }
        return habits;
    }

    private static (float Start, float Step) ReadStart(string text)
    {
        var words = new WordReader(text);
        var start = words.Rising("the start");
        words.End();
        return start;
    }

    /// <summary>Splits "scout!3" into the enemy's id and the leader's index in the group, here 2. The index is -1 without a leader.</summary>
    private static (string Id, int Leader) ReadLeader(string word, int count)
    {
        if (word.Split('!') is not [var id, var which]) return (word, -1);
        var leader = which switch { "" => 1, "last" => count, _ => (int)WordReader.OnlyNumber(which, "the leader's place", 1f, 200f) };
        return leader >= 1 && leader <= count ? (id, leader - 1) : throw new LevelSyntaxException($"\"{word}\": there are only {count}.");
    }

    private static List<Vector2>? ReadPlaces(string text, int count, Kind kind)
    {
        if (text.Length == 0) return null;
        var words = new WordReader(text);
        var shape = words.Word("a shape");
        // Falling enemies always start above the screen, so their height can be omitted.
        float Height(string what) => kind == Kind.Falls && words.IsOver ? TopY : words.Number(what);
        var places = new List<Vector2>();
        switch (shape)
        {
            case "row":
                var (left, right) = (words.Number("where the row begins"), words.Number("where it ends"));
                places = Line(new Vector2(left, Height("its height")), new Vector2(right, 0f), sloping: false);
                break;
            case "col":
                var x = words.Number("x");
                places = Line(new Vector2(x, words.Number("where the column begins")), new Vector2(x, words.Number("where it ends")), sloping: true);
                break;
            case "line":
                if (!words.TakePoint(out var from) || !words.TakePoint(out var to))
                    throw new LevelSyntaxException($"\"{text}\" needs two points, as in line -3,5 3,2.");
                places = Line(from, to, sloping: true);
                break;
            case "v":
                var tip = new Vector2(words.Number("x of the tip"), words.Number("y of the tip"));
                // The first enemy is at the tip, and the others alternate between the two sides.
                for (var i = 0; i < count; i++) places.Add(tip + new Vector2(i % 2 == 0 ? 1f : -1f, 0.8f) * ((i + 1) / 2) * 0.85f);
                break;
            case "ring":
                var (middle, radius) = (new Vector2(words.Number("x"), words.Number("y")), words.Number("the radius", 0.1f, 9f));
                for (var i = 0; i < count; i++) places.Add(middle + Around(i / (float)count) * radius);
                break;
            case "at":
                while (!words.IsOver)
                    places.Add(words.TakePoint(out var place) ? place
                        : new Vector2(words.Number("x"), kind == Kind.Falls ? TopY
                        : throw new LevelSyntaxException($"\"{text}\" needs points, as in at -2,4 2,4.")));
                break;
            default:
                throw new LevelSyntaxException($"\"{shape}\" is not a shape. Use row, col, line, v, ring or at.");
        }
        words.End();
        return places.Count == count ? places : throw new LevelSyntaxException($"\"{text}\" has {places.Count} places for {count} enemies.");

        List<Vector2> Line(Vector2 start, Vector2 end, bool sloping)
        {
            if (!sloping) end.Y = start.Y;
            return [.. Enumerable.Range(0, count).Select(i => count == 1 ? (start + end) / 2f : Vector2.Lerp(start, end, i / (count - 1f)))];
        }
    }

    private static Flight ReadEntry(string text, Vector2? place)
    {
        var words = new WordReader(text);
        var entry = words.Word("an entry");
        Vector2 Goal() => place ?? throw new LevelSyntaxException("The second part must contain the places, as in row -2 2 4.");
        Flight flight;
        switch (entry)
        {
            case "top":
                flight = new Flight { Path = [Goal() with { Y = TopY }, Goal()] };
                break;
            case "left" or "right":
                flight = new Flight { Path = [Goal() with { X = entry == "left" ? -SideX : SideX }, Goal()] };
                break;
            case "s":
                var side = words.Take("left") ? -1f : 1f;
                flight = new Flight { Path = [new(2.6f * side, TopY), new(-2.3f * side, 4.6f), new(2.1f * side, 1.7f), Goal()], Curved = true };
                break;
            case "via":
                var stops = words.Points();
                if (stops.Count == 0) throw new LevelSyntaxException($"\"{text}\" needs points, as in via 3,7.4 -2,3 2.");
                flight = new Flight { Path = [.. stops, Goal()], Curved = true };
                break;
            case "loop":
                var by = place ?? Vector2.Zero;
                flight = new Flight { Path = [.. ReadLoop(words).Select(x => x + by)], Curved = true, Loops = true };
                break;
            case "warp" or "pop":
                flight = new Flight { Path = [Goal()], Appearance = entry == "warp" ? Appearance.Warps : Appearance.Pops };
                break;
            case "fall":
                flight = new Flight { Path = [Goal()], FallSpeed = words.Number("the speed") };
                words.End();
                return flight;
            default:
                throw new LevelSyntaxException($"\"{entry}\" is not an entry. Use top, left, right, s, via, loop, warp, pop or fall.");
        }
        flight = flight with { Seconds = words.Number("the seconds") };
        words.End();
        return flight;
    }

    private static List<Vector2> ReadLoop(WordReader words)
    {
        if (words.Take("back"))
        {
            var forward = ReadLoop(words);
            forward.Reverse();
            return forward;
        }
        if (words.Take("circle"))
        {
            var (middle, radius) = (new Vector2(words.Number("x"), words.Number("y")), words.Number("the radius"));
            return [.. Enumerable.Range(0, 13).Select(i => middle + Around(i / 12f) * radius)];
        }
        if (words.Take("oval"))
        {
            var middle = new Vector2(words.Number("x"), words.Number("y"));
            var radii = new Vector2(words.Number("the half width"), words.Number("the half height"));
            return [.. Enumerable.Range(0, 17).Select(i => middle + Around(i / 16f) * radii)];
        }
        if (words.Take("eight")) return [.. Enumerable.Range(0, 25).Select(i => Eight(i / 24f))];
        var points = words.Points();
        return points.Count >= 2 ? points : throw new LevelSyntaxException("A loop must be a circle, an oval, an eight or at least two points.");
    }

    /// <summary>Returns a point on the unit circle. Fraction 0 is the top, 0.25 the right side.</summary>
    private static Vector2 Around(float fraction) => new(MathF.Sin(fraction * MathF.Tau), MathF.Cos(fraction * MathF.Tau));

    /// <summary>Returns a point on a horizontal figure of eight in the upper half of the screen.</summary>
    private static Vector2 Eight(float fraction)
    {
        var angle = (fraction + 0.125f) * MathF.Tau;
        return new Vector2(2.7f * MathF.Sin(angle), 3.1f + 1.5f * MathF.Sin(2f * angle));
    }
}
