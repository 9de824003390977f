using Nimbrel.Engine;
using NWaves.Transforms;
using SkiaSharp;

namespace Vantoria.SoundCheck;

/// <summary>Draws the spectrogram of a sound, with time on the x-axis. Bright colours are loud.</summary>
internal static class Spectrogram
{
    private const int Width = 1400, Height = 600, Size = 8192;
    private const double MinFrequency = 40, Octaves = 8.6, Range = 70;

    public static void Draw(string path, string file, double from, double to)
    {
        var clip = Resources.Load<SoundClip>("Sound/" + path) ?? throw new ArgumentException($"There is no clip \"{path}\".");
        var sound = ClipTable.Read(clip);
        var (start, length) = (from * Stereo.Rate, (Math.Min(to, clip.Length) - from) * Stereo.Rate);
        var fft = new RealFft(Size);
        var columns = Enumerable.Range(0, Width).Select(x => Column(sound, fft, (int)(start + length * x / Width))).ToArray();
        var loudest = columns.Max(c => c.Max());
        using var picture = new SKBitmap(Width, Height);
        for (var x = 0; x < Width; x++)
            for (var y = 0; y < Height; y++)
            {
                var level = Math.Clamp(1 + (columns[x][y] - loudest) / Range, 0, 1);
                picture.SetPixel(x, Height - 1 - y, SKColor.FromHsl((float)(260 - 220 * level), 90, (float)(level * level * 85)));
            }
        using var output = File.Create(file);
        picture.Encode(output, SKEncodedImageFormat.Png, 100);
    }

    private static double[] Column(Stereo sound, RealFft fft, int center)
    {
        var (samples, re, im) = (new float[Size], new float[Size / 2 + 1], new float[Size / 2 + 1]);
        for (var i = 0; i < Size; i++)
            if (center - Size / 2 + i is >= 0 and var at && at < sound.Length)
                samples[i] = (sound.Left[at] + sound.Right[at]) * (0.5f - 0.5f * MathF.Cos(MathF.Tau * i / Size));
        fft.Direct(samples, re, im);
        var column = new double[Height];
        for (var y = 0; y < Height; y++)
        {
            var (low, high) = (Bin(y), Math.Max(Bin(y) + 1, Bin(y + 1)));
            for (var bin = low; bin < high && bin < re.Length; bin++) column[y] = Math.Max(column[y], re[bin] * re[bin] + im[bin] * im[bin]);
            column[y] = Spectrum.Decibels(column[y]);
        }
        return column;
    }

    private static int Bin(int y) => (int)(MinFrequency * Math.Pow(2, Octaves * y / Height) * Size / Stereo.Rate);
}
