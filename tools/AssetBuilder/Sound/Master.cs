using NWaves.Filters.BiQuad;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>Final processing: removes rumble, sets the loudness, and limits the peaks.</summary>
internal static class Master
{
    private const float Ceiling = 0.89f;
    private const int Block = 64;

    public static void Finish(Stereo sound, Recipe recipe, bool isTune)
    {
        Parallel.Invoke(() => Clean(sound.Left), () => Clean(sound.Right));

        void Clean(float[] side)
        {
            var rumble = new HighPassFilter(28.0 / Tone.Rate, 0.707);
            var shine = new HighShelfFilter(2500.0 / Tone.Rate, 0.707, recipe.Shine);
            float Process(float sample) => recipe.Shine == 0f ? rumble.Process(sample) : shine.Process(rumble.Process(sample));
            // The start of a loop follows its end, so the filters process the end first to reach the right state.
            if (recipe.Endless || recipe.Loop > 0f)
                foreach (var sample in side.AsSpan(Math.Max(0, side.Length - Tone.Rate / 2))) Process(sample);
            for (var i = 0; i < side.Length; i++) side[i] = Process(side[i]);
        }
        // Limiting reduces the loudness a little, so the gain and the limiter are applied twice.
        for (var round = 0; round < 2; round++)
        {
            var gain = MathF.Pow(10f, (recipe.Loudness - Loudness.Of(sound, isTune)) / 20f);
            for (var i = 0; i < sound.Length; i++)
            {
                sound.Left[i] *= gain;
                sound.Right[i] *= gain;
            }
            Limit(sound);
        }
    }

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
        // The gain falls within 6 ms before a peak and rises again over 0.2 s. All blocks are processed twice, so that the gain does not jump when a
        // looping sound starts again.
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
