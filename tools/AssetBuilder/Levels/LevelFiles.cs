using GameDataTable;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>The campaign's levels, and other battles, such as the tutorial. "Formations.txt" explains the notation of the files.</summary>
public sealed class LevelFiles
{
    public const string Folder = "Levels";

    private const string EnemiesFile = "Enemies.txt", FormationsFile = "Formations.txt";

    private readonly Bestiary bestiary;
    private readonly GroupReader groups;
    private readonly PlacedReader placed;
    private readonly Changes changes;
    private readonly Extras extras;
    private readonly Dictionary<string, Wave> formations = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>File and line that are being read, for error messages.</summary>
    private string here = "";

    private LevelFiles(Bestiary bestiary)
    {
        this.bestiary = bestiary;
        (groups, placed, changes, extras) = (new(bestiary), new(bestiary), new(bestiary), new(bestiary));
    }

    public List<Level> Levels { get; } = [];

    /// <summary>Battles outside the campaign. They have a name instead of a level number.</summary>
    public List<Level> Battles { get; } = [];

    public List<AssetException> Faults { get; } = [];

    public float HitPointsAt(int level) => bestiary.HitPointsAt(level);

    /// <summary>Returns all files that affect the built levels.</summary>
    public static IEnumerable<string> Inputs(string source) =>
        Directory.Exists(Path.Combine(source, Folder))
            ? [.. Directory.EnumerateFiles(Path.Combine(source, Folder), "*.txt"), .. Bestiary.TableOf(source), .. Bestiary.PicturesOf(source)]
            : [];

    public static LevelFiles Read(string source)
    {
        var files = new LevelFiles(new Bestiary(source));
        var folder = Path.Combine(source, Folder);
        if (!Directory.Exists(folder)) return files;
        files.ReadLines(Path.Combine(folder, EnemiesFile), files.bestiary.Add);
        if (files.Faults.Count == 0 && files.bestiary.GunLevels is null)
            files.Fault(Path.Combine(folder, EnemiesFile),
                "A line such as \"gun levels 1 3\" is missing: the gun levels per wave, and per wave of levels with a boss and of chapter 1.");
        // Stop after a mistake in an enemy or formation. Otherwise, every level that uses it would be reported, too.
        if (files.Faults.Count == 0) files.ReadFormations(Path.Combine(folder, FormationsFile));
        if (files.Faults.Count > 0) return files;
        foreach (var file in Directory.EnumerateFiles(folder, "*.txt").Order(StringComparer.Ordinal))
            if (Path.GetFileName(file) is not (EnemiesFile or FormationsFile)) files.ReadLevels(file);
        files.Levels.Sort((a, b) => a.Number.CompareTo(b.Number));
        // Check only if all files could be read. Otherwise, an unreadable level would be reported as missing.
        if (files.Faults.Count == 0) files.CheckLevels();
        return files;
    }

    private void Fault(string place, string why) => Faults.Add(new AssetException(place, why));

    private void CheckLevels()
    {
        var last = 0;
        foreach (var level in Levels)
        {
            if (level.Number > last + 1) Fault(level.Place, $"There is no level {level.Number - 1} before level {level.Number}.");
            last = level.Number;
            CheckWaves(level, $"Level {level.Number}");
            foreach (var wave in level.Waves.Where(x => x.HasBoss))
            {
                if (!BossLevels.HasBoss(level.Number))
                    Fault(wave.Place, $"Bosses must be on levels 4, 8, 12 and so on, not on level {level.Number}.");
                else if (wave != level.Waves[^1] || level.Waves.Count == 1)
                    Fault(wave.Place, $"The boss of level {level.Number} must be in its last wave, after at least one other.");
            }
        }
        foreach (var battle in Battles)
        {
            CheckWaves(battle, $"The battle \"{battle.Name}\"");
            foreach (var wave in battle.Waves.Where(x => x.HasBossOrMini))
                Fault(wave.Place, $"The battle \"{battle.Name}\" must not contain bosses, because its scene adds them.");
        }
    }

    private void CheckWaves(Level level, string name)
    {
        if (level.Waves.Count == 0) Fault(level.Place, $"{name} has no waves.");
        foreach (var wave in level.Waves)
        {
            if (wave.Enemies.Count == 0 && wave.Placed.TrueForAll(x => x.Difficult is not null))
                Fault(wave.Place, $"The wave \"{wave.Name}\" has no enemies, or not on every difficulty.");
            if (WaveRules.CanStrandEnemies(wave))
                Fault(wave.Place, $"In the wave \"{wave.Name}\", some enemies swap places and others dart or run. Use only one of these, "
                    + "because an enemy could stay below the ship, where no shot reaches it.");
        }
    }

