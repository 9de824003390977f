using NWaves.Filters.BiQuad;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>Final processing: removes rumble, compresses music gently, sets the loudness, and limits the peaks.</summary>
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
            var enemies = new PeakFilter(480.0 / Tone.Rate, 1.1, -recipe.Clear);
            float Process(float sample)
            {
                sample = rumble.Process(sample);
                if (recipe.Shine != 0f) sample = shine.Process(sample);
                return recipe.Clear == 0f ? sample : enemies.Process(sample);
            }
            // In a loop, the start follows the end, so warm up the filters with the last 0.5 s.
            if (recipe.Endless || recipe.Loop > 0f)
                foreach (var sample in side.AsSpan(Math.Max(0, side.Length - Tone.Rate / 2))) Process(sample);
            for (var i = 0; i < side.Length; i++) side[i] = Process(side[i]);
        }
        if (isTune)
        {
            SetLoudness();
            Glue(sound);
        }
        // Limiting reduces the loudness a little, so the gain and the limiter are applied twice.
        for (var round = 0; round < 2; round++)
        {
            SetLoudness();
            Limit(sound);
        }

        void SetLoudness()
        {
            var gain = MathF.Pow(10f, (recipe.Loudness - Loudness.Of(sound, isTune)) / 20f);
            for (var i = 0; i < sound.Length; i++)
            {
                sound.Left[i] *= gain;
                sound.Right[i] *= gain;
            }
        }
    }

    /// <summary>Compresses a tune gently, so that its instruments sound like one band.</summary>
    private static void Glue(Stereo sound)
    {
        const float AttackSeconds = 0.02f, ReleaseSeconds = 0.2f, Drive = 1.1f;
        var blocks = (sound.Length + Block - 1) / Block;
        var powers = new float[blocks];
        for (var i = 0; i < sound.Length; i++)
            powers[i / Block] += (sound.Left[i] * sound.Left[i] + sound.Right[i] * sound.Right[i]) / Block;
        var threshold = powers.Average();
        var (attack, release) = (Block / (AttackSeconds * Stereo.Rate), Block / (ReleaseSeconds * Stereo.Rate));
        var (level, before) = (threshold, 1f);
        // The first of two passes only finds the gain at the loop's end. The second starts with this gain, so that the loop has no jump.
        for (var n = 0; n < 2 * blocks; n++)
        {
            var b = n % blocks;
            level += (powers[b] - level) * (powers[b] > level ? attack : release);
            var gain = level > threshold ? MathF.Pow(threshold / level, 0.25f) : 1f;
            if (n >= blocks)
                for (var i = b * Block; i < Math.Min(sound.Length, (b + 1) * Block); i++)
                {
                    var now = before + (gain - before) * (i - b * Block) / Block;
                    sound.Left[i] = MathF.Tanh(sound.Left[i] * now * Drive) / Drive;
                    sound.Right[i] = MathF.Tanh(sound.Right[i] * now * Drive) / Drive;
                }
            before = gain;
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
        // Process all blocks twice, so that the gain does not jump when looped music restarts.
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
