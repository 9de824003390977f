using System.Numerics;
using System.Text.Json;
using Nimbrel.Engine;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>
/// All levels of the campaign. "Enemies.txt" lists who there is, "Formations.txt" waves to be used by name, every other file some levels.
/// How a wave is written stands at the head of "Formations.txt".
/// </summary>
public sealed class LevelFiles
{
    public const string Folder = "Levels";

    /// <summary>The bosses among the enemies; all others stand in the levels' own list.</summary>
    public static readonly string BossList = Path.Combine("Database", "Enemy Table.json");

    /// <summary>Whoever is placed comes from here.</summary>
    private const float WaitingHeight = 9f;

    private const float ArrivalSeconds = 1.8f;

    /// <summary>That each wave gives for sure: guns grow from level to level, and faster before a boss.</summary>
    private const int GunLevelsAWave = 2, GunLevelsBeforeBoss = 3;

    /// <summary>As a gift's bonus.</summary>
    private const int GunLevel = 1;

    /// <summary>Where the guests of the harder difficulties wait, in turn, or further on where nobody else is.</summary>
    private static readonly Vector2[] GuestPlaces =
    [
        new(-2.7f, 5.1f), new(2.7f, 4.4f), new(-1.4f, 5.5f), new(1.4f, 5.5f), new(0f, 5.7f), new(3f, 5.7f), new(-3f, 3.7f), new(3f, 3f), new(-3f, 2.4f),
        new(0f, 2f),
    ];

    /// <summary>Whoever has so much room to the next one does not touch him.</summary>
    private const float Room = 0.9f;

    private readonly Bestiary bestiary = new();
    private readonly HashSet<string> bosses = [];
    private readonly GroupReader groups;
    private readonly Dictionary<string, Wave> formations = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The file and line that is read.</summary>
    private string here = "";

    private LevelFiles() => groups = new GroupReader(bestiary);

    public List<Level> Levels { get; } = [];
    public List<AssetException> Faults { get; } = [];

    public float HitPointsAt(int level) => bestiary.HitPointsAt(level);

    public static LevelFiles Read(string source)
    {
        var files = new LevelFiles();
        var folder = Path.Combine(source, Folder);
        if (!Directory.Exists(folder)) return files;
        files.ReadBosses(Path.Combine(source, BossList));
        files.ReadLines(Path.Combine(folder, "Enemies.txt"), files.bestiary.Add);
        // One slip here would come up again wherever it is used.
        if (files.Faults.Count == 0) files.ReadFormations(Path.Combine(folder, "Formations.txt"));
        if (files.Faults.Count > 0) return files;
        foreach (var file in Directory.EnumerateFiles(folder, "*.txt").Order(StringComparer.Ordinal))
            if (Path.GetFileName(file) is not ("Enemies.txt" or "Formations.txt")) files.ReadLevels(file);
        files.Levels.Sort((a, b) => a.Number.CompareTo(b.Number));
        // A line that could not be read may be all that is missing.
        if (files.Faults.Count == 0) files.CheckLevels();
        return files;
    }

    private void Fault(string place, string why) => Faults.Add(new AssetException(place, why));

    private void ReadBosses(string file)
    {
        if (!File.Exists(file)) return;
        try
        {
            foreach (var row in JsonElement.Parse(File.ReadAllText(file), JsonText.DataFile).EnumerateArray())
                if (row.TryGetProperty("enemyId", out var id)) bosses.Add(id.ToString());
        }
        catch (JsonException)
        {
            // The step that copies the tables names the slip.
        }
    }

    private void CheckLevels()
    {
        var last = 0;
        foreach (var level in Levels)
        {
            if (level.Number > last + 1) Fault(level.Place, $"There is no level {level.Number - 1} before level {level.Number}.");
            last = level.Number;
            if (level.Waves.Count == 0) Fault(level.Place, $"Level {level.Number} has no waves.");
            foreach (var wave in level.Waves)
            {
                if (wave.Enemies.Count == 0 && wave.Placed.TrueForAll(x => x.Difficult is not null))
                    Fault(wave.Place, $"Nobody comes in the wave \"{wave.Name}\", or not on every difficulty.");
                if (!wave.Placed.Exists(x => x.Id.StartsWith("boss_", StringComparison.Ordinal))) continue;
                if (wave != level.Waves[^1] || level.Waves.Count == 1)
                    Fault(wave.Place, $"The boss of level {level.Number} should come in its last wave, after at least one other.");
            }
        }
    }

