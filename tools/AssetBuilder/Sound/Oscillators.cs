namespace Vantoria.AssetBuilder.Sound;

/// <summary>The oscillators of a layer, slightly detuned and spread from left to right.</summary>
internal sealed class Oscillators
{
    private readonly Layer layer;
    private readonly Random random;
    private readonly Nuance nuance;
    private readonly float force, wanderStart;
    private readonly (float Ratio, float Left, float Right)[] voices;
    private readonly float[] ratios, steps, flutter;
    private readonly double[] phases;
    private readonly PluckedString?[] strings;
    private readonly Metal? metal;
    private double modulator;
    private float pitch;

    /// <param name="force">Force with which a string is plucked.</param>
    public Oscillators(Layer layer, float force, Nuance nuance, Random random)
    {
        this.layer = layer;
        this.random = random;
        this.force = force;
        this.nuance = nuance;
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
        ratios = [.. voices.Select(voice => voice.Ratio)];
        steps = new float[layer.Voices];
        flutter = new float[layer.Voices];
        if (layer.Wave == Wave.Metal) metal = new Metal(random);
        wanderStart = nuance.Wander > 0f ? random.NextSingle() * MathF.Tau : 0f;
    }

    /// <summary>Updates the pitches. They drift apart and together again, like several musicians playing in unison.</summary>
    /// <param name="vibrato">Depth of the vibrato in semitones.</param>
    public void Detune(float time, float vibrato)
    {
        const float Semitone = 0.05776f;
        if (vibrato <= 0f && nuance.Wander <= 0f) return;
        for (var v = 0; v < ratios.Length; v++)
        {
            var wander = ratios.Length == 1 ? 0f : nuance.Wander * MathF.Sin(MathF.Tau * (0.35f + 0.13f * v) * time + 2.4f * v + wanderStart);
            // Each musician has a vibrato of their own.
            var rate = layer.Vibrato[0] * nuance.VibratoRate * (1f + 0.05f * nuance.Ensemble * MathF.Sin(2.4f * v));
            var wave = vibrato <= 0f ? 0f : vibrato * MathF.Sin(MathF.Tau * rate * time + v * nuance.Ensemble);
            if (nuance.Flutter > 0f) flutter[v] += (nuance.Flutter * (2f * random.NextSingle() - 1f) - flutter[v]) * 0.25f;
            ratios[v] = voices[v].Ratio * (1f + Semitone * (wander + wave + flutter[v]));
        }
    }

    public bool AreWide => voices.Length > 1 && layer.Width > 0f;

    public void MoveTo(float frequency)
    {
        pitch = frequency;
        for (var v = 0; v < steps.Length; v++) steps[v] = pitch * ratios[v] / Stereo.Rate;
    }

    public (float Left, float Right) Next(float bend)
    {
        var (left, right) = (0f, 0f);
        if (layer.Wave == Wave.Saw)
        {
            // The sawtooth, the most common waveform, has its own loop, which is twice as fast.
            for (var v = 0; v < voices.Length; v++)
            {
                var (step, phase) = (steps[v], phases[v] + steps[v]);
                if (phase >= 1.0) phase -= 1.0;
                phases[v] = phase;
                var at = (float)phase;
                var value = 2f * at - 1f;
                if (at < step || at > 1f - step) value -= Smooth(at, step);
                ref readonly var voice = ref voices[v];
                left += value * voice.Left;
                right += value * voice.Right;
            }
        }
        else if (layer.Wave == Wave.Noise)
        {
            left = right = random.NextSingle() * 2f - 1f;
            if (AreWide) right += (random.NextSingle() * 2f - 1f - right) * layer.Width;
        }
        else if (layer.Wave == Wave.Metal)
        {
            left = metal!.Next(pitch * ratios[0]);
            right = AreWide ? metal.Right : left;
        }
        else if (layer.Wave == Wave.String)
        {
            for (var v = 0; v < voices.Length; v++)
            {
                // A plucked string keeps its first pitch, even if the pitch of the note changes later.
                var value = (strings[v] ??= new PluckedString(pitch * voices[v].Ratio, layer, force, random)).Next();
                left += value * voices[v].Left;
                right += value * voices[v].Right;
            }
        }
        else
        {
            if (bend > 0f)
            {
                modulator += pitch * layer.Ratio * ratios[0] / Stereo.Rate;
                bend *= MathF.Sin((float)((modulator - Math.Floor(modulator)) * Math.Tau));
            }
            for (var v = 0; v < voices.Length; v++)
            {
                var step = steps[v];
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
        _ => (phase < layer.Duty ? 2f : 0f) - 2f * layer.Duty + Smooth(phase, step) - Smooth((phase - layer.Duty + 1f) % 1f, step),
    };

    // Smooths the jumps of a wave with PolyBLEP, to avoid audible aliasing.
    internal static float Smooth(float phase, float step)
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

/// <summary>The clang of a cymbal: square waves with inharmonic frequencies.</summary>
internal sealed class Metal(Random random)
{
    private static readonly float[] Ratios = [1f, 1.342f, 1.481f, 1.573f, 1.832f, 2.174f, 2.536f, 2.913f];

    private readonly float[] ratios = [.. Ratios.Select(ratio => ratio * (1f + 0.012f * (random.NextSingle() - 0.5f)))];
    private readonly float[] phases = [.. Ratios.Select(_ => random.NextSingle())];

    public float Right { get; private set; }

    public float Next(float pitch)
    {
        var (left, right) = (0f, 0f);
        for (var i = 0; i < phases.Length; i++)
        {
            var step = pitch * ratios[i] / Stereo.Rate;
            phases[i] += step;
            if (phases[i] >= 1f) phases[i] -= 1f;
            var value = (phases[i] < 0.5f ? 1f : -1f) + Oscillators.Smooth(phases[i], step) - Oscillators.Smooth((phases[i] + 0.5f) % 1f, step);
            // Each partial comes mostly from one side.
            left += value * (i % 2 == 0 ? 0.4f : 0.2f);
            right += value * (i % 2 == 0 ? 0.2f : 0.4f);
        }
        Right = right;
        return left;
    }
}
