namespace Nimbrel.SoundSystem;

/// <summary>A reference to a sound, with methods to play it.</summary>
public sealed class SoundData
{
    public SoundData() { }

    public SoundData(string databaseName, string soundName) => Reference = new SoundReference(databaseName, soundName);

    public SoundReference? Reference { get; init; }

    /// <summary>Length of the referenced clip in seconds. 0 if there is no clip.</summary>
    public float Length => Reference?.Clip?.Length ?? 0f;

    /// <summary>Loads the sound ahead of its next playback, so that it starts without a delay. Only music needs this.</summary>
    public void Prepare()
    {
        foreach (var clip in Reference?.Group?.Clips ?? []) Sounds.Backend.Prepare(clip);
    }

    public SoundController? Play() =>
        Reference is not null && Sounds.Play(Reference) is { } source ? new SoundController(source) : null;

    /// <summary>Plays the sound in a loop until it is stopped. It is silent while the game is paused.</summary>
    public SoundController? PlayLoop()
    {
        var playing = Play();
        if (playing?.AudioSource is { } source) source.Loop = source.PausesWithTime = true;
        return playing;
    }

    /// <summary>Plays the sound, unless it was already played a moment ago. Returns null if it is not played.</summary>
    public SoundController? PlayIfNotInFrame()
    {
        if (Reference?.Group is { IsTooSoon: true }) return null;
        return SoundManager.Instance is { } manager ? manager.PlayIfNotInFrame(this) : Play();
    }

    /// <summary>Like <see cref="PlayIfNotInFrame()"/>, but plays the sound at a position in the world.</summary>
    public SoundController? PlayIfNotInFrame(Vector2 position)
    {
        var sound = PlayIfNotInFrame();
        sound?.AudioSource?.PanTo(position);
        return sound;
    }
}

/// <summary>Controls a sound that is playing. <see cref="AudioSource"/> is null once the sound has ended.</summary>
public sealed class SoundController(SoundSource source)
{
    public SoundSource? AudioSource => source.IsRecycled ? null : source;

    public float Length => AudioSource?.Length ?? 0f;

    public void Stop() => AudioSource?.Stop();
}
