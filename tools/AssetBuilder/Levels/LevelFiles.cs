using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>
/// All levels of the campaign. "Enemies.txt" lists who there is, "Formations.txt" waves to be used by name, every other file some levels.
/// How a wave is written stands at the head of "Formations.txt".
/// </summary>
public sealed class LevelFiles
{
    public const string Folder = "Levels";

    /// <summary>Whoever is placed comes from here.</summary>
    private const float WaitingHeight = 9f;

    private const float ArrivalSeconds = 1.8f;

    /// <summary>That each wave gives for sure: guns grow from level to level, and faster before a boss.</summary>
    private const int GunLevelsAWave = 2, GunLevelsBeforeBoss = 3;

    /// <summary>As a gift's bonus.</summary>
    private const int GunLevel = 1;

    /// <summary>Where the guests of the harder difficulties wait, in turn.</summary>
    private static readonly Vector2[] GuestPlaces = [new(-2.7f, 5.1f), new(2.7f, 4.4f), new(-1.4f, 5.5f), new(1.4f, 5.5f)];

    private readonly Bestiary bestiary = new();
    private readonly GroupReader groups;
    private readonly Dictionary<string, Wave> formations = new(StringComparer.OrdinalIgnoreCase);

    private LevelFiles() => groups = new GroupReader(bestiary);

    public List<Level> Levels { get; } = [];
    public List<AssetException> Faults { get; } = [];

    public float HitPointsAt(int level) => bestiary.HitPointsAt(level);

    public static LevelFiles Read(string source)
    {
        var files = new LevelFiles();
        var folder = Path.Combine(source, Folder);
        if (!Directory.Exists(folder)) return files;
        files.ReadLines(Path.Combine(folder, "Enemies.txt"), files.bestiary.Add);
        files.ReadFormations(Path.Combine(folder, "Formations.txt"));
        foreach (var file in Directory.EnumerateFiles(folder, "*.txt").Order(StringComparer.Ordinal))
            if (Path.GetFileName(file) is not ("Enemies.txt" or "Formations.txt")) files.ReadLevels(file);
        files.Levels.Sort((a, b) => a.Number.CompareTo(b.Number));
        return files;
    }

    private void ReadLines(string file, Action<string> read)
    {
        if (!File.Exists(file)) return;
        foreach (var (i, line) in File.ReadLines(file).Index())
        {
            var text = line.Split("//")[0].Trim();
            if (text.Length == 0) continue;
            try
            {
                read(text);
            }
            catch (SlipException slip)
            {
                Faults.Add(new AssetException($"{file}({i + 1})", slip.Message));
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
            formation = new Wave(line[1..].Trim());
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
                var words = new Words(line[6..].Split(' ')[0]);
                var number = (int)words.Number("its number");
                level = new Level(number, line[6..].Split(' ', 2).ElementAtOrDefault(1) ?? "");
                if (Levels.Exists(x => x.Number == number)) throw new SlipException($"There are two levels {number}.");
                Levels.Add(level);
                return;
            }
            if (level is null) throw new SlipException("A level begins with \"level\" and its number.");
            if (line.StartsWith("guests ", StringComparison.Ordinal)) level.Guests.AddRange(line[7..].Split(' ').Select(x => bestiary.Need(x).Id));
            else if (line.StartsWith("tough ", StringComparison.Ordinal)) level.Tough = ReadTough(new Words(line[6..]));
            else if (line.StartsWith('#')) level.Waves.Add(new Wave(line[1..].Trim()));
            else ReadInto(level.Waves.LastOrDefault() ?? throw new SlipException("A wave begins with # and its name."), line);
        });
        if (level is not null) Finish(level);
    }

    private static (float First, float Last) ReadTough(Words words)
    {
        var first = words.Number("how much tougher all are");
        var last = words.IsOver ? first : words.Number("how much tougher they are in the last wave");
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
        var sway = new Sway(axis[0], words.Number("how far"), words.Number("the seconds"));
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
        var (delay, fire, gift) = (0f, species?.Usual, (Gift?)null);
        foreach (var part in parts.Skip(1))
        {
            if (part.StartsWith("after ", StringComparison.Ordinal)) delay = new Words(part[6..]).Number("the seconds");
            else if (part.Contains('@')) fire = GroupReader.ReadFire(part);
            else gift = GroupReader.ReadGift(part);
        }
        return species is null ? new Placed(id, difficult, delay, [.. places], null) : Place(species, difficult, delay, fire, gift, [.. places]);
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
        foreach (var enemy in all) WaveRules.Check(enemy, bestiary.Need(enemy.Id));
        wave.Enemies.AddRange(all);
        wave.Placed.AddRange(placed);
        wave.Sway ??= formation.Sway;
    }

    private (IEnumerable<Enemy> Enemies, IEnumerable<Placed> Placed) Change(string change, IEnumerable<Enemy> enemies, IEnumerable<Placed> placed)
    {
        if (change.Split('=') is [var old, var other]) return (enemies.Select(x => x.Id == old ? Disguised(x, other) : x), placed);
        var words = new Words(change);
        switch (words.Word("a change"))
        {
            case "mirror":
                return (enemies.Select(x => x with { Flight = x.Flight.Mirrored() }), placed.Select(x => Moved(x, p => p with { X = -p.X })));
            case "shift":
                var by = new Vector2(words.Number("x"), words.Number("y"));
                return (enemies.Select(x => x with { Flight = x.Flight.Moved(by) }), placed.Select(x => Moved(x, p => p + by)));
            case "after":
                var seconds = words.Number("the seconds");
                return (enemies.Select(x => x with { Delay = x.Delay + seconds }), placed.Select(x => Delayed(x, x.Delay + seconds)));
            case "pace":
                var pace = words.Number("how much faster");
                return (enemies.Select(x => x with { Delay = x.Delay / pace, Flight = x.Flight.Faster(pace) }),
                    placed.Select(x => Delayed(x, x.Delay / pace)));
            case "fire":
                var fire = words.Take("none") ? null : GroupReader.ReadFire(words.Word("how often and how fast"));
                return (enemies.Select(x => x with { Fire = bestiary.Need(x.Id).Usual is null ? null : fire }), placed);
            case "gift":
                var gift = words.Take("none") ? null : GroupReader.ReadGift(words.Word("a gift"));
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

    private Enemy Disguised(Enemy enemy, string id)
    {
        var species = bestiary.Need(id);
        return enemy with { Id = id, Toughness = species.Toughness, Fire = species.Usual is null ? null : enemy.Fire };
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
            wave.Placed.Add(Place(species, difficult, 2f + turn % 2, species.Usual, null, GuestPlaces[turn % GuestPlaces.Length]));
        }
    }
}
