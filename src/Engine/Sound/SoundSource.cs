using System.Numerics;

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

    /// <summary>From -1, left, to 1, right.</summary>
    public float Pan
    {
        get;
        set => field = float.IsNaN(value) ? 0f : Math.Clamp(value, -1f, 1f);
    }

    /// <summary>Music and effects step back by so many decibels while it plays.</summary>
    public float Duck { get; set; }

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

    /// <summary>Lets the sound come from a place in the world. The edges of the screen are not the edges of hearing.</summary>
    public void PlaceAt(Vector2 position)
    {
        const float Width = 0.7f;
        if (Camera.Main is { } camera) Pan = (camera.WorldToScreen(position).X / FrameRenderer.ReferenceSize.X * 2f - 1f) * Width;
    }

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