    private void ReadLines(string file, Action<string> read)
    {
        if (!File.Exists(file))
        {
            Fault(file, "This file is missing, but all levels need it.");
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
            catch (LevelSyntaxException slip)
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
                ReadInto(formation ?? throw new LevelSyntaxException("A formation must begin with # and its name."), line);
                return;
            }
            formation = NewWave(line);
            if (!formations.TryAdd(formation.Name, formation)) throw new LevelSyntaxException($"There are two formations \"{formation.Name}\".");
        });
    }

    private void ReadLevels(string file)
    {
        Level? level = null;
        ReadLines(file, line =>
        {
            if (After("battle ", line) is { } name)
            {
                AddExtras(level);
                level = new Level(1, here) { Name = name.Trim() };
                if (Battles.Exists(x => x.Name!.Equals(level.Name, StringComparison.OrdinalIgnoreCase)))
                    throw new LevelSyntaxException($"There are two battles \"{level.Name}\".");
                Battles.Add(level);
                return;
            }
            if (After("level ", line) is { } title)
            {
                AddExtras(level);
                // Begin throws if the title is invalid. This placeholder then collects the waves, so that they are still checked.
                level = new Level(0, here);
                level = Begin(title);
                return;
            }
            if (level is null)
            {
                level = new Level(0, here);
                throw new LevelSyntaxException("A level must begin with \"level\" and its number.");
            }
            if (After("guests ", line) is { } guests)
                level.Guests.AddRange(guests.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(x => bestiary.Require(x).Id));
            else if (After("tough ", line) is { } tough) level.Tough = ReadTough(new WordReader(tough));
            else if (After("pauses ", line) is { } pauses) level.Pauses = ReadPauses(new WordReader(pauses));
            else if (After("hurry ", line) is { } hurry)
                level.Hurry = WordReader.OnlyNumber(hurry, "how much sooner the groups start", 0.3f, 3f);
            else if (line.StartsWith('#')) level.Waves.Add(NewWave(line));
            else ReadInto(level.Waves.LastOrDefault() ?? throw new LevelSyntaxException("A wave must begin with # and its name."), line);
        });
        AddExtras(level);
    }

    /// <summary>Adds enemies and pickups that level files do not list. Named levels, such as the tutorial, only get their own factors.</summary>
    private void AddExtras(Level? level)
    {
        if (level is { Name: null }) extras.AddTo(level);
        else if (level is not null) Growth.ApplyFactors(level);
    }

    private static string? After(string word, string line) => line.StartsWith(word, StringComparison.Ordinal) ? line[word.Length..] : null;

    private Level Begin(string title)
    {
        var number = new WordReader(title).Whole("the level's number", 1, 999);
        if (Levels.Find(x => x.Number == number) is { } other)
            throw new LevelSyntaxException($"Level {number} is defined twice, also in {other.Place}.");
        var level = new Level(number, here);
        Levels.Add(level);
        return level;
    }

    private Wave NewWave(string line) =>
        line[1..].Trim() is { Length: > 0 } name ? new Wave(name, here) : throw new LevelSyntaxException("A wave must begin with # and its name.");

    private static (float First, float Last) ReadTough(WordReader words)
    {
        var first = words.Number("how much tougher all are", 0.1f, 10f);
        var last = words.IsOver ? first : words.Number("how much tougher they are in the last wave", 0.1f, 10f);
        words.End();
        return (first, last);
    }

    private static List<float> ReadPauses(WordReader words)
    {
        List<float> pauses = [];
        do pauses.Add(words.Number("how long the pauses between shots are", 0.1f, 10f));
        while (!words.IsOver);
        return pauses;
    }

    private void ReadInto(Wave wave, string line)
    {
        if (After("use ", line) is { } formation) Use(wave, formation);
        else if (After("sway ", line) is { } sway) wave.Sway = ReadSway(new WordReader(sway));
        else if (PlacedReader.IsPlaced(line)) wave.Placed.Add(placed.Read(line));
        else wave.Enemies.AddRange(groups.Read(line));
    }

    private static Sway ReadSway(WordReader words)
    {
        var axis = words.Word("x or y");
        if (axis is not ("x" or "y")) throw new LevelSyntaxException($"A wave sways along x or y, not \"{axis}\".");
        var sway = new Sway(axis[0], words.Number("the distance", 0f, 2f), words.Number("the seconds", 1f, 60f));
        words.End();
        return sway;
    }

    /// <summary>Adds a formation to a wave. The line names the formation and its changes, as in "Good Morning | mirror".</summary>
    private void Use(Wave wave, string line)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        if (!formations.TryGetValue(parts[0], out var formation))
            throw new LevelSyntaxException($"There is no formation \"{parts[0]}\"; Levels/Formations.txt lists all.");
        var changed = changes.Apply(formation, parts.Skip(1));
        foreach (var enemy in changed.Enemies) WaveRules.Check(enemy, bestiary.Require(enemy.Id));
        foreach (var one in changed.Placed) WaveRules.Check(one, one.Enemy is null ? null : bestiary.Require(one.Id));
        wave.Add(changed.Enemies, changed.Placed);
        wave.Sway ??= formation.Sway;
    }
}
