namespace Vantoria.AssetBuilder.Sound;

/// <summary>Renders the layers of an effect, with its echoes and reverb.</summary>
internal static class Effect
{
    private const float Inaudible = 0.0006f;

    /// <param name="take">Number of the variation, from 0. Each one sounds slightly different.</param>
    public static Stereo Play(Recipe recipe, int take)
    {
        // Each variation has its own timing, such as that of an explosion's debris.
        var timing = new Random(take);
        var layers = take == 0 ? recipe.Layers : [.. recipe.Layers.Select(x => x with { At = x.At * (0.8f + 0.4f * timing.NextSingle()) })];
        var dry = Tone.Play(layers, new Touch(take));
        if (recipe.Loop > 0f) return Close(dry, (int)(recipe.Loop * Tone.Rate));

        var tail = recipe.Echo[0] > 0f || recipe.Reverb > 0f ? 0.4f + recipe.Room * 1.6f + recipe.Echo[0] * 5f : 0f;
        var sound = new Stereo(dry.Length + (int)(tail * Tone.Rate));
        var room = new Reverb(recipe.Room);
        var echo = recipe.Echo[0] > 0f ? new PingPong(recipe.Echo[0], recipe.Echo[1]) : null;
        for (var i = 0; i < sound.Length; i++)
        {
            var (left, right) = i < dry.Length ? (dry.Left[i], dry.Right[i]) : (0f, 0f);
            if (echo is not null)
            {
                var (a, b) = echo.Process(left, right);
                left += a * recipe.Echo[1] * 1.4f;
                right += b * recipe.Echo[1] * 1.4f;
            }
            var (roomLeft, roomRight) = recipe.Reverb > 0f ? room.Process(left, right) : (0f, 0f);
            sound.Left[i] = left + roomLeft * 0.8f * recipe.Reverb;
            sound.Right[i] = right + roomRight * 0.8f * recipe.Reverb;
        }
        return sound;
    }

    /// <summary>Removes the silence at the end of a sound, and fades out its last samples.</summary>
    public static Stereo Trim(Stereo sound, Recipe recipe)
    {
        if (recipe.Loop > 0f) return sound;
        var end = sound.Length;
        while (end > 1 && Math.Abs(sound.Left[end - 1]) < Inaudible && Math.Abs(sound.Right[end - 1]) < Inaudible) end--;
        var trimmed = new Stereo(end);
        var fade = Math.Min(end, 400);
        for (var i = 0; i < end; i++)
        {
            var gain = Math.Min(1f, (end - i) / (float)fade);
            trimmed.Left[i] = sound.Left[i] * gain;
            trimmed.Right[i] = sound.Right[i] * gain;
        }
        return trimmed;
    }

    // Crossfades the sound that follows the loop's end into the loop's start, so that the loop is seamless.
    private static Stereo Close(Stereo sound, int length)
    {
        var closed = new Stereo(length);
        var overlap = Math.Min(length, sound.Length - length);
        if (overlap < Tone.Rate / 20)
            throw new FormatException($"a loop of {(float)length / Tone.Rate:0.##} s needs layers that are at least 0.05 s longer");
        Close(sound.Left, closed.Left, overlap);
        Close(sound.Right, closed.Right, overlap);
        return closed;
    }

    private static void Close(float[] sound, float[] closed, int overlap)
    {
        sound.AsSpan(0, closed.Length).CopyTo(closed);
        var start = sound.AsSpan(0, overlap);
        var beyond = sound.AsSpan(closed.Length, overlap);
        // Similar signals add up, which would make the crossfade louder. The divisor below keeps the volume constant.
        var similarity = Math.Clamp(Product(start, beyond) / MathF.Sqrt(Product(start, start) * Product(beyond, beyond) + 1e-9f), -0.5f, 1f);
        for (var i = 0; i < overlap; i++)
        {
            var (now, before) = (MathF.Sqrt((float)i / overlap), MathF.Sqrt(1f - (float)i / overlap));
            closed[i] = (start[i] * now + beyond[i] * before) / MathF.Sqrt(1f + 2f * now * before * similarity);
        }
    }

    private static float Product(ReadOnlySpan<float> a, ReadOnlySpan<float> b)
    {
        var sum = 0f;
        for (var i = 0; i < a.Length; i++) sum += a[i] * b[i];
        return sum;
    }
}
