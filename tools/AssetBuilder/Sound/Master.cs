using NWaves.Filters.BiQuad;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>The last touch: no rumble, the wanted loudness, no clipped peaks.</summary>
internal static class Master
{
    private const float Ceiling = 0.89f;
    private const int Block = 64;

    public static void Finish(Stereo sound, Recipe recipe, bool isTune)
    {
        foreach (var side in new[] { sound.Left, sound.Right })
        {
            var rumble = new HighPassFilter(28.0 / Tone.Rate, 0.707);
            // In a loop the filter must not start from silence.
            if (recipe.Endless || recipe.Loop > 0f)
                foreach (var sample in side.AsSpan(Math.Max(0, side.Length - Tone.Rate / 2))) rumble.Process(sample);
            for (var i = 0; i < side.Length; i++) side[i] = rumble.Process(side[i]);
        }
        // Limiting takes a little loudness away again, hence the second round.
        for (var round = 0; round < 2; round++)
        {
            var gain = MathF.Pow(10f, (recipe.Loudness - Loudness(sound, isTune)) / 20f);
            for (var i = 0; i < sound.Length; i++)
            {
                sound.Left[i] *= gain;
                sound.Right[i] *= gain;
            }
            Limit(sound);
        }
    }

    /// <summary>In LUFS: the whole of a tune, or the loudest 0.4 s of an effect.</summary>
    public static float Loudness(Stereo sound, bool isTune)
    {
        // The weights of a head and an ear, as loudness meters use them.
        var window = (int)(0.4f * Tone.Rate);
        var hop = window / 4;
        var blocks = new double[Math.Max(1, (sound.Length + hop - 1) / hop)];
        foreach (var side in new[] { sound.Left, sound.Right })
        {
            var head = new HighShelfFilter(1681.97 / Tone.Rate, 0.7072, 4.0);
            var ear = new HighPassFilter(38.14 / Tone.Rate, 0.5);
            for (var i = 0; i < side.Length; i++)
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

    private static void Limit(Stereo sound)
    {
        var blocks = (sound.Length + Block - 1) / Block;
        var gains = new float[blocks];
        for (var b = 0; b < blocks; b++)
        {
            var peak = 0f;
            for (var i = b * Block; i < Math.Min(sound.Length, (b + 1) * Block); i++)
                peak = Math.Max(peak, Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i])));
            gains[b] = peak > Ceiling ? Ceiling / peak : 1f;
        }
        // Down within 6 ms before a peak, up over a fifth of a second; twice round, so that a loop closes.
        for (var n = 2 * blocks; n > 0; n--) gains[n % blocks] = Math.Min(gains[n % blocks], gains[(n + 1) % blocks] + 0.25f);
        for (var n = 0; n < 2 * blocks; n++) gains[(n + 1) % blocks] = Math.Min(gains[(n + 1) % blocks], gains[n % blocks] + 0.007f);
        for (var b = 0; b < blocks; b++)
        {
            var from = Math.Min(gains[b], gains[(b + blocks - 1) % blocks]);
            var to = Math.Min(gains[b], gains[(b + 1) % blocks]);
            for (var i = b * Block; i < Math.Min(sound.Length, (b + 1) * Block); i++)
            {
                var gain = from + (to - from) * (i - b * Block) / Block;
                sound.Left[i] *= gain;
                sound.Right[i] *= gain;
            }
        }
    }
}
