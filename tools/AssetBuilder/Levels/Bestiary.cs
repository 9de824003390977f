using System.Numerics;
using System.Text.Json;
using System.Xml.Linq;
using Nimbrel.Engine;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Who can be in a wave: those who fly take any path, the others know only one way.</summary>
public enum Kind { Flies, Falls, Chases, Stands }

/// <param name="Usual">How it fires when nobody says how; none for those who cannot.</param>
/// <param name="Habits">What it does when it is placed alone.</param>
public sealed record Species(string Id, float Toughness, Kind Kind, Fire? Usual, IReadOnlyList<Habit> Habits);

/// <summary>What "Enemies.txt" says: the enemies by id, and how battles grow harder from level to level.</summary>
public sealed class Bestiary
{
    private const string Table = "Database/Enemy Table.json", Pictures = "Art/enemy";

    /// <summary>Units for each pixel of an enemy's picture, as Monster.cs draws nearly all of them.</summary>
    private const float Scale = 0.8f / 100f;

    private readonly string pictures;
    private readonly Dictionary<string, Species> known = [];
    private readonly Dictionary<string, Vector2> sizes = [];
    private readonly Dictionary<string, Course> courses = new()
    {
        ["hit points"] = new(10f, 1f, 9999f), ["hurry"] = new(1f, 0.5f, 5f), ["shots"] = new(1f, 0.1f, 2f), ["second rank"] = new(0f, 0f, 300f),
        ["medium"] = new(2f, 1f, 20f), ["hard"] = new(4f, 1f, 20f),
    };

    /// <summary>Whom the game knows; none without such a table.</summary>
    private readonly HashSet<string?>? inTable;

    public Bestiary(string source)
    {
        pictures = Path.Combine(source, Pictures);
        if (TableOf(source) is [var file]) inTable = ReadIds(file);
    }

    /// <summary>Gun levels that each wave gives for sure, and that each wave before a boss or a mini boss gives. None until read.</summary>
    public (int AWave, int BeforeBoss)? GunLevels { get; private set; }

    /// <summary>The enemy table, if there is one.</summary>
    public static string[] TableOf(string source) => Path.Combine(source, Table) is var file && File.Exists(file) ? [file] : [];

    /// <summary>The pictures of enemies, which say how much room each needs.</summary>
    public static string[] PicturesOf(string source) =>
        Path.Combine(source, Pictures) is var folder && Directory.Exists(folder) ? Directory.GetFiles(folder, "*.svg") : [];

    /// <summary>Width and height of an enemy in units; one unit each without a picture of that name, as for bosses.</summary>
    public Vector2 SizeOf(string id)
    {
        if (sizes.TryGetValue(id, out var size)) return size;
        var file = Path.Combine(pictures, id + ".svg");
        return sizes[id] = File.Exists(file) && XDocument.Load(file).Root is { } picture
            ? new Vector2((float)picture.Attribute("width")!, (float)picture.Attribute("height")!) * Scale
            : Vector2.One;
    }

    /// <summary>What one point of toughness is worth on a level.</summary>
    public float HitPointsAt(int level) => courses["hit points"].At(level);

    /// <summary>How much sooner the groups of a wave follow each other.</summary>
    public float HurryAt(int level) => courses["hurry"].At(level);

    /// <summary>How fast shots fly, as a part of what is written.</summary>
    public float ShotSpeedAt(int level) => courses["shots"].At(level);

    /// <summary>The part of the rank and file that comes a second time.</summary>
    public float SecondRankAt(int level) => courses["second rank"].At(level) / 100f;

    /// <summary>How many times his hit points everybody has on the two higher difficulties.</summary>
    public (float Medium, float Hard) HarderAt(int level) => (courses["medium"].At(level), courses["hard"].At(level));

    /// <summary>Takes a line: "id toughness kind | fire | habits", "hit points 1,13 3,14" and the like, or "gun levels 2 3".</summary>
    public void Add(string line)
    {
        foreach (var (title, course) in courses)
        {
            if (!line.StartsWith(title + ' ', StringComparison.Ordinal)) continue;
            course.Read(title, new Words(line[title.Length..]));
            return;
        }
        if (line.StartsWith("gun levels ", StringComparison.Ordinal))
        {
            var numbers = new Words(line[11..]);
            GunLevels = (numbers.Whole("how many a wave", 0, 20), numbers.Whole("how many a wave before a boss", 0, 20));
            numbers.End();
            return;
        }
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        var words = new Words(parts[0]);
        var id = words.Word("an id");
        var toughness = words.Number("the toughness", 0.1f, 1000f);
        var name = words.Word("how it moves");
        if (!Enum.TryParse<Kind>(name, ignoreCase: true, out var kind))
            throw new SlipException($"\"{name}\" is none of {string.Join(", ", Enum.GetNames<Kind>()).ToLowerInvariant()}.");
        words.End();
        var usual = parts.Length > 1 && parts[1].Length > 0 ? GroupReader.ReadFire(parts[1]) : null;
        var habits = parts.Length > 2 ? GroupReader.ReadHabits(parts[2], 0) : [];
        if (!known.TryAdd(id, new Species(id, toughness, kind, usual, habits))) throw new SlipException($"\"{id}\" stands here twice.");
        NeedInTable(id);
    }

    public Species Need(string id) => known.GetValueOrDefault(id)
        ?? throw new SlipException($"There is no enemy \"{id}\"; Levels/Enemies.txt lists all.");

    /// <summary>For bosses, who stand in no other list, and because nobody comes into a battle without his row.</summary>
    public void NeedInTable(string id)
    {
        if (inTable?.Contains(id) == false) throw new SlipException($"There is no \"{id}\" in {Table}; each enemy and boss needs a row there.");
    }

    /// <summary>Bosses and mini bosses are objects of their own, with hit points and ways of their own.</summary>
    public static bool IsBossOrMini(string id) => IsBoss(id) || id.StartsWith("mini_", StringComparison.Ordinal);

    public static bool IsBoss(string id) => id.StartsWith("boss_", StringComparison.Ordinal);

    /// <summary>None when the file cannot be read: the step that copies it says why.</summary>
    private static HashSet<string?>? ReadIds(string file)
    {
        try
        {
            return [.. JsonElement.Parse(File.ReadAllText(file), JsonText.DataFile).EnumerateArray().Select(x => x.Require("enemyId").GetString())];
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return null;
        }
    }
}
