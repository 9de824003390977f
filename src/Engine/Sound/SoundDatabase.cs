using System.Text.Json.Serialization;

namespace Nimbrel.Engine;

/// <summary>
/// Named sounds in one text file, "assets/Sound/NAME.json", by family. A line names a sound and the channel that carries it;
/// one without clips plays the recipe of its own name and all its takes. Everything else is up to the sound: see SoundGroup.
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
            if (Resources.Load<Dictionary<string, Dictionary<string, Line>>>(path) is not { } families) return null;
            foreach (var (family, lines) in families)
                foreach (var (name, line) in lines) database.groups[name] = database.Read(path, family, name, line);
        }
        catch (Exception error) when (IsAboutFile(error))
        {
            // Who plays a sound must not stumble over a damaged file: a gun fires all the same.
            Log.Error($"Sounds of \"{path}\" are missing: {error.Message}");
        }
        return database;
    }

    /// <summary>It is damaged, or locked, or went away after the game had begun.</summary>
    private static bool IsAboutFile(Exception error) => error is InvalidDataException or IOException or UnauthorizedAccessException;

    private SoundGroup Read(string path, string family, string name, Line line)
    {
        var clips = new List<SoundClip>();
        foreach (var clip in line.Clips ?? Takes(path, name))
        {
            try
            {
                if (Resources.Load<SoundClip>($"{path}/{clip}") is { } found) clips.Add(found);
                else Log.Error(
                    $"Sound \"{name}\" of database \"{Name}\" has no clip \"{path}/{clip}\": expected a recipe assets/{path}/{clip}.json.");
            }
            catch (Exception error) when (IsAboutFile(error))
            {
                Log.Error($"Sound \"{name}\" of database \"{Name}\" lacks a clip: {error.Message}");
            }
        }
        return new SoundGroup(name, Mixer.Main.Channel(line.Channel), clips)
        {
            Family = family,
            Volume = Range(line.Volume, name),
            Pitch = Range(line.Pitch, name),
            Gap = line.Gap,
            Duck = line.Duck,
            Climb = line.Climb ?? [],
        };
    }

    // "Hit", "Hit~2", "Hit~3": the asset builder plays a recipe as often as it asks for.
    private static IEnumerable<string> Takes(string path, string name)
    {
        var takes = new List<string> { name };
        while (SoundClip.FileOf($"{path}/{name}~{takes.Count + 1}") is not null) takes.Add($"{name}~{takes.Count + 1}");
        return takes;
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
        [property: JsonPropertyName("clips")] string[]? Clips,
        [property: JsonPropertyName("gap")] float Gap,
        [property: JsonPropertyName("duck")] float Duck,
        [property: JsonPropertyName("climb")] float[]? Climb);
}

/// <summary>A sound with its variants: each time it plays, chance picks the clip, the volume and the pitch.</summary>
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

    /// <summary>For what happens all the time: so many seconds pass between two starts. A hundred hits a second are a rattle, not a roar.</summary>
    public float Gap { get; init; }

    /// <summary>While it plays, music and effects step back by so many decibels, so that important news is heard.</summary>
    public float Duck { get; init; }

    /// <summary>In a streak each start is one of these steps higher, in semitones above the clip; after a moment's pause they begin anew.</summary>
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
