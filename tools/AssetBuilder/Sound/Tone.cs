using NWaves.Filters.BiQuad;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>How a note is played.</summary>
/// <param name="Take">Number of the variation, from 0. Each one sounds slightly different.</param>
/// <param name="Force">Multiplier for the filters' cutoff frequencies: more force sounds brighter. It does not affect the volume.</param>
internal readonly record struct Touch(int Take = 0, float Force = 1f);

/// <summary>Renders the layers of a sound. In each layer, oscillators are followed by drive, filters and envelope.</summary>
internal static class Tone
{
    public const int Rate = Stereo.Rate;

    // Number of samples between two updates of the pitch, the filters and the modulation.
    private const int Block = 16;

    /// <param name="frequency">Frequency in Hz, for layers without a pitch of their own.</param>
    /// <param name="held">Seconds until the note is released. 0 to play each layer for its own length.</param>
    public static Stereo Play(IReadOnlyList<Layer> layers, Touch touch, float frequency = 0f, float held = 0f)
    {
        if (layers.Count == 0) throw new FormatException("there are no layers to play");
        var length = layers.Max(l => l.At + Held(l, held) + l.Env[3]);
        var sound = new Stereo((int)(length * Rate) + Block);
        for (var i = 0; i < layers.Count; i++)
        {
            var random = new Random(i + 1 + touch.Take * 97);
            var (tune, gain, tone) = touch.Take == 0 ? (1f, 1f, 1f) : (Vary(random, 0.03f), Vary(random, 0.15f), Vary(random, 0.14f));
            var layer = layers[i] with { Gain = layers[i].Gain * gain };
            // Only sounds without a note may vary in pitch, because notes would be out of tune.
            Add(sound, layer, frequency, Held(layer, held), frequency > 0f ? 1f : tune, tone * touch.Force, random);
        }
        return sound;
    }

    private static float Vary(Random random, float spread) => MathF.Pow(2f, spread * 2f * (random.NextSingle() * 2f - 1f));

    // Returns the seconds for which a layer sounds if its note is held for the given time. A layer without a sustain level always plays to its end.
    private static float Held(Layer layer, float held)
    {
        var own = layer.Length > 0f ? layer.Length : layer.Env[0] + layer.Env[1];
        return held > 0f && layer.Env[2] > 0f ? held : own;
    }

    private static void Add(Stereo sound, Layer layer, float frequency, float held, float tune, float bright, Random random)
    {
        var start = (int)(layer.At * Rate);
        var length = Math.Min((int)((held + layer.Env[3]) * Rate), sound.Length - start);
        var voices = new Oscillators(layer, random);
        var envelope = new Envelope(layer.Env, held);
        var (left, right) = (new Chain(layer, bright), new Chain(layer, bright));
        var (pitch, bend, gain) = (0f, 0f, 0f);
        for (var i = 0; i < length; i++)
        {
            var time = i / (float)Rate;
            if (i % Block == 0)
            {
                pitch = Pitch(layer, frequency, time) * tune;
                bend = layer.Bend?.At(time) ?? 0f;
                gain = layer.Gain * (1f - layer.Tremolo[1] * (0.5f - 0.5f * MathF.Cos(MathF.Tau * layer.Tremolo[0] * time)));
                left.MoveTo(time);
                if (voices.AreWide) right.MoveTo(time);
            }
            var (l, r) = voices.Next(pitch, bend);
            var volume = gain * envelope.At(time);
            l = left.Process(l);
            sound.Left[start + i] += l * volume;
            sound.Right[start + i] += (voices.AreWide ? right.Process(r) : l) * volume;
        }
    }

    private static float Pitch(Layer layer, float frequency, float time)
    {
        var pitch = layer.Pitch?.At(time) ?? frequency;
        // A string keeps the pitch at which it was plucked, so a slide would leave it out of tune.
        if (time < layer.Slide[1] && layer.Wave != Wave.String) pitch *= MathF.Pow(2f, layer.Slide[0] * (1f - time / layer.Slide[1]) / 12f);
        if (layer.Vibrato[1] <= 0f) return pitch;
        // The vibrato fades in after 0.1 s, because musicians do not start it together with the note.
        var depth = layer.Vibrato[1] * Math.Clamp((time - 0.1f) * 3.5f, 0f, 1f);
        return pitch * MathF.Pow(2f, depth * MathF.Sin(MathF.Tau * layer.Vibrato[0] * time) / 12f);
    }

    /// <summary>The oscillators of a layer, slightly detuned and spread from left to right.</summary>
    private sealed class Oscillators
    {
        private readonly Layer layer;
        private readonly Random random;
        private readonly (float Ratio, float Left, float Right)[] voices;
        private readonly double[] phases;
        private readonly PluckedString?[] strings;
        private double modulator;

