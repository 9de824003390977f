namespace Nimbrel.Engine;

/// <summary>The channels through which all sounds are played, each with its own volume.</summary>
public sealed class Mixer
{
    public const float Silence = -80f;

    private readonly MixerChannel[] channels = [new("Music"), new("SFX"), new("UI")];

    static Mixer() => Statics.OnReset(() =>
    {
        foreach (var channel in Main.channels) channel.Level = 0f;
    });

    public static Mixer Main { get; } = new();

    public IReadOnlyList<MixerChannel> Channels => channels;

    public MixerChannel Channel(string name)
    {
        foreach (var channel in channels)
            if (channel.Name == name) return channel;
        throw new ArgumentException($"No mixer channel \"{name}\"; there are {string.Join(", ", channels.Select(c => c.Name))}.", nameof(name));
    }
}

public sealed class MixerChannel(string name)
{
    private float level;

    public string Name { get; } = name;

    /// <summary>Level in decibels. 0 leaves the sound unchanged; -80 and below is silent.</summary>
    public float Level
    {
        get => level;
        set
        {
            level = value;
            Gain = value > Mixer.Silence ? MathF.Pow(10f, value / 20f) : 0f;
        }
    }

    /// <summary>The level, converted from decibels to a volume multiplier.</summary>
    public float Gain { get; private set; } = 1f;

    public override string ToString() => Name;
}
