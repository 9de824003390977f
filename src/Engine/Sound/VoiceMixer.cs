using System.Collections.Concurrent;
using System.Diagnostics;

namespace Nimbrel.Engine;

/// <summary>Mixes all sounds into one stereo stream, on the audio device's thread.</summary>
public sealed class VoiceMixer : ISoundBackend
{
    public const int SampleRate = 44100;

    /// <summary>Maximum number of simultaneous sounds in one mixer channel. Any further sound replaces the oldest one.</summary>
    public const int MaxVoices = 40;

    /// <summary>Maximum number of simultaneous sounds with the same clip. More of them would be too loud.</summary>
    public const int MaxVoicesPerClip = 5;

    // Maximum length of clips that stay in memory. Longer ones, such as music, are only kept while they are used.
    private const float MaxCachedClipSeconds = 12f;
    private const float MaxEffectDelaySeconds = 0.1f;

    /// <summary>Maximum number of queued sounds. While there is no device, the queue would otherwise grow without limit.</summary>
    private const int MaxQueuedSounds = 1000;

    private const float ClickFreeSeconds = 0.005f;

    private readonly ConcurrentQueue<Voice> queuedVoices = new();
    private readonly ConcurrentDictionary<SoundClip, WeakReference<Samples>> musicCache = new();
    private readonly ConcurrentDictionary<SoundClip, Samples> effectCache = new();
    private readonly List<Voice> voices = new(MaxVoices * 2);
    private readonly Limiter effectsLimiter = new(0.7f);
    private readonly Limiter outputLimiter = new(0.97f);
    private readonly Carver carver = new();
    private float[] effects = new float[4096];
    private Samples? preparedMusic;
    private float focusVolume = 1f;
    private float duckingDecibels;

    /// <summary>Number of sounds being mixed, for debugging.</summary>
    public int VoiceCount => voices.Count;

    public void Play(SoundSource source)
    {
        // A full queue means that there is no audio device. Drop the oldest sound, but keep loops.
        if (queuedVoices.Count >= MaxQueuedSounds && queuedVoices.TryDequeue(out var oldest) && oldest.Source is { Loop: true, IsStopped: false })
            queuedVoices.Enqueue(oldest);
        if (Find(source.Clip) is { } samples) queuedVoices.Enqueue(new Voice(source, samples));
        else
        {
            var requestTime = Stopwatch.GetTimestamp();
            Task.Run(() => LoadAndPlay(source, requestTime));
        }
        // A playing source keeps its own samples in memory.
        if (source.Clip.Length > MaxCachedClipSeconds) Interlocked.Exchange(ref preparedMusic, null);
    }

    /// <summary>Loads a clip ahead of its first use, unless it is too long to stay in memory. Any thread may call this method.</summary>
    public void Preload(SoundClip clip)
    {
        if (clip.Length <= MaxCachedClipSeconds) Load(clip);
    }

    // The music cache alone would not keep the samples in memory until the music starts.
    public void Prepare(SoundClip music) => Task.Run(() => preparedMusic = Load(music));

    /// <summary>Fills the buffer with the next interleaved stereo samples.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        AddQueuedVoices();
        if (Sounds.IsSuspended && focusVolume <= 0f) return;

