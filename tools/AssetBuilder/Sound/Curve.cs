using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>A value over time. "1400 0.1:320" falls from 1400 to 320 in 0.1 seconds.</summary>
[JsonConverter(typeof(Converter))]
internal sealed class Curve(float[] times, float[] values)
{
    public static Curve Parse(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var times = new float[parts.Length];
        var values = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            var at = parts[i].IndexOf(':');
            if (at >= 0) times[i] = float.Parse(parts[i][..at], CultureInfo.InvariantCulture);
            values[i] = Value(parts[i][(at + 1)..]);
        }
        if (parts.Length == 0) throw new FormatException("a curve needs at least one value.");
        return new Curve(times, values);
    }

    public float At(float time)
    {
        var i = 0;
        while (i < times.Length && times[i] <= time) i++;
        if (i == 0) return values[0];
        if (i == times.Length) return values[^1];
        var (from, to) = (values[i - 1], values[i]);
        var fraction = (time - times[i - 1]) / (times[i] - times[i - 1]);
        // Positive values, such as pitches, change exponentially, so that a glide sounds even. Others change linearly.
        return from > 0f && to > 0f ? from * MathF.Pow(to / from, fraction) : from + (to - from) * fraction;
    }

    /// <summary>Parses a number, or a note such as "A4", which stands for its frequency.</summary>
    private static float Value(string text) =>
        text[0] is >= 'A' and <= 'G' ? Harmony.Frequency(Harmony.ParseNote(text)) : float.Parse(text, CultureInfo.InvariantCulture);

    private sealed class Converter : JsonConverter<Curve>
    {
        public override Curve Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.Number) return new Curve([0f], [reader.GetSingle()]);
            try
            {
                return Parse(reader.GetString()!);
            }
            catch (FormatException error)
            {
                throw new JsonException($"\"{reader.GetString()}\" is not a curve such as \"1400 0.1:320\": {error.Message}");
            }
        }

        public override void Write(Utf8JsonWriter writer, Curve value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
