using System.Globalization;
using System.Numerics;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Thrown for a mistake in a level file. <see cref="LevelFiles"/> adds the file and line to the message.</summary>
public sealed class LevelSyntaxException(string why) : Exception(why);

/// <summary>Reads a line word by word.</summary>
public sealed class WordReader(string text)
{
    private readonly string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    private int next;

    /// <summary>Parses a string that must consist of a single number.</summary>
    public static float OnlyNumber(string text, string what, float least, float most)
    {
        var words = new WordReader(text);
        var number = words.Number(what, least, most);
        words.End();
        return number;
    }

    public bool IsOver => next >= words.Length;

    private string Here => $"\"{text.Trim()}\"";

    public string Word(string what) => IsOver ? throw new LevelSyntaxException($"{Here} lacks {what}.") : words[next++];

    /// <summary>Skips the next word if it equals <paramref name="word"/>. Returns false otherwise.</summary>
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
        return number >= least && number <= most ? number : throw new LevelSyntaxException($"{Here}: {what} must be {least} to {most}.");
    }

    public int Whole(string what, int least, int most)
    {
        var number = Number(what, least, most);
        return number == (int)number ? (int)number : throw new LevelSyntaxException($"{Here}: {what} must be a whole number, not {number}.");
    }

    /// <summary>Reads a point such as "3,4.5". Returns false if the next word is not a point.</summary>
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

    /// <summary>Reads a word such as "2+0.3": 2 for the first enemy, and 0.3 more for each further one.</summary>
    public (float First, float Step) Rising(string what)
    {
        var word = Word(what);
        var parts = word.Split('+');
        if (parts.Length > 2) throw new LevelSyntaxException($"{Here}: \"{word}\" must be a number and a step, as in 2+0.3.");
        return (ToNumber(parts[0], what), parts.Length > 1 ? ToNumber(parts[1], what) : 0f);
    }

    /// <summary>Returns all remaining words.</summary>
    public string Rest()
    {
        var rest = string.Join(' ', words[next..]);
        next = words.Length;
        return rest;
    }

    public void End()
    {
        if (!IsOver) throw new LevelSyntaxException($"{Here}: unexpected \"{words[next]}\".");
    }

    private float ToNumber(string word, string what) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number) ? number
            : throw new LevelSyntaxException($"{Here}: {what} must be a number, not \"{word}\".");
}
