using NWaves.Filters.BiQuad;

namespace Vantoria.AssetBuilder.Sound;

internal enum BodyKind { None, Strings, Brass, Reed, Flute, Voice, Guitar, Bass }

/// <summary>The resonances of an acoustic instrument, and the noise of its bow, breath or pick.</summary>
/// <param name="Nuance">How much the notes differ from each other, and change while they are held. See <see cref="Sound.Nuance"/>.</param>
internal sealed record Body(float Nuance, Layer[] Noise, params (float Frequency, float Decibels, float Q)[] Resonances)
{
    // Never boost frequencies between 400 and 550 Hz: they are reserved for the enemy shots.
    private static readonly Dictionary<BodyKind, Body> Bodies = new()
    {
        [BodyKind.None] = new(0.4f, []),
        [BodyKind.Strings] = new(1f,
            [
                new() { Wave = Wave.Noise, Env = [0.003f, 0.07f, 0.07f, 0.05f], Band = Curve.Parse("2400"), Follow = 0.4f, Q = 0.8f, Gain = 0.3f },
            ],
            (440f, -2f, 1.2f), (1050f, 2f, 2.5f), (1700f, -2.5f, 2.5f), (2600f, 2.5f, 1.6f), (5200f, -2f, 1f))
        { Wood = [(44, 0.4f), (107, -0.3f), (173, -0.25f), (241, 0.2f)] },
        [BodyKind.Brass] = new(0.9f,
            [
                new() { Wave = Wave.Noise, Env = [0.006f, 0.05f, 0.025f, 0.04f], Band = Curve.Parse("1320"), Follow = 0.8f, Q = 0.9f, Gain = 0.18f },
            ],
            (420f, -3f, 1f), (1300f, 4f, 1.2f), (2500f, 2f, 1.5f)),
        [BodyKind.Reed] = new(0.8f,
            [
                new() { Wave = Wave.Noise, Env = [0.008f, 0.06f, 0.06f, 0.04f], Band = Curve.Parse("3100"), Follow = 0.3f, Q = 1f, Gain = 0.12f },
            ],
            (420f, -1.5f, 1.2f), (1150f, 2f, 2.5f), (1900f, -3f, 2f), (3000f, 3.5f, 2.5f)),
        [BodyKind.Flute] = new(1f,
            [
                new() { Wave = Wave.Noise, Env = [0.012f, 0.09f, 0.35f, 0.06f], Band = Curve.Parse("440"), Follow = 1f, Q = 5f, Gain = 0.18f },
                new() { Wave = Wave.Noise, Env = [0.006f, 0.05f, 0.06f, 0.05f], Band = Curve.Parse("2600"), Follow = 0.5f, Q = 0.9f, Gain = 0.1f },
            ]),
        [BodyKind.Voice] = new(1f,
            [
                new() { Wave = Wave.Noise, Voices = 2, Width = 1f, Env = [0.08f, 0.2f, 0.35f, 0.3f], Band = Curve.Parse("3300"), Gain = 0.1f },
            ],
            (420f, -2f, 1.2f), (800f, 2.5f, 4f), (1180f, 2f, 5f), (1900f, -5f, 2f), (2850f, 5f, 5f)),
        [BodyKind.Guitar] = new(0.6f,
            [
                new() { Wave = Wave.Noise, Env = [0.0004f, 0.012f, 0f, 0f], Band = Curve.Parse("2900"), Follow = 0.3f, Q = 0.9f, Gain = 0.5f },
            ],
            (105f, 2f, 2.5f), (210f, 2f, 3f), (420f, -2f, 1.2f), (1900f, 1f, 1.5f), (3400f, 1.5f, 2f))
        { StrumSeconds = 0.009f },
        // Small speakers do not play the lowest notes, so the overtones around 300 Hz must carry them.
        [BodyKind.Bass] = new(0.6f,
            [
                new() { Wave = Wave.Noise, Env = [0.0004f, 0.012f, 0f, 0f], Band = Curve.Parse("2900"), Follow = 0.3f, Q = 0.9f, Gain = 0.4f },
            ],
            (300f, 7f, 1.2f), (480f, -5f, 1.8f), (1500f, 1.5f, 1.2f)),
    };

    /// <summary>Reflections inside a wooden body: delay in samples, and gain. They strengthen some overtones and weaken others,
    /// so a vibrato changes the tone colour, too.</summary>
    private (int Delay, float Gain)[] Wood { get; init; } = [];

    /// <summary>Seconds between two notes of a chord.</summary>
    public float StrumSeconds { get; private init; }

    public static Body Of(BodyKind kind) => Bodies[kind];

    /// <summary>Applies the resonances to everything that an instrument plays.</summary>
    public void Resonate(Stereo track, bool isEndless)
    {
        if (Resonances.Length == 0) return;
        Parallel.Invoke(() => Filter(track.Left, 0), () => Filter(track.Right, 7));

        // The ears are at different distances from the body, so the delays differ by a few samples.
        void Filter(float[] side, int distance)
        {
            var past = new float[512];
            var (now, low) = (0, 0f);
            var peaks = Resonances.Select(r => new PeakFilter(r.Frequency / Stereo.Rate, r.Q, r.Decibels)).ToArray();
            if (isEndless) foreach (var sample in side.AsSpan(Math.Max(0, side.Length - Stereo.Rate / 5))) Process(sample);
            foreach (var (start, end) in Stereo.AudibleParts(side))
                for (var i = start; i < end; i++) side[i] = Process(side[i]);

            float Process(float value)
            {
                foreach (var peak in peaks) value = peak.Process(value);
                if (Wood.Length == 0) return value;
                // Only reflect the overtones, so that all notes stay equally loud.
                low += (value - low) * 0.16f;
                past[now & (past.Length - 1)] = value - low;
                foreach (var (delay, gain) in Wood) value += gain * past[(now - delay - distance) & (past.Length - 1)];
                now++;
                return value;
            }
        }
    }
}