    private void ReadLines(string file, Action<string> read)
    {
        if (!File.Exists(file))
        {
            Fault(file, "This file is missing; all levels need it.");
            return;
        }
        foreach (var (i, line) in File.ReadLines(file).Index())
        {
            var text = line.Split("//")[0].Replace('\t', ' ').Trim();
            if (text.Length == 0) continue;
            here = $"{file}({i + 1})";
            try
            {
                read(text);
            }
            catch (SlipException slip)
            {
                Fault(here, slip.Message);
            }
        }
    }

    private void ReadFormations(string file)
    {
        Wave? formation = null;
        ReadLines(file, line =>
        {
            if (!line.StartsWith('#'))
            {
                ReadInto(formation ?? throw new SlipException("A formation begins with # and its name."), line);
                return;
            }
            formation = NewWave(line);
            if (!formations.TryAdd(formation.Name, formation)) throw new SlipException($"There are two formations \"{formation.Name}\".");
        });
    }

    private void ReadLevels(string file)
    {
        Level? level = null;
        ReadLines(file, line =>
        {
            if (line.StartsWith("level ", StringComparison.Ordinal))
            {
                if (level is not null) Finish(level);
                // Its waves are read whatever is wrong with its number.
                level = new Level(0, here);
                var number = new Words(line[6..]).Whole("the level's number", 1, 999);
                if (Levels.Find(x => x.Number == number) is { } other)
                    throw new SlipException($"Level {number} is here twice, also in {other.Place}.");
                Levels.Add(level = new Level(number, here));
                return;
            }
            if (level is null)
            {
                level = new Level(0, here);
                throw new SlipException("A level begins with \"level\" and its number.");
            }
            if (line.StartsWith("guests ", StringComparison.Ordinal))
                level.Guests.AddRange(line[7..].Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(x => bestiary.Need(x).Id));
            else if (line.StartsWith("tough ", StringComparison.Ordinal))
                level.Tough = ReadTough(new Words(line[6..]));
            else if (line.StartsWith('#')) level.Waves.Add(NewWave(line));
            else ReadInto(level.Waves.LastOrDefault() ?? throw new SlipException("A wave begins with # and its name."), line);
        });
        if (level is not null) Finish(level);
    }

    private Wave NewWave(string line) =>
        line[1..].Trim() is { Length: > 0 } name ? new Wave(name, here) : throw new SlipException("A wave begins with # and its name.");

    private static (float First, float Last) ReadTough(Words words)
    {
        var first = words.Number("how much tougher all are", 0.1f, 10f);
        var last = words.IsOver ? first : words.Number("how much tougher they are in the last wave", 0.1f, 10f);
        words.End();
        return (first, last);
    }

    private void ReadInto(Wave wave, string line)
    {
        if (line.StartsWith("use ", StringComparison.Ordinal)) Use(wave, line[4..]);
        else if (line.StartsWith("sway ", StringComparison.Ordinal)) wave.Sway = ReadSway(new Words(line[5..]));
        else if (line.Contains('@') && line.Split('|')[0] is var first && first.Contains('@')) wave.Placed.Add(ReadPlaced(line));
        else wave.Enemies.AddRange(groups.Read(line));
    }

    private static Sway ReadSway(Words words)
    {
        var axis = words.Word("x or y");
        if (axis is not ("x" or "y")) throw new SlipException($"A wave sways along x or y, not \"{axis}\".");
        var sway = new Sway(axis[0], words.Number("how far", 0f, 2f), words.Number("the seconds", 1f, 60f));
        words.End();
        return sway;
    }

    /// <summary>"hard: @turret -3 2 | after 4 | 3@3 | level": all but the place may be left out. More places are where it patrols.</summary>
    private Placed ReadPlaced(string line)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        var (difficult, who) = parts[0].Split(':', StringSplitOptions.TrimEntries) is [var when, var rest] ? (when, rest) : (null, parts[0]);
        if (difficult is not (null or "easy" or "medium" or "hard")) throw new SlipException($"\"{difficult}\" is none of easy, medium and hard.");
        var words = new Words(who.TrimStart('@', ' '));
        var id = words.Word("an enemy");
        var places = new List<Vector2>();
        while (!words.IsOver) places.Add(new Vector2(words.Number("x"), words.Number("y")));
        if (places.Count == 0) throw new SlipException($"\"{parts[0]}\" needs a place.");

