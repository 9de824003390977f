using System.Numerics;
using System.Text;

namespace Nimbrel.Engine;

/// <summary>A character of a font. Its area is relative to the baseline, at text size 1.</summary>
public readonly record struct Glyph(float Advance, Rect Area, Vector2 UvMin, Vector2 UvMax)
{
    public bool IsBlank => Area.Width <= 0f;
}

/// <summary>A typeface stored as a distance field. It is sharp at every size and can have outlines.</summary>
public sealed class Font
{
    private ushort[] table = [];
    private readonly List<Glyph> glyphs = [default];
    private readonly HashSet<int> reported = [];

    private Font(string name, Texture texture) => (Name, Texture) = (name, texture);

    /// <summary>Extra bold font, for titles, numbers and buttons.</summary>
    public static Font Heavy => Find("Fonts/heavy") ?? Missing;

    /// <summary>Bold font, for body text. Lighter than <see cref="Heavy"/>.</summary>
    public static Font Bold => Find("Fonts/bold") ?? Missing;

    /// <summary>Thick, rounded font, for the few large titles that celebrate or announce something.</summary>
    public static Font Display => Find("Fonts/display") ?? Missing;

    private static Font Missing { get; } = new("missing", Texture.White) { Ascent = 1f, Descent = 0.3f, LineHeight = 1.3f };

    public string Name { get; }
    public Texture Texture { get; }

    /// <summary>Height of the font's characters above the baseline, for text of size 1.</summary>
    public float Ascent { get; private init; }
    public float Descent { get; private init; }
    public float LineHeight { get; private init; }

    /// <summary>Maximum width of an outline, for text of size 1.</summary>
    public float Reach { get; private init; } = 0.1f;

    /// <summary>Height of a capital letter, for text of size 1.</summary>
    public float CapHeight { get; private init; } = 0.7f;

    /// <summary>Returns the font at a resource path such as "Fonts/heavy", or null.</summary>
    public static Font? Find(string path) => Resources.Load<Font>(path);

    public bool Has(int character) => (uint)character < (uint)table.Length && table[character] != 0;

    /// <summary>Returns the character's glyph. If it is missing, returns a box and logs a warning once.</summary>
    public Glyph this[int character]
    {
        get
        {
            if ((uint)character < (uint)table.Length && table[character] is var index and > 0) return glyphs[index];
            if (character is '\n' or '\r' or '\u200b') return default;
            ReportMissing(character);
            return new Glyph(0.55f, new Rect(0.05f, 0f, 0.45f, 0.7f), Vector2.Zero, Vector2.Zero);
        }
    }

    internal static Font? Read(string path)
    {
        if (Resources.FileOf(path, ".json") is not { } file) return null;
        using var data = JsonText.ReadBuilt(file);
        var root = data.RootElement;
        var (width, height) = (root.GetProperty("width").GetInt32(), root.GetProperty("height").GetInt32());
        var reach = root.GetProperty("reach").GetSingle();
        var page = new Texture(Path.Combine(Path.GetDirectoryName(file)!, root.GetProperty("page").GetString()!), width, height, TextureKind.Distance)
        {
            DistancePerTexel = 1f / (2f * reach * root.GetProperty("em").GetSingle()),
        };
        FrameRenderer.Backend?.Prepare(page);
        var font = new Font(path, page)
        {
            Ascent = root.GetProperty("ascent").GetSingle(),
            Descent = root.GetProperty("descent").GetSingle(),
            LineHeight = root.GetProperty("lineHeight").GetSingle(),
            CapHeight = root.GetProperty("capHeight").GetSingle(),
            Reach = reach,
        };
        // Columns: character, advance, bounds at font size 1, bounds on the page in pixels.
        var rows = root.GetProperty("glyphs").EnumerateArray().ToList();
        font.table = new ushort[rows.Max(row => row[0].GetInt32()) + 1];
        foreach (var row in rows)
        {
            var area = new Rect(row[2].GetSingle(), row[3].GetSingle(), row[4].GetSingle(), row[5].GetSingle());
            var (x, y, w, h) = (row[6].GetSingle(), row[7].GetSingle(), row[8].GetSingle(), row[9].GetSingle());
            font.table[row[0].GetInt32()] = (ushort)font.glyphs.Count;
            font.glyphs.Add(new Glyph(row[1].GetSingle(), area, new Vector2(x / width, (y + h) / height), new Vector2((x + w) / width, y / height)));
        }
        return font;
    }

    private void ReportMissing(int character)
    {
        // If the fonts are missing, one error is logged instead of one for each character.
        lock (reported)
            if (!reported.Add(this == Missing ? 0 : character)) return;
        if (this == Missing)
        {
            Log.Error($"There is no font in {Path.Combine(Resources.Root, "Fonts")}, so text is drawn as boxes. Build the assets again.");
            return;
        }
        var shown = Rune.IsValid(character) ? new Rune(character).ToString() : "?";
        Log.Warning($"The font \"{Name}\" has no glyph for '{shown}' (U+{character:X4}), so a box is drawn.");
    }
}
