using NWaves.Filters.BiQuad;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>Measures the perceived loudness of a sound.</summary>
internal static class Loudness
{
    /// <summary>Returns the loudness in LUFS. For effects, only the loudest 0.4 s count.</summary>
    public static float Of(Stereo sound, bool isTune)
    {
        var window = (int)(0.4f * Stereo.Rate);
        var hop = window / 4;
        var (left, right) = (new double[Math.Max(1, (sound.Length + hop - 1) / hop)], new double[Math.Max(1, (sound.Length + hop - 1) / hop)]);
        Parallel.Invoke(() => Measure(sound.Left, left), () => Measure(sound.Right, right));
        var blocks = left.Zip(right, (a, b) => a + b).ToArray();

        void Measure(float[] side, double[] blocks)
        {
            // K-weighting, as in standard loudness meters.
            var head = new HighShelfFilter(1681.97 / Stereo.Rate, 0.7072, 4.0);
            var ear = new HighPassFilter(38.14 / Stereo.Rate, 0.5);
            foreach (var (start, end) in Stereo.AudibleParts(side))
                for (var i = start; i < end; i++)
                {
                    var value = ear.Process(head.Process(side[i]));
                    blocks[i / hop] += value * value;
                }
        }
        var powers = new double[blocks.Length];
        for (var i = 0; i < blocks.Length; i++)
            for (var k = i; k < Math.Min(i + 4, blocks.Length); k++) powers[i] += blocks[k] / window;
        if (!isTune) return Decibels(powers.Max());
        var heard = powers.Where(p => Decibels(p) > -70f).DefaultIfEmpty(1e-9).ToArray();
        var gate = heard.Average() / 10;
        return Decibels(heard.Where(p => p > gate).Average());
    }

    private static float Decibels(double power) => (float)(-0.691 + 10 * Math.Log10(power + 1e-12));
}
