namespace Nimbrel.Engine;

/// <summary>
/// One sound that was started. It keeps real time by the engine's clock, heard or not, and is recycled when it ended or
/// was stopped; from then on it changes nothing any more.
/// </summary>
public sealed class SoundSource
{
    private double position;

    internal SoundSource(SoundClip clip, MixerChannel channel)
    {
        Clip = clip;
        Channel = channel;
    }

    public SoundClip Clip { get; }
    public MixerChannel Channel { get; }

    /// <summary>From 0 to 1.</summary>
    public float Volume
    {
        get;
        set => field = float.IsNaN(value) ? 0f : Math.Clamp(value, 0f, 1f);
    } = 1f;

    /// <summary>The speed of the clip; 2 plays it an octave higher in half the time.</summary>
    public float Pitch
    {
        get;
        set => field = float.IsNaN(value) ? 1f : Math.Clamp(value, 0.05f, 8f);
    } = 1f;

    public bool Loop { get; set; }
    public bool IsPaused { get; private set; }

    /// <summary>Stopped before its end.</summary>
    public bool IsStopped { get; private set; }

    /// <summary>The sound is over, and this object with it.</summary>
    public bool IsRecycled { get; private set; }

    public bool IsPlaying => !IsRecycled && !IsPaused;

    /// <summary>The clip's length in seconds.</summary>
    public float Length => Clip.Length;

    /// <summary>Seconds into the clip.</summary>
    public float Position => (float)position;

    public void Pause() => IsPaused = true;

    public void Resume() => IsPaused = false;

    public void Stop()
    {
        if (IsRecycled) return;
        IsStopped = IsRecycled = true;
    }

    internal void Advance(double seconds)
    {
        if (!IsPlaying) return;
        position += seconds * Pitch;
        if (position < Clip.Length) return;
        if (Loop) position %= Clip.Length;
        else
        {
            position = Clip.Length;
            IsRecycled = true;
        }
    }
}