        var species = Bestiary.IsBoss(id) ? null : bestiary.Need(id);
        if (species is null && !bosses.Contains(id)) throw new SlipException($"There is no boss \"{id}\"; \"Database/Enemy Table\" lists all.");
        if (species is null && parts.Skip(1).Any(x => !x.StartsWith("after ", StringComparison.Ordinal)))
            throw new SlipException($"\"{id}\" fires and gives as he likes; only \"after\" can be said of him.");
        var (delay, fire, gift) = (0f, species?.Usual, (Gift?)null);
        foreach (var part in parts.Skip(1))
        {
            if (part.StartsWith("after ", StringComparison.Ordinal)) delay = Words.OnlyNumber(part[6..], "the seconds", 0f, 60f);
            else if (part.Contains('@')) fire = GroupReader.ReadFire(part);
            else gift = GroupReader.ReadGift(part);
        }
        var placed = species is null
            ? new Placed(id, difficult, delay, [.. places], null)
            : Place(species, difficult, delay, fire, gift, [.. places]);
        WaveRules.Check(placed, species);
        return placed;
    }

    private static Placed Place(Species species, string? difficult, float delay, Fire? fire, Gift? gift, params Vector2[] places)
    {
        var enemy = new Enemy(species.Id)
        {
            Toughness = species.Toughness,
            Delay = delay,
            Flight = new Flight
            {
                Path = [places[0] with { Y = WaitingHeight }, places[0]], Seconds = ArrivalSeconds,
                FallSpeed = species.Kind == Kind.Falls ? 2f : 0f, Habits = species.Habits,
            },
            Fire = fire,
            Gift = gift,
        };
        return new Placed(species.Id, difficult, delay, places, enemy);
    }

    /// <summary>Takes a formation as it is, or with changes.</summary>
    private void Use(Wave wave, string line)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        if (!formations.TryGetValue(parts[0], out var formation))
            throw new SlipException($"There is no formation \"{parts[0]}\"; Levels/Formations.txt lists all.");
        var (enemies, placed) = (formation.Enemies.AsEnumerable(), formation.Placed.AsEnumerable());
        foreach (var change in parts.Skip(1)) (enemies, placed) = Change(change, enemies, placed);
        var all = enemies.ToList();
        var standing = placed.ToList();
        foreach (var enemy in all) WaveRules.Check(enemy, bestiary.Need(enemy.Id));
        foreach (var one in standing) WaveRules.Check(one, Bestiary.IsBoss(one.Id) ? null : bestiary.Need(one.Id));
        wave.Enemies.AddRange(all);
        wave.Placed.AddRange(standing);
        wave.Sway ??= formation.Sway;
    }

    private (IEnumerable<Enemy> Enemies, IEnumerable<Placed> Placed) Change(string change, IEnumerable<Enemy> enemies, IEnumerable<Placed> placed)
    {
        if (change.Split('=', StringSplitOptions.TrimEntries) is [var old, var other]) return Disguise(old, bestiary.Need(other), enemies, placed);
        var words = new Words(change);
        switch (words.Word("a change"))
        {
            case "mirror":
                words.End();
                return (enemies.Select(x => x with { Flight = x.Flight.Mirrored() }), placed.Select(x => Moved(x, p => p with { X = -p.X })));
            case "shift":
                var by = new Vector2(words.Number("x"), words.Number("y"));
                words.End();
                return (enemies.Select(x => x with { Flight = x.Flight.Moved(by) }), placed.Select(x => Moved(x, p => p + by)));
            case "after":
                var seconds = words.Number("the seconds", 0f, 60f);
                words.End();
                return (enemies.Select(x => x with { Delay = x.Delay + seconds }), placed.Select(x => Delayed(x, x.Delay + seconds)));
            case "pace":
                var pace = words.Number("how much faster", 0.2f, 5f);
                words.End();
                return (enemies.Select(x => x with { Delay = x.Delay / pace, Flight = x.Flight.Faster(pace) }),
                    placed.Select(x => Delayed(x, x.Delay / pace)));
            case "fire":
                var fire = words.Take("none") ? null : GroupReader.ReadFire(words.Word("how often and how fast"));
                words.End();
                return (enemies.Select(x => x with { Fire = bestiary.Need(x.Id).Usual is null ? null : fire }), placed);
            case "gift":
                var gift = words.Take("none") ? null : GroupReader.ReadGift(words.Word("a gift"));
                words.End();
                return (enemies.Select(x => x with { Gift = x.Gift is null ? null : gift }), placed);
            case "then":
                var habits = change[4..];
                return (enemies.Select((x, i) => x with { Flight = x.Flight with { Habits = GroupReader.ReadHabits(habits, i) } }), placed);
            default:
                throw new SlipException($"\"{change}\" is no change; there are mirror, shift, after, pace, fire, gift, then and old=new.");
        }
    }

    private static Placed Moved(Placed placed, Func<Vector2, Vector2> move)
    {
        var places = Array.ConvertAll(placed.Places, x => move(x));
        var flight = placed.Enemy?.Flight;
        return placed with { Places = places, Enemy = placed.Enemy is null ? null
            : placed.Enemy with { Flight = flight! with { Path = [places[0] with { Y = WaitingHeight }, places[0]] } } };
    }

    private static Placed Delayed(Placed placed, float delay) =>
        placed with { Delay = delay, Enemy = placed.Enemy is null ? null : placed.Enemy with { Delay = delay } };

    private static (IEnumerable<Enemy> Enemies, IEnumerable<Placed> Placed) Disguise(
        string id, Species species, IEnumerable<Enemy> enemies, IEnumerable<Placed> placed)
    {
        var (flying, standing) = (enemies.ToList(), placed.ToList());
        if (!flying.Exists(x => x.Id == id) && !standing.Exists(x => x.Id == id)) throw new SlipException($"There is no \"{id}\" to be changed.");
        if (flying.Exists(x => x.Id == id) && species.Kind == Kind.Stands)
            throw new SlipException($"\"{species.Id}\" stands and cannot fly as \"{id}\".");
        Fire? FireOf(Enemy? enemy) => species.Usual is null ? null : enemy?.Fire;
        return (
            flying.Select(x => x.Id != id ? x : x with { Id = species.Id, Toughness = species.Toughness, Fire = FireOf(x) }),
            standing.Select(x => x.Id != id ? x : Place(species, x.Difficult, x.Delay, FireOf(x.Enemy), x.Enemy?.Gift, x.Places)));
    }

    private void Finish(Level level)
    {
        InviteGuests(level);
        var gunLevels = level.Waves.Exists(HasBoss) ? GunLevelsBeforeBoss : GunLevelsAWave;
        foreach (var wave in level.Waves.Where(x => !HasBoss(x))) Arm(wave, gunLevels);
    }

    private static bool HasBoss(Wave wave) => wave.Placed.Exists(x => Bestiary.IsBoss(x.Id));

    /// <summary>
    /// Some of those who carry nothing give a gun level, evenly spread, until there are enough.
    /// </summary>
    private static void Arm(Wave wave, int gunLevels)
    {
        var missing = gunLevels - wave.Enemies.Count(x => x.Gift?.Bonus == GunLevel);
        var empty = Enumerable.Range(0, wave.Enemies.Count).Where(i => wave.Enemies[i].Gift is null).ToList();
        for (var i = 1; i <= Math.Min(missing, empty.Count); i++)
        {
            var place = empty[i * empty.Count / (Math.Min(missing, empty.Count) + 1)];
            wave.Enemies[place] = wave.Enemies[place] with { Gift = new Gift(0f, GunLevel) };
        }
    }

    /// <summary>One joins each wave on Medium and two on Hard, from another side each time.</summary>
    private void InviteGuests(Level level)
    {
        if (level.Guests.Count == 0) return;
        foreach (var (i, wave) in level.Waves.Index())
        {
            if (wave.Placed.Exists(x => x.Difficult is not null || Bestiary.IsBoss(x.Id))) continue;
            Invite(wave, "medium", i);
            Invite(wave, "hard", i);
            Invite(wave, "hard", i + 1);
        }

        void Invite(Wave wave, string difficult, int turn)
        {
            var species = bestiary.Need(level.Guests[turn % level.Guests.Count]);
            wave.Placed.Add(Place(species, difficult, 2f + turn % 2, species.Usual, null, FreePlace(wave, difficult, turn)));
        }
    }

    /// <summary>Those who fly on and on need no room.</summary>
    private static Vector2 FreePlace(Wave wave, string difficult, int turn)
    {
        var taken = wave.Enemies.Where(x => x.Flight is { Loops: false, FallSpeed: 0f }).Select(x => x.Flight.Path[^1])
            .Concat(wave.Placed.Where(x => x.Difficult is null || x.Difficult == difficult).SelectMany(x => x.Places)).ToList();
        float RoomAt(Vector2 place) => taken.Select(x => Vector2.Distance(x, place)).Append(Room).Min();
        return Enumerable.Range(turn, GuestPlaces.Length).Select(i => GuestPlaces[i % GuestPlaces.Length]).MaxBy(RoomAt);
    }
}
