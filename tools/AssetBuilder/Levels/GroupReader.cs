using System.Numerics;
using GameDataTable;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>
/// Reads one line of a wave: "count id | places | entry | start+step | then | fire | gift". What is left out takes its usual value.
/// </summary>
public sealed class GroupReader(Bestiary bestiary)
{
    /// <summary>Just outside the play area, from where enemies come in.</summary>
    private const float Above = 7.4f, Beside = 4.6f;

    private const float UsualEntry = 1.6f;

    public IEnumerable<Enemy> Read(string line)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        if (parts.Length > 7)
            throw new SlipException($"This line has {parts.Length} parts; there are only count id | places | entry | start+step | then | fire | gift.");
        string Part(int i) => i < parts.Length ? parts[i] : "";

        var who = new Words(parts[0]);
        if (!char.IsAsciiDigit(line[0]) && line[0] != '-')
            throw new SlipException(
                $"\"{who.Word("")}\" begins no line; that do a count, @, use, sway, #, level, guests and tough, all in small letters.");
        var count = who.Whole("how many", 1, 200);
        var (id, leader) = ReadLeader(who.Word("an enemy"), count);
        who.End();
        var species = bestiary.Need(id);
        if (species.Kind == Kind.Stands) throw new SlipException($"\"{id}\" stands in its place: write \"@{id} x y\".");

        var places = ReadPlaces(Part(1), count, species.Kind);
        var entry = Part(2).Length > 0 ? Part(2) : species.Kind == Kind.Falls ? "fall 2.5" : $"top {UsualEntry}";
        var (start, step) = Part(3).Length > 0 ? ReadStart(Part(3)) : (0f, 0f);
        var fire = Part(5).Length > 0 ? ReadFire(Part(5)) : null;
        var gift = Part(6).Length > 0 ? ReadGift(Part(6)) : null;
        for (var i = 0; i < count; i++)
        {
            // What the leader carries is his alone; without one a pickup for sure is with the last.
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

    /// <summary>As in "3@4": every 3 seconds, at speed 4.</summary>
    public static Fire ReadFire(string text)
    {
        if (text.Split('@') is not [var every, var speed]) throw new SlipException($"\"{text}\" should say how often and how fast, as in 3@4.");
        var fire = new Fire(Words.OnlyNumber(every, "the seconds between shots", 0f, 60f), Words.OnlyNumber(speed, "the speed of a shot", 0f, 99f));
        if (fire.Every < 1f) throw new SlipException($"\"{text}\": nobody fires more often than once a second.");
        if (fire.Speed is < 1f or > 7f) throw new SlipException($"\"{text}\": shots fly 1 to 7 units a second.");
        return fire;
    }

    public static Gift ReadGift(string text) => text switch
    {
        "level" => new Gift(0f, EnemyGift.BulletLevelUp),
        "power" => new Gift(0f, EnemyGift.SuperPower),
        _ when text.EndsWith('%') => new Gift(Words.OnlyNumber(text[..^1], "the chance", 0f, 100f), 0),
        _ => throw new SlipException($"\"{text}\" is no gift; there are level, power and a chance such as 8%."),
    };

    public static List<Habit> ReadHabits(string text, int index)
    {
        var habits = new List<Habit>();
        foreach (var part in text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var words = new Words(part);
            var name = words.Word("a habit");
            if (!Enum.TryParse<HabitKind>(name, ignoreCase: true, out var kind))
                throw new SlipException($"\"{name}\" is none of {string.Join(", ", Enum.GetNames<HabitKind>()).ToLowerInvariant()}.");
            var (first, step) = kind == HabitKind.Sore ? (0f, 0f) : words.Rising("the seconds");
            var again = kind is HabitKind.Dive or HabitKind.Dart ? words.Number("the seconds until the next time", 1f, 60f) : first;
            words.End();
            if (kind != HabitKind.Sore && (first < 1f || step < 0f)) throw new SlipException($"\"{part}\" begins after a second or more.");
            if (kind is HabitKind.Run or HabitKind.Chase && first < 1.8f)
                throw new SlipException($"\"{part}\": a run takes 1.8 seconds or more, or nobody can step aside.");
            habits.Add(new Habit(kind, first + step * index, again));
        }
        return habits;
    }

    private static (float Start, float Step) ReadStart(string text)
    {
        var words = new Words(text);
        var start = words.Rising("the start");
        words.End();
        return start;
    }

    /// <summary>"scout!" means that the first one leads, "scout!3" the third, "scout!last" the last.</summary>
    private static (string Id, int Leader) ReadLeader(string word, int count)
    {
        if (word.Split('!') is not [var id, var which]) return (word, -1);
        var leader = which switch { "" => 1, "last" => count, _ => (int)Words.OnlyNumber(which, "the leader's place", 1f, 200f) };
        return leader >= 1 && leader <= count ? (id, leader - 1) : throw new SlipException($"\"{word}\": there are only {count}.");
    }

    private static List<Vector2>? ReadPlaces(string text, int count, Kind kind)
    {
        if (text.Length == 0) return null;
        var words = new Words(text);
        var shape = words.Word("a shape");
        // Whoever falls comes from above the edge wherever that is.
        float Height(string what) => kind == Kind.Falls && words.IsOver ? Above : words.Number(what);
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
                    throw new SlipException($"\"{text}\" needs two points, as in line -3,5 3,2.");
                places = Line(from, to, sloping: true);
                break;
            case "v":
                var tip = new Vector2(words.Number("x of the tip"), words.Number("y of the tip"));
                // The tip first, then the wings in turn.
                for (var i = 0; i < count; i++) places.Add(tip + new Vector2(i % 2 == 0 ? 1f : -1f, 0.8f) * ((i + 1) / 2) * 0.85f);
                break;
            case "ring":
                var (middle, radius) = (new Vector2(words.Number("x"), words.Number("y")), words.Number("the radius", 0.1f, 9f));
                for (var i = 0; i < count; i++) places.Add(middle + Around(i / (float)count) * radius);
                break;
            case "at":
                while (!words.IsOver)
                    places.Add(words.TakePoint(out var place) ? place
                        : new Vector2(words.Number("x"), kind == Kind.Falls ? Above
                        : throw new SlipException($"\"{text}\" needs points, as in at -2,4 2,4.")));
                break;
            default:
                throw new SlipException($"\"{shape}\" is no shape; there are row, col, line, v, ring and at.");
        }
        words.End();
        return places.Count == count ? places : throw new SlipException($"\"{text}\" has {places.Count} places for {count} enemies.");

        List<Vector2> Line(Vector2 start, Vector2 end, bool sloping)
        {
            if (!sloping) end.Y = start.Y;
            return [.. Enumerable.Range(0, count).Select(i => count == 1 ? (start + end) / 2f : Vector2.Lerp(start, end, i / (count - 1f)))];
        }
    }

