namespace Vantoria.AssetBuilder.Sound;

/// <summary>Plays the layers of an effect, its echoes and its room.</summary>
internal static class Effect
{
    private const float Inaudible = 0.0006f;

    /// <param name="take">Which of its takes; no two strokes of a hand are alike.</param>
    public static Stereo Play(Recipe recipe, int take)
    {
        var dry = Tone.Play(recipe.Layers, new Touch(take));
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

    /// <summary>Ends a sound where nothing is heard any more, and lets its last moment fade.</summary>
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

    // What goes on after the loop's end is blended into its start.
    private static Stereo Close(Stereo sound, int length)
    {
        var closed = new Stereo(length);
        var over = Math.Min(length, sound.Length - length);
        if (over < Tone.Rate / 20)
            throw new FormatException($"a loop of {(float)length / Tone.Rate:0.##} s needs layers that go on for a moment longer");
        Close(sound.Left, closed.Left, over);
        Close(sound.Right, closed.Right, over);
        return closed;
    }

    private static void Close(float[] sound, float[] closed, int over)
    {
        sound.AsSpan(0, closed.Length).CopyTo(closed);
        // Tones that meet in step add up more than noise does; the blend keeps its strength either way.
        var start = sound.AsSpan(0, over);
        var beyond = sound.AsSpan(closed.Length, over);
        var likeness = Math.Clamp(Product(start, beyond) / MathF.Sqrt(Product(start, start) * Product(beyond, beyond) + 1e-9f), -0.5f, 1f);
        for (var i = 0; i < over; i++)
        {
            var (now, before) = (MathF.Sqrt((float)i / over), MathF.Sqrt(1f - (float)i / over));
            closed[i] = (start[i] * now + beyond[i] * before) / MathF.Sqrt(1f + 2f * now * before * likeness);
        }
    }

    private static float Product(ReadOnlySpan<float> a, ReadOnlySpan<float> b)
    {
        var sum = 0f;
        for (var i = 0; i < a.Length; i++) sum += a[i] * b[i];
        return sum;
    }
}
