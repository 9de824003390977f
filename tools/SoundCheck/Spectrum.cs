using NWaves.Transforms;

namespace Vantoria.SoundCheck;

/// <summary>Strength of a sound in each octave from 63 Hz to 16 kHz.</summary>
internal static class Spectrum
{
    public static readonly int[] Octaves = [63, 125, 250, 500, 1000, 2000, 4000, 8000, 16000];

    public static readonly string Heading = string.Join(" ", Octaves.Select(o => $"{(o < 1000 ? o : o / 1000 + "k"),5}"));

    private const int Size = 1024;
    private static readonly RealFft Fft = new(Size);

    public static double[] Of(Stereo sound, int start, int length)
    {
        var powers = new double[Octaves.Length];
        // The first window is centred on the start, because short sounds are loudest there.
        for (var at = start - Size / 2; at < start + length && at < sound.Length; at += Size / 2)
            foreach (var side in new[] { sound.Left, sound.Right }) Add(side, at, powers);
        return powers;
    }

    public static double Decibels(double power) => 10 * Math.Log10(power + 1e-12);

    private static void Add(float[] samples, int start, double[] powers)
    {
        var re = new float[Size];
        for (var i = Math.Max(0, -start); i < Size && start + i < samples.Length; i++)
            re[i] = samples[start + i] * (0.5f - 0.5f * MathF.Cos(MathF.Tau * i / Size));
        var (outRe, outIm) = (new float[Size / 2 + 1], new float[Size / 2 + 1]);
        Fft.Direct(re, outRe, outIm);
        for (var bin = 1; bin < outRe.Length; bin++)
        {
            var octave = (int)Math.Round(Math.Log2(bin * (double)Stereo.Rate / Size / Octaves[0]));
            if (octave >= 0 && octave < powers.Length) powers[octave] += (outRe[bin] * outRe[bin] + outIm[bin] * outIm[bin]) / (Size * (double)Size);
        }
    }
}
