using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A single playback of a sound. Its position follows the engine's clock, even without an audio device.</summary>
public sealed class SoundSource
{
    private double position;
    private bool isPaused;

    internal SoundSource(SoundClip clip, MixerChannel channel)
    {
        Clip = clip;
        Channel = channel;
    }

    public SoundClip Clip { get; }
    public MixerChannel Channel { get; }

    /// <summary>Volume from 0 to 1.</summary>
    public float Volume
    {
        get;
        set => field = float.IsNaN(value) ? 0f : Math.Clamp(value, 0f, 1f);
    } = 1f;

    /// <summary>Playback speed. 2 plays the clip an octave higher in half the time.</summary>
    public float Pitch
    {
        get;
        set => field = float.IsNaN(value) ? 1f : Math.Clamp(value, 0.05f, 8f);
    } = 1f;

    /// <summary>Stereo position from -1 (left) to 1 (right).</summary>
    public float Pan
    {
        get;
        set => field = float.IsNaN(value) ? 0f : Math.Clamp(value, -1f, 1f);
    }

    /// <summary>Decibels by which music and other effects are lowered while this sound plays.</summary>
    public float Duck { get; set; }

    /// <summary>Decibels by which music around 480 Hz is lowered while this sound plays, so that a quiet sound at this pitch stays audible.</summary>
    public float Carve { get; set; }

    public bool Loop { get; set; }

    /// <summary>True to be silent while game time stands still.</summary>
    public bool PausesWithTime { get; set; }

    public bool IsPaused => isPaused || PausesWithTime && Time.Scale <= 0f;

    /// <summary>True if the sound was stopped before its end.</summary>
    public bool IsStopped { get; private set; }

    /// <summary>True once the sound has ended or been stopped.</summary>
    public bool IsRecycled { get; private set; }

    public bool IsPlaying => !IsRecycled && !IsPaused;

    /// <summary>Length of the clip in seconds.</summary>
    public float Length => Clip.Length;

    /// <summary>Position in the clip in seconds.</summary>
    public float Position => (float)position;

    /// <summary>Position in seconds at which the playback started.</summary>
    internal double StartPosition { get; private set; }

    /// <summary>Returns the seconds until the first bar of a tune that starts after the given time.</summary>
    /// <param name="after">Seconds from now.</param>
    public float GetSecondsToBar(float after) => after + Length / Clip.Bars - (Position + after) % (Length / Clip.Bars);

    /// <summary>Pans the sound to match a world position. At the screen's edges, <see cref="Pan"/> is -0.7 and 0.7.</summary>
    public void PanTo(Vector2 position)
    {
        const float Width = 0.7f;
        if (Camera.Main is { } camera) Pan = (camera.WorldToScreen(position).X / FrameRenderer.ReferenceSize.X * 2f - 1f) * Width;
    }

    /// <summary>Starts a tune at a later bar. Only works in the frame in which the tune was started.</summary>
    /// <param name="bar">Number of bars to skip. A negative number counts from the tune's end.</param>
    public void StartAtBar(int bar) => position = StartPosition = (double)Length * ((bar % Clip.Bars + Clip.Bars) % Clip.Bars) / Clip.Bars;

    public void Pause() => isPaused = true;

    public void Resume() => isPaused = false;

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