        public Oscillators(Layer layer, Random random)
        {
            this.layer = layer;
            this.random = random;
            voices = new (float, float, float)[layer.Voices];
            phases = new double[layer.Voices];
            strings = new PluckedString?[layer.Voices];
            for (var v = 0; v < voices.Length; v++)
            {
                var place = voices.Length == 1 ? 0f : 2f * v / (voices.Length - 1) - 1f;
                var side = place * layer.Width;
                voices[v] = (MathF.Pow(2f, (layer.Tune + place * layer.Detune / 200f) / 12f),
                    MathF.Sqrt((1f - side) / voices.Length), MathF.Sqrt((1f + side) / voices.Length));
                phases[v] = voices.Length == 1 ? 0.0 : random.NextDouble();
            }
        }

        public bool AreWide => voices.Length > 1 && layer.Width > 0f;

        public (float Left, float Right) Next(float pitch, float bend)
        {
            var (left, right) = (0f, 0f);
            if (layer.Wave == Wave.Noise)
            {
                left = right = random.NextSingle() * 2f - 1f;
                if (AreWide) right += (random.NextSingle() * 2f - 1f - right) * layer.Width;
            }
            else if (layer.Wave == Wave.String)
            {
                for (var v = 0; v < voices.Length; v++)
                {
                    // A plucked string keeps its first pitch, even if the pitch of the note changes later.
                    var value = (strings[v] ??= new PluckedString(pitch * voices[v].Ratio, layer, random)).Next();
                    left += value * voices[v].Left;
                    right += value * voices[v].Right;
                }
            }
            else
            {
                if (bend > 0f)
                {
                    modulator += pitch * layer.Ratio * voices[0].Ratio / Rate;
                    bend *= MathF.Sin((float)((modulator - Math.Floor(modulator)) * Math.Tau));
                }
                for (var v = 0; v < voices.Length; v++)
                {
                    var step = pitch * voices[v].Ratio / Rate;
                    phases[v] += step;
                    if (phases[v] >= 1.0) phases[v] -= Math.Floor(phases[v]);
                    var value = Value((float)phases[v], step, bend);
                    left += value * voices[v].Left;
                    right += value * voices[v].Right;
                }
            }
            return layer.Drive > 0f ? (Drive(left), Drive(right)) : (left, right);
        }

        private float Drive(float value) => MathF.Tanh(value * layer.Drive) / MathF.Tanh(layer.Drive);

        private float Value(float phase, float step, float bend) => layer.Wave switch
        {
            Wave.Sine => MathF.Sin(phase * MathF.Tau + bend),
            Wave.Triangle => 1f - 4f * MathF.Abs(phase - 0.5f),
            Wave.Saw => 2f * phase - 1f - Smooth(phase, step),
            _ => (phase < layer.Duty ? 2f : 0f) - 2f * layer.Duty + Smooth(phase, step) - Smooth((phase - layer.Duty + 1f) % 1f, step),
        };

        // Smooths the jumps of a wave (PolyBLEP), which would otherwise cause audible aliasing.
        private static float Smooth(float phase, float step)
        {
            if (phase < step)
            {
                var t = phase / step;
                return t + t - t * t - 1f;
            }
            if (phase > 1f - step)
            {
                var t = (phase - 1f) / step;
                return t * t + t + t + 1f;
            }
            return 0f;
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
    private sealed class Chain(Layer layer, float bright)
    {
        private readonly LowPassFilter? low = layer.Low is null ? null : new(0.1, layer.Q);
        private readonly HighPassFilter? high = layer.High is null ? null : new(0.1, 0.707);
        private readonly BandPassFilter? band = layer.Band is null ? null : new(0.1, layer.Q);

        public void MoveTo(float time)
        {
            var tone = bright;
            if (layer.Wobble[1] > 0f) tone *= MathF.Pow(2f, layer.Wobble[1] * MathF.Sin(MathF.Tau * layer.Wobble[0] * time));
            low?.Change(Normalise(layer.Low!.At(time) * tone), layer.Q);
            high?.Change(Normalise(layer.High!.At(time)), 0.707);
            band?.Change(Normalise(layer.Band!.At(time) * tone), layer.Q);
        }

        public float Process(float value)
        {
            if (low is not null) value = low.Process(value);
            if (high is not null) value = high.Process(value);
            if (band is not null) value = band.Process(value);
            return value;
        }

        private static double Normalise(float frequency) => Math.Clamp(frequency / Rate, 0.0003, 0.45);
    }
}
