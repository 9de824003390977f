using System.Collections.Concurrent;
using System.Diagnostics;

namespace Nimbrel.Engine;

/// <summary>
/// Mixes all playing sounds into one stereo stream for whatever device there is. The game's thread only hands sources over;
/// the device's thread does the rest and reads volume, pitch and the like from the sources as it goes.
/// </summary>
public sealed class VoiceMixer : ISoundBackend
{
    public const int SampleRate = 44100;

    /// <summary>More sounds of one channel at once only make noise: the oldest gives way.</summary>
    public const int MaxVoices = 40;

    /// <summary>The same clip many times at once is one sound that is too loud.</summary>
    public const int MaxVoicesPerClip = 5;

    // Clips longer than this are music: forgotten when nobody plays them, since they are large.
    private const float MaxCachedClipSeconds = 12f;
    private const float MaxEffectDelaySeconds = 0.1f;

    /// <summary>A device that was pulled out fetches nothing any more, and the game goes on for hours.</summary>
    private const int MaxQueuedCalls = 1000;

    private const float ClickFreeSeconds = 0.005f;

    private readonly ConcurrentQueue<Voice> arriving = new();
    private readonly ConcurrentDictionary<SoundClip, WeakReference<Samples>> loaded = new();
    private readonly ConcurrentDictionary<SoundClip, Samples> kept = new();
    private readonly List<Voice> voices = new(MaxVoices * 2);
    private readonly Limiter effectsLimiter = new(0.7f);
    private readonly Limiter outputLimiter = new(0.97f);
    private float[] effects = new float[4096];
    private float awake = 1f;
    private float lowered;

    /// <summary>The sounds being mixed, for people who look at the game from inside.</summary>
    public int VoiceCount => voices.Count;

    public void Play(SoundSource source)
    {
        // The oldest gives way, except for a loop, which is still to be heard when the device is back.
        if (arriving.Count >= MaxQueuedCalls && arriving.TryDequeue(out var oldest) && oldest.Source is { Loop: true, IsStopped: false })
            arriving.Enqueue(oldest);
        if (Find(source.Clip) is { } samples) arriving.Enqueue(new Voice(source, samples));
        else
        {
            var asked = Stopwatch.GetTimestamp();
            Task.Run(() => LoadAndPlay(source, asked));
        }
    }

    /// <summary>Loads a clip ahead of its first use. Any thread may call it.</summary>
    public void Preload(SoundClip clip)
    {
        if (clip.Length <= MaxCachedClipSeconds) Load(clip);
    }

    /// <summary>Fills the buffer with the next samples, left and right by turns.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        Admit();
        if (Sounds.IsSuspended && awake <= 0f) return;

