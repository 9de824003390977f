namespace Vantoria.AssetBuilder.Sound;

/// <summary>Notes and chords by name. Notes are MIDI numbers; 69 is A4 (440 Hz).</summary>
internal static class Harmony
{
    private static readonly Dictionary<string, int[]> Qualities = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["5"] = [0, 7],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["m9"] = [0, 3, 7, 10, 14],
        ["maj9"] = [0, 4, 7, 11, 14],
        ["add9"] = [0, 4, 7, 14],
        ["madd9"] = [0, 3, 7, 14],
        ["sus2"] = [0, 2, 7],
        ["sus4"] = [0, 5, 7],
        ["7sus4"] = [0, 5, 7, 10],
        ["dim"] = [0, 3, 6],
    };

    public static float Frequency(float note) => 440f * MathF.Pow(2f, (note - 69f) / 12f);

    /// <summary>Returns the MIDI number of a note such as "C#4" or "Bb3".</summary>
    public static int ParseNote(string name)
    {
        var (tone, length) = Tone(name);
        if (!int.TryParse(name.AsSpan(length), out var octave)) throw new FormatException($"\"{name}\" is not a note such as \"C#4\".");
        return tone + 12 * (octave + 1);
    }

    /// <summary>Parses a chord such as "Am7" or "C/E".</summary>
    public static Chord Chord(string name)
    {
        var slash = name.IndexOf('/');
        var upper = slash < 0 ? name : name[..slash];
        var (root, length) = Tone(upper);
        if (!Qualities.TryGetValue(upper[length..], out var quality)) throw new FormatException($"\"{name}\" is not a known chord.");
        return new Chord(slash < 0 ? root : Tone(name[(slash + 1)..]).Tone, root, quality);
    }

    private static (int Tone, int Length) Tone(string name)
    {
        var tone = name.Length == 0 ? -1 : "C D EF G A B".IndexOf(name[0]);
        if (tone < 0 || name[0] == ' ') throw new FormatException($"\"{name}\" does not begin with a note.");
        return name.Length > 1 ? name[1] switch { '#' => (tone + 1, 2), 'b' => (tone + 11, 2), _ => (tone, 1) } : (tone, 1);
    }
}

internal sealed record Chord(int Bass, int Root, int[] Intervals)
{
    /// <summary>Returns the bass note, in the octave that brings it closest to the given note.</summary>
    public int BassNear(int center) => Near(Bass, center);

    /// <summary>Returns the chord's note that is closest to a fifth above <see cref="BassNear"/>.</summary>
    public int FifthNear(int center) => BassNear(center) + Intervals.Select(i => (Root + i - Bass + 12) % 12).MinBy(i => Math.Abs(i - 7));

    /// <summary>Returns the chord's notes, each in the octave that is closest to the given note.</summary>
    public int[] Around(int center) => [.. Intervals.Select(i => Near(Root + i, center)).Distinct().Order()];

    /// <summary>Returns the chord's notes. Chords of five notes omit the root, because the bass plays it.</summary>
    /// <param name="open">True to raise every second note by an octave.</param>
    public int[] Full(int center, bool open)
    {
        var notes = Intervals.Length > 4 ? new Chord(Bass, Root, Intervals[1..]).Around(center) : Around(center);
        return open ? [.. notes.Select((note, i) => i % 2 == 1 ? note + 12 : note)] : notes;
    }

    private static int Near(int tone, int center) => center - 5 + ((tone - center + 5) % 12 + 12) % 12;
}
