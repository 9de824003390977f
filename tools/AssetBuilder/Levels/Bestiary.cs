using System.Numerics;
using System.Text.Json;
using System.Xml.Linq;
using Nimbrel.Engine;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>How an enemy moves. "Stands" means that it holds a position or patrols between several.</summary>
public enum Kind { Flies, Falls, Chases, Stands }

/// <param name="DefaultFire">Default way of firing for an enemy at a fixed position. Null if the enemy can never fire.</param>
/// <param name="Habits">What the enemy does after its arrival at a fixed position.</param>
public sealed record Species(string Id, float Toughness, Kind Kind, Fire? DefaultFire, IReadOnlyList<Habit> Habits);

/// <summary>Contents of "Enemies.txt": all enemies by id, and how battles get harder from level to level.</summary>
public sealed class Bestiary
{
    private const string Table = "Database/Enemy Table.json", Pictures = "Art/enemy";

    /// <summary>Units per pixel of an enemy's image. A little more than the scale in Monster.cs, so that neighbours stay apart.</summary>
    private const float Scale = 0.8f / 100f;

    private readonly string pictures;
    private readonly Dictionary<string, Species> known = [];
    private readonly Dictionary<string, Vector2> sizes = [];
    private readonly Dictionary<string, LevelValue> courses = new()
    {
        ["hit points"] = new(20f, 1f, 9999f), ["hurry"] = new(1f, 0.5f, 5f), ["longest gap"] = new(60f, 0.5f, 60f),
        ["last opponent"] = new(100f, 1f, 999999f), ["shots"] = new(1f, 0.1f, 2f),
    };

    /// <summary>Ids in the game's enemy table. Null if the table is missing or invalid.</summary>
    private readonly HashSet<string?>? inTable;

    public Bestiary(string source)
    {
        pictures = Path.Combine(source, Pictures);
        if (TableOf(source) is [var file]) inTable = ReadIds(file);
    }

    /// <summary>
    /// Number of gun-level pickups per wave. The larger one is for levels with a boss and for the first chapter. Null until "Enemies.txt" is read.
    /// </summary>
    public (int Usual, int Larger)? GunLevels { get; private set; }

    /// <summary>Returns the path of the enemy table. Empty if the file does not exist.</summary>
    public static string[] TableOf(string source) => Path.Combine(source, Table) is var file && File.Exists(file) ? [file] : [];

    /// <summary>Returns the paths of all enemy images. Their sizes determine the distances between enemies.</summary>
    public static string[] PicturesOf(string source) =>
        Path.Combine(source, Pictures) is var folder && Directory.Exists(folder) ? Directory.GetFiles(folder, "*.svg") : [];

    /// <summary>Returns an enemy's size in units, or 1 × 1 if it has no image.</summary>
    public Vector2 SizeOf(string id)
    {
        if (sizes.TryGetValue(id, out var size)) return size;
        var file = Path.Combine(pictures, id + ".svg");
        return sizes[id] = File.Exists(file) && XDocument.Load(file).Root is { } picture
            ? new Vector2((float)picture.Attribute("width")!, (float)picture.Attribute("height")!) * Scale
            : Vector2.One;
    }

    /// <summary>Returns the hit points that an enemy with a toughness of 1 has on a level.</summary>
    public float HitPointsAt(int level) => courses["hit points"].At(level);

    /// <summary>Returns the hit points of the leader that ends a level.</summary>
    public float LastOpponentAt(int level) => courses["last opponent"].At(level);

    /// <summary>Returns the divisor for the pauses between the groups of a wave.</summary>
    public float HurryAt(int level) => courses["hurry"].At(level);

    /// <summary>Returns the maximum number of seconds in which no new enemy starts, except after the last one of a wave.</summary>
    public float LongestGapAt(int level) => courses["longest gap"].At(level);

    /// <summary>Returns the multiplier for all bullet speeds on a level.</summary>
    public float ShotSpeedAt(int level) => courses["shots"].At(level);

    /// <summary>Parses a line of "Enemies.txt". That file explains the notation.</summary>
    public void Add(string line)
    {
        // "hit points 1,13 3,14" means 13 on level 1 and 14 on level 3.
        foreach (var (title, course) in courses)
        {
            if (!line.StartsWith(title + ' ', StringComparison.Ordinal)) continue;
            course.Read(title, new WordReader(line[title.Length..]));
            return;
        }
        if (line.StartsWith("gun levels ", StringComparison.Ordinal))
        {
            var numbers = new WordReader(line[11..]);
            GunLevels = (numbers.Whole("the gun levels per wave", 0, 20), numbers.Whole("the gun levels with a boss", 0, 20));
            numbers.End();
            return;
        }
        // An enemy's id, toughness, movement and way of firing, as in "turret 12 stands | 3@4".
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        var words = new WordReader(parts[0]);
        var id = words.Word("an id");
        var toughness = words.Number("the toughness", 0.1f, 1000f);
        var name = words.Word("how it moves");
        if (!Enum.TryParse<Kind>(name, ignoreCase: true, out var kind))
            throw new LevelSyntaxException($"\"{name}\" must be one of {string.Join(", ", Enum.GetNames<Kind>()).ToLowerInvariant()}.");
        words.End();
        var usual = parts.Length > 1 && parts[1].Length > 0 ? GroupReader.ReadFire(parts[1]) : null;
        var habits = parts.Length > 2 ? GroupReader.ReadHabits(parts[2], 0) : [];
        if (!known.TryAdd(id, new Species(id, toughness, kind, usual, habits))) throw new LevelSyntaxException($"\"{id}\" is defined twice.");
        RequireInTable(id);
    }

    public Species Require(string id) => known.GetValueOrDefault(id)
        ?? throw new LevelSyntaxException(
            $"There is no enemy \"{id}\" in Levels/Enemies.txt; the closest one is \"{TableCheck.FindClosest(id, known.Keys)}\".");

    /// <summary>Throws if the game's enemy table has no row with this id.</summary>
    public void RequireInTable(string id)
    {
        if (inTable?.Contains(id) == false)
            throw new LevelSyntaxException($"There is no \"{id}\" in {Table}; each enemy and boss needs a row there.");
    }

    /// <summary>Returns the id of the large variant that ends a level.</summary>
    public static string GetIdOfLastOpponent(string id) => "chief_" + id;

    public static bool IsBossOrMini(string id) => IsBoss(id) || id.StartsWith("mini_", StringComparison.Ordinal);

    public static bool IsBoss(string id) => id.StartsWith("boss_", StringComparison.Ordinal);

    /// <summary>Returns the ids in the enemy table. Null if the file is invalid.</summary>
    private static HashSet<string?>? ReadIds(string file)
    {
        try
        {
            return [.. JsonElement.Parse(File.ReadAllText(file), JsonText.DataFile).EnumerateArray().Select(x => x.Require("enemyId").GetString())];
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            // DatabaseStep reports the invalid table.
            return null;
        }
    }
}