        if (effects.Length < output.Length) effects = new float[output.Length];
        var others = effects.AsSpan(0, output.Length);
        others.Clear();
        Lower(output.Length / 2f / SampleRate);
        for (var i = voices.Count - 1; i >= 0; i--)
        {
            var voice = voices[i];
            voice.StepBack(lowered);
            // Effects are limited on their own, so that a barrage does not push the music down.
            voice.MixInto(voice.IsMusic ? output : others);
            if (voice.IsOver) voices.RemoveAt(i);
        }
        effectsLimiter.Process(others);
        for (var i = 0; i < output.Length; i++) output[i] += others[i];
        outputLimiter.Process(output);
        FadeWithTheApp(output);
    }

    // Down at once, so that the first syllable is heard, and up again without haste.
    private void Lower(float seconds)
    {
        const float Down = 250f, Up = 22f;
        var wanted = 0f;
        foreach (var voice in voices) wanted = Math.Max(wanted, voice.Duck);
        lowered = wanted > lowered ? Math.Min(wanted, lowered + Down * seconds) : Math.Max(wanted, lowered - Up * seconds);
    }

    private void Admit()
    {
        while (arriving.TryDequeue(out var voice))
        {
            if (voice.Source.IsStopped) continue;
            if (!voice.IsMusic) MakeRoomFor(voice);
            voices.Add(voice);
        }
    }

    private void MakeRoomFor(Voice newcomer)
    {
        Voice? oldest = null, oldestTwin = null;
        int sounding = 0, twins = 0;
        foreach (var voice in voices)
        {
            // A barrage takes no voice from the interface.
            if (voice.IsLeaving || voice.Source.Loop || voice.Source.Channel != newcomer.Source.Channel) continue;
            sounding++;
            oldest ??= voice;
            if (voice.Source.Clip != newcomer.Source.Clip) continue;
            twins++;
            oldestTwin ??= voice;
        }
        if (twins >= MaxVoicesPerClip) oldestTwin!.Leave();
        else if (sounding >= MaxVoices) oldest!.Leave();
    }

    private void FadeWithTheApp(Span<float> output)
    {
        var target = Sounds.IsSuspended ? 0f : 1f;
        if (awake == target && target == 1f) return;
        var step = (target - awake) / (output.Length / 2);
        for (var i = 0; i < output.Length; i += 2)
        {
            awake += step;
            output[i] *= awake;
            output[i + 1] *= awake;
        }
        awake = target;
    }

    private void LoadAndPlay(SoundSource source, long asked)
    {
        if (Load(source.Clip) is not { } samples) return;
        // An effect that comes long after its moment is worse than none.
        if (source.IsRecycled && Stopwatch.GetElapsedTime(asked).TotalSeconds > MaxEffectDelaySeconds) return;
        arriving.Enqueue(new Voice(source, samples));
    }

    private Samples? Find(SoundClip clip) =>
        kept.TryGetValue(clip, out var samples) || loaded.TryGetValue(clip, out var weak) && weak.TryGetTarget(out samples) ? samples : null;

    private Samples? Load(SoundClip clip)
    {
        if (Find(clip) is { } known) return known;
        try
        {
            var samples = clip.Load();
            if (clip.Length <= MaxCachedClipSeconds) kept[clip] = samples;
            else loaded[clip] = new WeakReference<Samples>(samples);
            return samples;
        }
        catch (Exception error)
        {
            Log.Error($"Sound {clip.File} stays silent: {error.Message}");
            return null;
        }
    }

    /// <summary>One source on its way through its samples.</summary>
    private sealed class Voice(SoundSource source, Samples samples)
    {
        private const int Ramp = (int)(ClickFreeSeconds * SampleRate);

        private readonly int frames = samples.Data.Length / samples.Channels;
        private double at;
        private float left = -1f, right;
        private float distance = 1f;

        public SoundSource Source { get; } = source;
        public bool IsMusic { get; } = source.Channel.Name == "Music";
        public bool IsLeaving { get; private set; }
        public bool IsOver { get; private set; }

        /// <summary>How far the others step back for this sound. Its last third needs less and less silence.</summary>
        public float Duck
        {
            get
            {
                var isHeard = !IsLeaving && !Source.IsStopped && !Source.IsPaused && Source.Channel.Gain > 0f;
                return isHeard ? Source.Duck * (float)Math.Min(1.0, 3.0 * (1.0 - at / frames)) : 0f;
            }
        }

        public void Leave() => IsLeaving = true;

        /// <param name="decibels">What all step back by; important sounds less, the interface not at all: it answers the player's finger.</param>
        public void StepBack(float decibels) =>
            distance = Source.Channel.Name == "UI" || decibels <= Source.Duck ? 1f : MathF.Pow(10f, (Source.Duck - decibels) / 20f);

        public void MixInto(Span<float> output)
        {
            var isEnding = IsLeaving || Source.IsStopped;
            var silent = isEnding || Source.IsPaused;
            var volume = silent ? 0f : Source.Volume * Source.Channel.Gain * distance;
            // As loud at the side as in the middle.
            var angle = (Source.Pan + 1f) * (MathF.PI / 4f);
            var (targetLeft, targetRight) = (volume * MathF.Sqrt(2f) * MathF.Cos(angle), volume * MathF.Sqrt(2f) * MathF.Sin(angle));
            // A loop may begin in the middle of a wave, and slides in.
            if (left < 0f) (left, right) = Source.Loop ? (0f, 0f) : (targetLeft, targetRight);
            if (left == 0f && right == 0f && silent)
            {
                IsOver = isEnding;
                return;
            }

            // Every change of volume is a short slope: a jump would click.
            var slope = Math.Min(Ramp, output.Length / 2);
            var (slopeLeft, slopeRight) = ((targetLeft - left) / slope, (targetRight - right) / slope);
            var speed = Source.Pitch * Source.Clip.SampleRate / (double)SampleRate;
            var loop = Source.Loop;
            var data = samples.Data;
            var channels = samples.Channels;
            for (var i = 0; i < output.Length; i += 2)
            {
                if (at >= frames)
                {
                    if (!loop)
                    {
                        IsOver = true;
                        return;
                    }
                    at %= frames;
                }
                if (slope > 0)
                {
                    slope--;
                    (left, right) = slope == 0 ? (targetLeft, targetRight) : (left + slopeLeft, right + slopeRight);
                }
                var index = (int)at;
                var next = (index + 1 < frames ? index + 1 : loop ? 0 : index) * channels;
                var part = (float)(at - index);
                index *= channels;
                var (a, b) = (data[index], data[index + channels - 1]);
                output[i] += (a + (data[next] - a) * part) * left / 32768f;
                output[i + 1] += (b + (data[next + channels - 1] - b) * part) * right / 32768f;
                at += speed;
            }
        }
    }
}

/// <summary>Turns loud moments down smoothly instead of cutting their peaks off.</summary>
internal sealed class Limiter(float ceiling)
{
    private const int Block = 64;
    private const float Recovery = 0.012f;

    private float gain = 1f;

    public void Process(Span<float> samples)
    {
        var peak = Peak(samples, 0);
        for (var start = 0; start < samples.Length; start += Block)
        {
            // It looks ahead, and so is down already when the peak comes.
            var coming = Peak(samples, start + Block);
            var loudest = Math.Max(peak, coming);
            peak = coming;
            var allowed = loudest > ceiling ? ceiling / loudest : 1f;
            if (gain == 1f && allowed == 1f) continue;

            // Up again over a tenth of a second.
            var target = allowed < gain ? allowed : gain + (allowed - gain) * Recovery;
            if (target > 0.9999f) target = 1f;
            var block = samples[start..Math.Min(start + Block, samples.Length)];
            var step = (target - gain) / block.Length;
            foreach (ref var sample in block)
            {
                gain += step;
                sample = Math.Clamp(sample * gain, -ceiling, ceiling);
            }
            gain = target;
        }
    }

    private static float Peak(ReadOnlySpan<float> samples, int start)
    {
        if (start >= samples.Length) return 0f;
        var peak = 0f;
        foreach (var sample in samples[start..Math.Min(start + Block, samples.Length)]) peak = Math.Max(peak, Math.Abs(sample));
        return peak;
    }
}
