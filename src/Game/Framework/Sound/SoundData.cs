namespace Nimbrel.SoundSystem;

/// <summary>Names a sound that an object makes.</summary>
public sealed class SoundData
{
    private double lastStart = double.MinValue;

    public SoundData() { }

    public SoundData(string databaseName, string soundName) => Reference = new SoundReference(databaseName, soundName);

    public SoundReference? Reference { get; init; }

    /// <summary>At least so many seconds pass between two starts by <see cref="PlayIfNotInFrame"/>: a hundred hits a second are a rattle, not a roar.</summary>
    public float Gap { get; init; }

    /// <summary>The length of the reference's own clip, 0 without one.</summary>
    public float Length => Reference?.Clip?.Length ?? 0f;

    public SoundController? Play() =>
        Reference is not null && Sounds.Play(Reference) is { } source ? new SoundController(source) : null;

    /// <summary>A burst of the same shots or hits within a frame is heard once.</summary>
    public SoundController? PlayIfNotInFrame()
    {
        var sinceLast = Time.ExactUnscaledNow - lastStart;
        if (sinceLast >= 0.0 && sinceLast < Gap) return null;
        lastStart = Time.ExactUnscaledNow;
        return SoundManager.Instance is { } manager ? manager.PlayIfNotInFrame(this) : Play();
    }
}

/// <summary>A sound that was started. It outlives its end, and then has no source any more.</summary>
public sealed class SoundController(SoundSource source)
{
    public SoundSource? AudioSource => source.IsRecycled ? null : source;

    public float Length => AudioSource?.Length ?? 0f;

    public void Stop() => AudioSource?.Stop();
}
