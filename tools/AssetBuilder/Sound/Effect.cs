namespace Vantoria.AssetBuilder.Sound;

/// <summary>Plays the layers of an effect, its echoes and its room.</summary>
internal static class Effect
{
    private const float Inaudible = 0.0006f;

    public static Stereo Play(Recipe recipe)
    {
        var dry = Tone.Play(recipe.Layers);
        if (recipe.Loop > 0f) return Close(dry, (int)(recipe.Loop * Tone.Rate));

        var tail = recipe.Echo[0] > 0f || recipe.Reverb > 0f ? 0.4f + recipe.Room * 1.6f + recipe.Echo[0] * 5f : 0f;
        var sound = new Stereo(dry.Length + (int)(tail * Tone.Rate));
        var room = new Reverb(recipe.Room);
        var echo = recipe.Echo[0] > 0f ? new PingPong(recipe.Echo[0], recipe.Echo[1]) : null;
        for (var i = 0; i < sound.Length; i++)
        {
            // One loudspeaker is enough for an effect, so both sides become one.
            var value = i < dry.Length ? (dry.Left[i] + dry.Right[i]) * 0.5f : 0f;
            if (echo is not null)
            {
                var (a, b) = echo.Process(value, value);
                value += (a + b) * recipe.Echo[1];
            }
            var (left, right) = recipe.Reverb > 0f ? room.Process(value, value) : (0f, 0f);
            sound.Left[i] = sound.Right[i] = value + (left + right) * 0.5f * recipe.Reverb;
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
        if (over < Tone.Rate / 20) throw new FormatException($"a loop of {(float)length / Tone.Rate:0.##} s needs layers that go on for a moment longer");
        for (var i = 0; i < length; i++)
        {
            var value = (sound.Left[i] + sound.Right[i]) * 0.5f;
            if (i < over)
            {
                var part = (float)i / over;
                var beyond = (sound.Left[length + i] + sound.Right[length + i]) * 0.5f;
                value = value * MathF.Sqrt(part) + beyond * MathF.Sqrt(1f - part);
            }
            closed.Left[i] = closed.Right[i] = value;
        }
        return closed;
    }
}
