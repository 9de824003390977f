using System.Globalization;
using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Something in a line that cannot be understood; the reader adds where the line stands.</summary>
public sealed class SlipException(string why) : Exception(why);

/// <summary>Takes a part of a line word by word.</summary>
public sealed class Words(string text)
{
    private readonly string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    private int next;

    /// <summary>One number and nothing else.</summary>
    public static float OnlyNumber(string text, string what, float least, float most)
    {
        var words = new Words(text);
        var number = words.Number(what, least, most);
        words.End();
        return number;
    }

    public bool IsOver => next >= words.Length;

    private string Here => $"\"{text.Trim()}\"";

    public string Word(string what) => IsOver ? throw new SlipException($"{Here} lacks {what}.") : words[next++];

    /// <summary>Takes the next word if it is this one.</summary>
    public bool Take(string word)
    {
        if (IsOver || words[next] != word) return false;
        next++;
        return true;
    }

    public float Number(string what) => ToNumber(Word(what), what);

    public float Number(string what, float least, float most)
    {
        var number = Number(what);
        return number >= least && number <= most ? number : throw new SlipException($"{Here}: {what} should be {least} to {most}.");
    }

    public int Whole(string what, int least, int most)
    {
        var number = Number(what, least, most);
        return number == (int)number ? (int)number : throw new SlipException($"{Here}: {number} is no whole number for {what}.");
    }

    /// <summary>As in "3,4.5".</summary>
    public bool TakePoint(out Vector2 point)
    {
        point = default;
        if (IsOver || words[next].Split(',') is not [var x, var y]) return false;
        next++;
        point = new Vector2(ToNumber(x, "x"), ToNumber(y, "y"));
        return true;
    }

    public List<Vector2> Points()
    {
        var points = new List<Vector2>();
        while (TakePoint(out var point)) points.Add(point);
        return points;
    }

    /// <summary>As in "2+0.3": a first value, and what each next one adds.</summary>
    public (float First, float Step) Rising(string what)
    {
        var word = Word(what);
        var parts = word.Split('+');
        if (parts.Length > 2) throw new SlipException($"{Here}: \"{word}\" should be a number and a step, as in 2+0.3.");
        return (ToNumber(parts[0], what), parts.Length > 1 ? ToNumber(parts[1], what) : 0f);
    }

    /// <summary>All that is left.</summary>
    public string Rest()
    {
        var rest = string.Join(' ', words[next..]);
        next = words.Length;
        return rest;
    }

    public void End()
    {
        if (!IsOver) throw new SlipException($"{Here}: \"{words[next]}\" is too much.");
    }

    private float ToNumber(string word, string what) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number) ? number
            : throw new SlipException($"{Here}: \"{word}\" is no number for {what}.");
}
