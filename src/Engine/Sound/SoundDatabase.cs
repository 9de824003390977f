using System.Text.Json.Serialization;

namespace Nimbrel.Engine;

/// <summary>
/// Named sounds in one text file, "assets/Sound/NAME.json". A line names a sound, the channel that carries it, the range
/// its volume is drawn from, and its clips; one without clips plays the recipe of its own name.
/// </summary>
public sealed class SoundDatabase
{
    private readonly Dictionary<string, SoundGroup> groups = new(StringComparer.Ordinal);

    private SoundDatabase(string name) => Name = name;

    public string Name { get; }
    public IReadOnlyCollection<SoundGroup> Sounds => groups.Values;

    public SoundGroup? Find(string sound) => groups.GetValueOrDefault(sound);

    internal static SoundDatabase? Open(string path)
    {
        var database = new SoundDatabase(path[(path.LastIndexOf('/') + 1)..]);
        try
        {
            if (Resources.Load<Dictionary<string, Line>>(path) is not { } lines) return null;
            foreach (var (name, line) in lines) database.groups[name] = database.Read(path, name, line);
        }
        catch (InvalidDataException error)
        {
            // Who plays a sound must not stumble over a damaged file: a gun fires all the same.
            Log.Error($"Sounds of \"{path}\" are missing: {error.Message}");
        }
        return database;
    }

    private SoundGroup Read(string path, string name, Line line)
    {
        var clips = new List<SoundClip>();
        foreach (var clip in line.Clips ?? [name])
        {
            try
            {
                if (Resources.Load<SoundClip>($"{path}/{clip}") is { } found) clips.Add(found);
                else Log.Error($"Sound \"{name}\" of database \"{Name}\" has no clip \"{path}/{clip}\": expected a recipe assets/{path}/{clip}.json.");
            }
            catch (InvalidDataException error)
            {
                Log.Error($"Sound \"{name}\" of database \"{Name}\" lacks a clip: {error.Message}");
            }
        }
        return new SoundGroup(name, Mixer.Main.Channel(line.Channel), clips)
        {
            Volume = Range(line.Volume, name),
            Pitch = Range(line.Pitch, name),
        };
    }

    private FloatRange Range(float[]? range, string name) => range switch
    {
        null => 1f,
        [var only] => only,
        [var low, var high] => (low, high),
        _ => throw new InvalidDataException($"Sound \"{name}\" of database \"{Name}\": a range is [low, high]."),
    };

    [JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
    private sealed record Line(
        [property: JsonPropertyName("channel")] string Channel,
        [property: JsonPropertyName("volume")] float[]? Volume,
        [property: JsonPropertyName("pitch")] float[]? Pitch,
        [property: JsonPropertyName("clips")] string[]? Clips);
}

/// <summary>A sound with its variants: each time it plays, chance picks the clip, the volume and the pitch.</summary>
public sealed class SoundGroup(string name, MixerChannel channel, IReadOnlyList<SoundClip> clips)
{
    public string Name { get; } = name;
    public MixerChannel Channel { get; } = channel;
    public IReadOnlyList<SoundClip> Clips { get; } = clips;
    public FloatRange Volume { get; init; } = 1f;
    public FloatRange Pitch { get; init; } = 1f;
}

/// <summary>Names a sound of a database, or carries a clip of its own. Who plays a sound often keeps one of these.</summary>
public sealed class SoundReference(string databaseName, string soundName, SoundClip? clip = null)
{
    private SoundGroup? group;

    public string DatabaseName { get; } = databaseName;
    public string SoundName { get; } = soundName;
    public SoundClip? Clip { get; } = clip;

    /// <summary>The sound's group; none, and a line in the log, when the database or the sound is missing.</summary>
    public SoundGroup? Group => group ??= Find();

    private SoundGroup? Find()
    {
        var found = Resources.Load<SoundDatabase>("Sound/" + DatabaseName)?.Find(SoundName);
        if (found is null) Sounds.Miss(this);
        return found;
    }
}