    private static Flight ReadEntry(string text, Vector2? place)
    {
        var words = new Words(text);
        var entry = words.Word("an entry");
        Vector2 Goal() => place ?? throw new SlipException("The second part lacks the places, as in row -2 2 4.");
        Flight flight;
        switch (entry)
        {
            case "top":
                flight = new Flight { Path = [Goal() with { Y = Above }, Goal()] };
                break;
            case "left" or "right":
                flight = new Flight { Path = [Goal() with { X = entry == "left" ? -Beside : Beside }, Goal()] };
                break;
            case "s":
                var side = words.Take("left") ? -1f : 1f;
                flight = new Flight { Path = [new(2.6f * side, Above), new(-2.3f * side, 4.6f), new(2.1f * side, 1.7f), Goal()], Curved = true };
                break;
            case "via":
                var stops = words.Points();
                if (stops.Count == 0) throw new SlipException($"\"{text}\" needs points, as in via 3,7.4 -2,3 2.");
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
                throw new SlipException($"\"{entry}\" is no entry; there are top, left, right, s, via, loop, warp, pop and fall.");
        }
        flight = flight with { Seconds = words.Number("the seconds") };
        words.End();
        return flight;
    }

    private static List<Vector2> ReadLoop(Words words)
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
        return points.Count >= 2 ? points : throw new SlipException("A loop is a circle, an oval, an eight or at least two points.");
    }

    /// <summary>Clockwise from the top.</summary>
    private static Vector2 Around(float part) => new(MathF.Sin(part * MathF.Tau), MathF.Cos(part * MathF.Tau));

    /// <summary>Lies on its side in the upper half, and begins high on the right.</summary>
    private static Vector2 Eight(float part)
    {
        var angle = (part + 0.125f) * MathF.Tau;
        return new Vector2(2.7f * MathF.Sin(angle), 3.1f + 1.5f * MathF.Sin(2f * angle));
    }
}
