namespace Nimbrel.SoundSystem;

/// <summary>Names a sound that an object makes.</summary>
public sealed class SoundData
{
    public SoundData() { }

    public SoundData(string databaseName, string soundName) => Reference = new SoundReference(databaseName, soundName);

    public SoundReference? Reference { get; init; }

    /// <summary>The length of the reference's own clip, 0 without one.</summary>
    public float Length => Reference?.Clip?.Length ?? 0f;

    public SoundController? Play() =>
        Reference is not null && Sounds.Play(Reference) is { } source ? new SoundController(source) : null;

    /// <summary>Goes on until it is stopped.</summary>
    public SoundController? PlayLoop()
    {
        var playing = Play();
        if (playing?.AudioSource is { } source) source.Loop = true;
        return playing;
    }

    /// <summary>A burst of the same shots or hits within a frame is heard once, and no sound more often than its database allows.</summary>
    public SoundController? PlayIfNotInFrame()
    {
        if (Reference?.Group is { IsTooSoon: true }) return null;
        return SoundManager.Instance is { } manager ? manager.PlayIfNotInFrame(this) : Play();
    }

    /// <summary>The same, heard from where it happens.</summary>
    public SoundController? PlayIfNotInFrame(Vector2 position)
    {
        var sound = PlayIfNotInFrame();
        sound?.AudioSource?.PlaceAt(position);
        return sound;
    }
}

/// <summary>A sound that was started. It outlives its end, and then has no source any more.</summary>
public sealed class SoundController(SoundSource source)
{
    public SoundSource? AudioSource => source.IsRecycled ? null : source;

    public float Length => AudioSource?.Length ?? 0f;

    public void Stop() => AudioSource?.Stop();
}
