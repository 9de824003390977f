namespace Vantoria.AssetBuilder.Levels;

/// <summary>
/// All levels of the campaign. "Enemies.txt" lists who there is, "Formations.txt" waves to be used by name, every other file some levels.
/// How a wave is written stands at the head of "Formations.txt".
/// </summary>
public sealed class LevelFiles
{
    public const string Folder = "Levels";

    private const string EnemiesFile = "Enemies.txt", FormationsFile = "Formations.txt";

    /// <summary>The map, the rewards and the endless battles count on it.</summary>
    private const int LevelsPerBoss = 4;

    private readonly Bestiary bestiary;
    private readonly GroupReader groups;
    private readonly PlacedReader placed;
    private readonly Changes changes;
    private readonly Extras extras;
    private readonly Dictionary<string, Wave> formations = new(StringComparer.OrdinalIgnoreCase);

    private LevelFiles(Bestiary bestiary)
    {
        this.bestiary = bestiary;
        (groups, placed, changes, extras) = (new(bestiary), new(bestiary), new(bestiary), new(bestiary));
    }

    public List<Level> Levels { get; } = [];
    public List<AssetException> Faults { get; } = [];

    public float HitPointsAt(int level) => bestiary.HitPointsAt(level);

    /// <summary>The files that decide what a level becomes.</summary>
    public static IEnumerable<string> Inputs(string source) =>
        Directory.Exists(Path.Combine(source, Folder))
            ? [.. Directory.EnumerateFiles(Path.Combine(source, Folder), "*.txt"), .. Bestiary.TableOf(source)]
            : [];

    public static LevelFiles Read(string source)
    {
        var files = new LevelFiles(new Bestiary(source));
        var folder = Path.Combine(source, Folder);
        if (!Directory.Exists(folder)) return files;
        files.ReadLines(Path.Combine(folder, EnemiesFile), files.bestiary.Add);
        files.ReadFormations(Path.Combine(folder, FormationsFile));
        foreach (var file in Directory.EnumerateFiles(folder, "*.txt").Order(StringComparer.Ordinal))
            if (Path.GetFileName(file) is not (EnemiesFile or FormationsFile)) files.ReadLevels(file);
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
            if (After("level ", line) is { } title)
            {
                if (level is not null) extras.AddTo(level);
                level = Begin(title);
            }
            else if (level is null) throw new SlipException("A level begins with \"level\", its number and its name.");
            else if (After("guests ", line) is { } guests) level.Guests.AddRange(guests.Split(' ').Select(x => bestiary.Need(x).Id));
            else if (After("tough ", line) is { } tough) level.Tough = new Words(tough).Number("how much tougher all are");
            else if (line.StartsWith('#')) BeginWave(level, line[1..].Trim());
            else ReadWave(level, line);
        });
        if (level is not null) extras.AddTo(level);
    }

    private static string? After(string word, string line) => line.StartsWith(word, StringComparison.Ordinal) ? line[word.Length..] : null;

    private Level Begin(string title)
    {
        var parts = title.Split(' ', 2);
        var level = new Level((int)new Words(parts[0]).Number("its number"), parts.ElementAtOrDefault(1) ?? "");
        if (Levels.Exists(x => x.Number == level.Number)) throw new SlipException($"There are two levels {level.Number}.");
        Levels.Add(level);
        return level;
    }

    private static void BeginWave(Level level, string name)
    {
        var afterBoss = level.Waves.Exists(x => x.HasBoss);
        level.Waves.Add(new Wave(name));
        if (afterBoss) throw new SlipException("The boss of a level comes in its last wave.");
    }

    private void ReadWave(Level level, string line)
    {
        var wave = level.Waves.LastOrDefault() ?? throw new SlipException("A wave begins with # and its name.");
        var hadBoss = wave.HasBoss;
        ReadInto(wave, line);
        if (hadBoss || !wave.HasBoss) return;
        if (level.Number % LevelsPerBoss != 0) throw new SlipException($"Bosses end the levels 4, 8, 12 and so on, not {level.Number}.");
        if (level.Waves.Count == 1) throw new SlipException("A boss has at least one wave before him.");
    }

    private void ReadInto(Wave wave, string line)
    {
        if (After("use ", line) is { } formation) Use(wave, formation);
        else if (After("sway ", line) is { } sway) wave.Sway = ReadSway(new Words(sway));
        else if (PlacedReader.IsPlaced(line)) wave.Placed.Add(placed.Read(line));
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

    /// <summary>Takes a formation as it is, or with changes.</summary>
    private void Use(Wave wave, string line)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        if (!formations.TryGetValue(parts[0], out var formation))
            throw new SlipException($"There is no formation \"{parts[0]}\"; Levels/Formations.txt lists all.");
        var changed = changes.Apply(formation, parts.Skip(1));
        foreach (var enemy in changed.Enemies) WaveRules.Check(enemy, bestiary.Need(enemy.Id));
        wave.Add(changed.Enemies, changed.Placed);
        wave.Sway ??= formation.Sway;
    }
}
