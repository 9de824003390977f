using System.Text.Json.Serialization;

namespace Nimbrel.Engine;

/// <summary>The sounds defined in one JSON file of the folder assets/Sound.</summary>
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
            if (Resources.Load<Dictionary<string, Dictionary<string, Entry>>>(path) is not { } families) return null;
            foreach (var (family, entries) in families)
                foreach (var (name, entry) in entries)
                {
                    database.groups[name] = database.Read(path, family, name, entry);
                    for (var version = 2; version <= entry.Versions; version++)
                        database.groups[$"{name} {version}"] = database.Read(path, family, $"{name} {version}", entry);
                }
        }
        catch (Exception error) when (IsFileError(error))
        {
            // A corrupt sound file must not stop the game. Its sounds are silent instead.
            Log.Error($"Cannot read all sounds of \"{path}\", so some are silent: {error.Message}");
        }
        return database;
    }

    /// <summary>True if the error means that a file is corrupt, locked or deleted.</summary>
    private static bool IsFileError(Exception error) => error is InvalidDataException or IOException or UnauthorizedAccessException;

    private SoundGroup Read(string path, string family, string name, Entry entry)
    {
        var clips = new List<SoundClip>();
        foreach (var clip in entry.Clips ?? FindVariations(path, name))
        {
            try
            {
                if (Resources.Load<SoundClip>($"{path}/{clip}") is { } found) clips.Add(found);
                else Log.Error(
                    $"Sound \"{name}\" of database \"{Name}\" has no clip \"{path}/{clip}\": expected a recipe assets/{path}/{clip}.json.");
            }
            catch (Exception error) when (IsFileError(error))
            {
                Log.Error($"Cannot read a clip of sound \"{name}\" in database \"{Name}\": {error.Message}");
            }
        }
        return new SoundGroup(name, Mixer.Main.Channel(entry.Channel), clips)
        {
            Family = family,
            Volume = Range(entry.Volume, name),
            Pitch = Range(entry.Pitch, name),
            Gap = entry.Gap,
            Duck = entry.Duck,
            Carve = entry.Carve,
            Climb = entry.Climb ?? [],
        };
    }

    // Returns the names of a sound's variations, such as "Hit", "Hit~2" and "Hit~3", as numbered by the asset builder.
    private static IEnumerable<string> FindVariations(string path, string name)
    {
        var variations = new List<string> { name };
        while (SoundClip.FileOf($"{path}/{name}~{variations.Count + 1}") is not null) variations.Add($"{name}~{variations.Count + 1}");
        return variations;
    }

    private FloatRange Range(float[]? range, string name) => range switch
    {
        null => 1f,
        [var only] => only,
        [var low, var high] => (low, high),
        _ => throw new InvalidDataException($"Sound \"{name}\" of database \"{Name}\": a range must be [low, high]."),
    };

    [JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
    private sealed record Entry(
        [property: JsonPropertyName("channel")] string Channel,
        [property: JsonPropertyName("volume")] float[]? Volume,
        [property: JsonPropertyName("pitch")] float[]? Pitch,
        [property: JsonPropertyName("clips")] string[]? Clips,
        [property: JsonPropertyName("versions")] int Versions,
        [property: JsonPropertyName("gap")] float Gap,
        [property: JsonPropertyName("duck")] float Duck,
        [property: JsonPropertyName("carve")] float Carve,
        [property: JsonPropertyName("climb")] float[]? Climb);
}

/// <summary>A sound. Its clip, volume and pitch are chosen at random each time it is played.</summary>
public sealed class SoundGroup(string name, MixerChannel channel, IReadOnlyList<SoundClip> clips)
{
    private const double StreakSeconds = 0.9;

    private double lastStart = double.MinValue;
    private int streak;

    public string Name { get; } = name;
    public MixerChannel Channel { get; } = channel;
    public IReadOnlyList<SoundClip> Clips { get; } = clips;
    public string Family { get; init; } = "";
    public FloatRange Volume { get; init; } = 1f;
    public FloatRange Pitch { get; init; } = 1f;

    /// <summary>Minimum number of seconds between two plays of this sound. Without it, rapid hits would merge into a roar.</summary>
    public float Gap { get; init; }

    /// <summary>Decibels by which music and other effects are lowered while this sound plays.</summary>
    public float Duck { get; init; }

    /// <summary>Decibels by which music around 480 Hz is lowered while this sound plays.</summary>
    public float Carve { get; init; }

    /// <summary>Pitch shifts in semitones, one for each quick repetition of the sound. A pause restarts the list.</summary>
    public IReadOnlyList<float> Climb { get; init; } = [];

    public bool IsTooSoon => Time.ExactUnscaledNow - lastStart < Gap;

    internal void ForgetStart() => lastStart = double.MinValue;

    internal float StartPitch()
    {
        var since = Time.ExactUnscaledNow - lastStart;
        lastStart = Time.ExactUnscaledNow;
        if (Climb.Count == 0) return Pitch.Draw();
        streak = since < StreakSeconds ? Math.Min(streak + 1, Climb.Count - 1) : 0;
        return Pitch.Draw() * MathF.Pow(2f, Climb[streak] / 12f);
    }
}

/// <summary>A reference to a sound in a database, or directly to a clip.</summary>
public sealed class SoundReference(string databaseName, string soundName, SoundClip? clip = null)
{
    private SoundGroup? group;

    public string DatabaseName { get; } = databaseName;
    public string SoundName { get; } = soundName;
    public SoundClip? Clip { get; } = clip;

    /// <summary>The sound group that this reference names. Null if the database or the group does not exist.</summary>
    public SoundGroup? Group => group ??= Find();

    private SoundGroup? Find()
    {
        var found = Resources.Load<SoundDatabase>("Sound/" + DatabaseName)?.Find(SoundName);
        if (found is null) Sounds.LogMissing(this);
        return found;
    }
}
