using NWaves.Filters.BiQuad;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>How a note is played.</summary>
/// <param name="Take">Number of the variation, from 0. Each one sounds slightly different.</param>
/// <param name="Force">Multiplier for the filters' cutoff frequencies. More force sounds brighter.</param>
/// <param name="Nuance">How much the note differs from others, from 0 to 1. See <see cref="Sound.Nuance"/>.</param>
/// <param name="Drum">Pitch multiplier for drums, whose pitch is not set by a note.</param>
internal readonly record struct Touch(int Take = 0, float Force = 1f, float Nuance = 0f, float Drum = 1f);

/// <summary>Several notes that are slurred, as in singing.</summary>
/// <param name="Starts">Seconds at which the notes start.</param>
internal sealed record Phrase(Curve Pitch, float[] Starts);

/// <summary>Renders the layers of a sound, each with oscillators, drive, filters and an envelope.</summary>
internal static class Tone
{
    public const int Rate = Stereo.Rate;

    // Number of samples between two updates of the pitch, the filters and the modulation.
    private const int Block = 16;

    /// <param name="frequency">Frequency in Hz, for layers without a pitch of their own.</param>
    /// <param name="held">Seconds until the note is released. 0 to play each layer for its own length.</param>
    /// <param name="phrase">The slurred notes to play instead of one note; null for a single note.</param>
    public static Stereo Play(IReadOnlyList<Layer> layers, Touch touch, float frequency = 0f, float held = 0f, Phrase? phrase = null)
    {
        if (layers.Count == 0) throw new FormatException("there are no layers to play");
        var length = layers.Max(l => l.At + Held(l, held) + l.Env[3]);
        var sound = new Stereo((int)(length * Rate) + Block);
        var isNote = frequency > 0f;
        var seed = touch.Take * 97 + (isNote ? (int)(frequency * 10f) : 0);
        // All layers of a note share its nuance, so that their vibrato stays in step.
        var nuance = new Nuance(touch.Nuance, new Random(seed));
        for (var i = 0; i < layers.Count; i++)
        {
            var random = new Random(i + 1 + seed);
            var (tune, gain, tone) = touch.Take == 0 ? (1f, 1f, 1f) : (Vary(random, 0.03f), Vary(random, 0.15f), Vary(random, 0.14f));
            // Soft strokes reduce the click (the noise layer) more than the tone.
            if (isNote && layers[i].Wave == Wave.Noise) gain *= touch.Force;
            var layer = layers[i] with { Gain = layers[i].Gain * gain };
            // Layers with a Pitch of their own are drums, which vary less than effects. Other layers play melodies and must stay in tune.
            if (isNote) tune = layer.Pitch is null ? 1f : MathF.Sqrt(tune) * touch.Drum;
            new Voice(layer, nuance, phrase, frequency, Held(layer, held), tune, tone * touch.Force, random).AddTo(sound);
        }
        return sound;
    }

    private static float Vary(Random random, float spread) => MathF.Pow(2f, spread * 2f * (random.NextSingle() * 2f - 1f));

    // Returns the seconds from a layer's start to its release. Without a sustain level, the note's length is ignored.
    private static float Held(Layer layer, float held)
    {
        var own = layer.Length > 0f ? layer.Length : layer.Env[0] + layer.Env[1];
        return held > 0f && layer.Env[2] > 0f ? held : own;
    }