        if (effects.Length < output.Length) effects = new float[output.Length];
        var effectsOutput = effects.AsSpan(0, output.Length);
        effectsOutput.Clear();
        UpdateDucking(output.Length / 2f / SampleRate);
        var carve = 0f;
        for (var i = voices.Count - 1; i >= 0; i--)
        {
            var voice = voices[i];
            carve = Math.Max(carve, voice.Carve);
            voice.ApplyDucking(duckingDecibels);
            // Effects have their own limiter, so that many loud effects at once do not lower the music.
            voice.MixInto(voice.IsMusic ? output : effectsOutput);
            if (voice.IsOver) voices.RemoveAt(i);
        }
        // So far, the output contains only music.
        carver.Process(output, carve);
        effectsLimiter.Process(effectsOutput);
        for (var i = 0; i < output.Length; i++) output[i] += effectsOutput[i];
        outputLimiter.Process(output);
        FadeWithFocus(output);
    }

    // Quickly lowers the other sounds when an important one starts, and slowly raises them when it ends.
    private void UpdateDucking(float seconds)
    {
        const float Down = 250f, Up = 22f;
        var target = 0f;
        foreach (var voice in voices) target = Math.Max(target, voice.Duck);
        duckingDecibels = target > duckingDecibels ? Math.Min(target, duckingDecibels + Down * seconds)
            : Math.Max(target, duckingDecibels - Up * seconds);
    }

    private void AddQueuedVoices()
    {
        while (queuedVoices.TryDequeue(out var voice))
        {
            if (voice.Source.IsStopped) continue;
            if (!voice.IsMusic) MakeRoomFor(voice);
            voices.Add(voice);
        }
    }

    private void MakeRoomFor(Voice newcomer)
    {
        Voice? oldest = null, oldestSameClip = null;
        int voiceCount = 0, sameClipCount = 0;
        foreach (var voice in voices)
        {
            // Voices are counted per mixer channel, so that heavy gunfire does not interrupt UI sounds.
            if (voice.IsFadingOut || voice.Source.Loop || voice.Source.Channel != newcomer.Source.Channel) continue;
            voiceCount++;
            oldest ??= voice;
            if (voice.Source.Clip != newcomer.Source.Clip) continue;
            sameClipCount++;
            oldestSameClip ??= voice;
        }
        if (sameClipCount >= MaxVoicesPerClip) oldestSameClip!.FadeOut();
        else if (voiceCount >= MaxVoices) oldest!.FadeOut();
    }

    private void FadeWithFocus(Span<float> output)
    {
        var target = Sounds.IsSuspended ? 0f : 1f;
        if (focusVolume == target && target == 1f) return;
        var step = (target - focusVolume) / (output.Length / 2);
        for (var i = 0; i < output.Length; i += 2)
        {
            focusVolume += step;
            output[i] *= focusVolume;
            output[i + 1] *= focusVolume;
        }
        focusVolume = target;
    }

    private void LoadAndPlay(SoundSource source, long requestTime)
    {
        if (Load(source.Clip) is not { } samples) return;
        // Skip a sound that was recycled before its clip was loaded, unless the delay is too short to notice.
        if (source.IsRecycled && Stopwatch.GetElapsedTime(requestTime).TotalSeconds > MaxEffectDelaySeconds) return;
        queuedVoices.Enqueue(new Voice(source, samples));
    }

    private Samples? Find(SoundClip clip) =>
        effectCache.TryGetValue(clip, out var samples)
        || musicCache.TryGetValue(clip, out var weak) && weak.TryGetTarget(out samples) ? samples : null;

    private Samples? Load(SoundClip clip)
    {
        if (Find(clip) is { } known) return known;
        try
        {
            var samples = clip.Load();
            if (clip.Length <= MaxCachedClipSeconds) effectCache[clip] = samples;
            else musicCache[clip] = new WeakReference<Samples>(samples);
            return samples;
        }
        catch (Exception error)
        {
            Log.Error($"Cannot load sound {clip.File}, so it stays silent: {error.Message}");
            return null;
        }
    }

    /// <summary>Plays the samples of one source.</summary>
    private sealed class Voice(SoundSource source, Samples samples)
    {
        private const int Ramp = (int)(ClickFreeSeconds * SampleRate);

        private readonly int frames = samples.Data.Length / samples.Channels;
        private double position = source.StartPosition * source.Clip.SampleRate;
        private float left = -1f, right;
        private float duckingGain = 1f;

        public SoundSource Source { get; } = source;
        public bool IsMusic { get; } = source.Channel.Name == "Music";
        public bool IsFadingOut { get; private set; }
        public bool IsOver { get; private set; }

        /// <summary>Decibels by which this sound lowers the others. Fades out towards the sound's end.</summary>
        public float Duck => IsHeard ? Source.Duck * (float)Math.Min(1.0, 3.0 * (1.0 - position / frames)) : 0f;

        /// <summary>Decibels by which this sound currently lowers music around 480 Hz.</summary>
        public float Carve => IsHeard ? Source.Carve : 0f;

        private bool IsHeard => !IsFadingOut && !Source.IsStopped && !Source.IsPaused && Source.Channel.Gain > 0f;

        public void FadeOut() => IsFadingOut = true;

        /// <summary>Lowers the volume while a more important sound (higher <see cref="Duck"/> value) is playing. Does not affect UI sounds.</summary>
        /// <param name="decibels">Highest <see cref="Duck"/> value of all playing sounds.</param>
        public void ApplyDucking(float decibels) =>
            duckingGain = Source.Channel.Name == "UI" || decibels <= Source.Duck ? 1f : MathF.Pow(10f, (Source.Duck - decibels) / 20f);

        public void MixInto(Span<float> output)
        {
            var isEnding = IsFadingOut || Source.IsStopped;
            var silent = isEnding || Source.IsPaused;
            var volume = silent ? 0f : Source.Volume * Source.Channel.Gain * duckingGain;
            // Constant-power panning: a sound is equally loud at the sides and in the centre.
            var angle = (Source.Pan + 1f) * (MathF.PI / 4f);
            var (targetLeft, targetRight) = (volume * MathF.Sqrt(2f) * MathF.Cos(angle), volume * MathF.Sqrt(2f) * MathF.Sin(angle));
            // A loop may start in mid-waveform, so it fades in to avoid a click.
            if (left < 0f) (left, right) = Source.Loop ? (0f, 0f) : (targetLeft, targetRight);
            if (left == 0f && right == 0f && silent)
            {
                IsOver = isEnding;
                return;
            }

            // Volume changes are spread over a short ramp, since a jump would click.
            var remainingRamp = Math.Min(Ramp, output.Length / 2);
            var (slopeLeft, slopeRight) = ((targetLeft - left) / remainingRamp, (targetRight - right) / remainingRamp);
            var speed = Source.Pitch * Source.Clip.SampleRate / (double)SampleRate;
            var loop = Source.Loop;
            var data = samples.Data;
            var channels = samples.Channels;
            for (var i = 0; i < output.Length; i += 2)
            {
                if (position >= frames)
                {
                    if (!loop)
                    {
                        IsOver = true;
                        return;
                    }
                    position %= frames;
                }
                if (remainingRamp > 0)
                {
                    remainingRamp--;
                    (left, right) = remainingRamp == 0 ? (targetLeft, targetRight) : (left + slopeLeft, right + slopeRight);
                }
                var index = (int)position;
                var next = (index + 1 < frames ? index + 1 : loop ? 0 : index) * channels;
                var fraction = (float)(position - index);
                index *= channels;
                var (a, b) = (data[index], data[index + channels - 1]);
                output[i] += (a + (data[next] - a) * fraction) * left / 32768f;
                output[i + 1] += (b + (data[next + channels - 1] - b) * fraction) * right / 32768f;
                position += speed;
            }
        }
    }
}

/// <summary>Lowers the volume smoothly at loud moments instead of clipping the peaks.</summary>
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
            // Look one block ahead, so that the volume is already low when the peak arrives.
            var nextPeak = Peak(samples, start + Block);
            var loudest = Math.Max(peak, nextPeak);
            peak = nextPeak;
            var allowed = loudest > ceiling ? ceiling / loudest : 1f;
            if (gain == 1f && allowed == 1f) continue;

            // The volume drops at once, but takes a tenth of a second to recover.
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
