namespace Vantoria.AssetBuilder.Levels;

/// <summary>Who can be in a wave: those who fly take any path, the others know only one way.</summary>
public enum Kind { Flies, Falls, Chases, Stands }

/// <param name="Usual">How it fires when nobody says how; none for those who cannot.</param>
/// <param name="Habits">What it does when it is placed alone.</param>
public sealed record Species(string Id, float Toughness, Kind Kind, Fire? Usual, IReadOnlyList<Habit> Habits);

/// <summary>The enemies by id. Each line: id toughness kind | fire | habits.</summary>
public sealed class Bestiary
{
    private readonly Dictionary<string, Species> known = [];
    private readonly SortedDictionary<int, float> hitPoints = [];

    /// <summary>What one point of toughness is worth on a level: as written for some levels, and in between on a straight line.</summary>
    public float HitPointsAt(int level)
    {
        if (hitPoints.Count == 0) return 10f;
        var below = hitPoints.LastOrDefault(x => x.Key <= level, hitPoints.First());
        var above = hitPoints.FirstOrDefault(x => x.Key >= level, hitPoints.Last());
        return above.Key == below.Key ? above.Value : float.Lerp(below.Value, above.Value, (level - below.Key) / (float)(above.Key - below.Key));
    }

    public void Add(string line)
    {
        if (line.StartsWith("hit points ", StringComparison.Ordinal))
        {
            var points = new Words(line[11..]);
            foreach (var point in points.Points())
                hitPoints[(int)point.X] = point.Y >= 1f ? point.Y : throw new SlipException($"Level {point.X} needs a hit point or more.");
            points.End();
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
    }

    public Species Need(string id) => known.GetValueOrDefault(id)
        ?? throw new SlipException($"There is no enemy \"{id}\"; Levels/Enemies.txt lists all.");

    /// <summary>Bosses are objects of their own, with hit points and ways of their own.</summary>
    public static bool IsBoss(string id) => id.StartsWith("boss_", StringComparison.Ordinal) || id.StartsWith("mini_", StringComparison.Ordinal);
}