    /// <summary>Renders one layer of a note or effect.</summary>
    /// <param name="tune">Pitch multiplier.</param>
    /// <param name="bright">Multiplier for the filters' cutoff frequencies.</param>
    private sealed class Voice(
        Layer layer, Nuance nuance, Phrase? phrase, float frequency, float held, float tune, float bright, Random random)
    {
        private int noteIndex;

        public void AddTo(Stereo sound)
        {
            var start = (int)(layer.At * Rate);
            var length = Math.Min((int)((held + layer.Env[3]) * Rate), sound.Length - start);
            var oscillators = new Oscillators(layer, bright, nuance, random);
            var envelope = new Envelope(layer.Env, held);
            var (left, right) = (new Chain(layer, 0.97f), new Chain(layer, 1.03f));
            var (pitch, bend, gain) = (0f, 0f, 0f);
            for (var i = 0; i < length; i++)
            {
                var time = i / (float)Rate;
                if (i % Block == 0)
                {
                    pitch = Pitch(time) * tune;
                    bend = (layer.Bend?.At(time) ?? 0f) * bright;
                    gain = layer.Gain * nuance.Volume(time, held)
                        * (1f - layer.Tremolo[1] * (0.5f - 0.5f * MathF.Cos(MathF.Tau * layer.Tremolo[0] * time)));
                    if (i % (4 * Block) == 0) oscillators.Detune(time, VibratoDepth(time));
                    oscillators.MoveTo(pitch);
                }
                if (i % (2 * Block) == 0)
                {
                    var tone = bright * nuance.Brightness(time);
                    if (layer.Swell > 0f) tone *= MathF.Pow(Math.Max(0.1f, bright * envelope.At(time) * nuance.Volume(time, held)), layer.Swell);
                    if (layer.Follow > 0f && pitch > 0f) tone *= MathF.Pow(pitch / 440f, layer.Follow);
                    left.MoveTo(time, tone);
                    if (oscillators.AreWide) right.MoveTo(time, tone);
                }
                var (l, r) = oscillators.Next(bend);
                var volume = gain * envelope.At(time);
                l = left.Process(l);
                sound.Left[start + i] += l * volume;
                sound.Right[start + i] += (oscillators.AreWide ? right.Process(r) : l) * volume;
            }
        }

        private float Pitch(float time)
        {
            var pitch = layer.Pitch?.At(time) ?? phrase?.Pitch.At(time) ?? frequency;
            // Plucking a string fixes its pitch, so the whole note would stay at the pitch where the slide starts.
            if (time < layer.Slide[1] && layer.Wave != Wave.String)
                pitch *= MathF.Pow(2f, layer.Slide[0] * nuance.Slide * (1f - time / layer.Slide[1]) / 12f);
            return pitch * nuance.Pitch(time);
        }

        private float VibratoDepth(float time)
        {
            if (layer.Vibrato[1] <= 0f) return 0f;
            // The vibrato fades in anew on each note of a phrase.
            var since = time;
            if (phrase is not null)
            {
                while (noteIndex + 1 < phrase.Starts.Length && phrase.Starts[noteIndex + 1] <= time) noteIndex++;
                since -= phrase.Starts[noteIndex];
            }
            return layer.Vibrato[1] * nuance.VibratoFactor(since);
        }
    }

    private sealed class Envelope(float[] stages, float held)
    {
        private readonly float levelAtRelease = Held(stages, held);

        public float At(float time)
        {
            if (time < held) return Held(stages, time);
            var left = stages[3] <= 0f ? 0f : 1f - (time - held) / stages[3];
            return left <= 0f ? 0f : levelAtRelease * left * left * left;
        }

        private static float Held(float[] stages, float time)
        {
            if (time < stages[0]) return time / stages[0];
            var left = stages[1] <= 0f ? 0f : 1f - (time - stages[0]) / stages[1];
            return left <= 0f ? stages[2] : stages[2] + (1f - stages[2]) * left * left * left;
        }
    }

    /// <summary>The filters of a layer for one channel.</summary>
    /// <param name="mouth">Multiplier for the frequencies of the vowel. The singers on the left and on the right differ slightly.</param>
    private sealed class Chain(Layer layer, float mouth)
    {
        private readonly LowPassFilter? low = layer.Low is null ? null : new(0.1, layer.Q);
        private readonly HighPassFilter? high = layer.High is null ? null : new(0.1, 0.707);
        private readonly BandPassFilter? band = layer.Band is null ? null : new(0.1, layer.Q);
        private readonly Vowel? vowel = layer.Vowel is null ? null : new(mouth);

        /// <param name="tone">Multiplier for the cutoff frequencies.</param>
        public void MoveTo(float time, float tone)
        {
            if (layer.Wobble[1] > 0f) tone *= MathF.Pow(2f, layer.Wobble[1] * MathF.Sin(MathF.Tau * layer.Wobble[0] * time));
            low?.Change(Normalise(layer.Low!.At(time) * tone), layer.Q);
            high?.Change(Normalise(layer.High!.At(time)), 0.707);
            band?.Change(Normalise(layer.Band!.At(time) * tone), layer.Q);
            vowel?.MoveTo(layer.Vowel!.At(time));
        }

        public float Process(float value)
        {
            if (low is not null) value = low.Process(value);
            if (high is not null) value = high.Process(value);
            if (band is not null) value = band.Process(value);
            return vowel is null ? value : vowel.Process(value);
        }

        private static double Normalise(float frequency) => Math.Clamp(frequency / Rate, 0.0003, 0.45);
    }
}
