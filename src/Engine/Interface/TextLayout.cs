using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine;

/// <summary>One character or picture of a label, where the layout put it. Effects may move and turn it.</summary>
public struct LabelGlyph
{
    internal Glyph Glyph;
    internal Font? Font;
    internal Sprite? Sprite;
    internal Vector4 Tint;
    internal bool HasTint;

    /// <summary>The pen's place on the base line, in the label's own space.</summary>
    public Vector2 Pen { get; internal set; }

    /// <summary>The text size of this character.</summary>
    public float Size { get; internal set; }

    public float Width { get; internal set; }

    /// <summary>Moves the character, for effects.</summary>
    public Vector2 Offset;

    /// <summary>Turns the character around the middle of its base line, in degrees.</summary>
    public float Angle;

    /// <summary>The middle of its base line.</summary>
    public readonly Vector2 Middle => Pen + new Vector2(Width * 0.5f, 0f);

    public readonly bool IsVisible => Sprite is not null || !Glyph.IsBlank;
}

/// <summary>
/// Breaks rich text into lines. Marks: &lt;color=#rrggbb&gt; or a colour's name, &lt;size=30&gt; or &lt;size=80%&gt;, &lt;b&gt;,
/// &lt;sprite=name&gt;, &lt;br&gt;. What looks like a mark but is none is shown as it is.
/// </summary>
internal sealed class TextLayout
{
    private readonly List<LabelGlyph> glyphs = [];
    private readonly List<Line> lines = [];
    private readonly Stack<Vector4> colors = [];
    private readonly Stack<float> sizes = [];

    private record struct Line(int First, int End, float Width, float Size);

    public Span<LabelGlyph> Glyphs => CollectionsMarshal.AsSpan(glyphs);

    /// <summary>Of the whole text, before it was put into a rectangle.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>A word was longer than a whole line.</summary>
    public bool CutsWords { get; private set; }

    /// <summary>Finds the lines for this width; what is wider than it moves to the next line, at a space where there is one.</summary>
    public void Break(string text, bool isRich, Font font, float size, float width, float lineSpacing)
    {
        glyphs.Clear();
        lines.Clear();
        colors.Clear();
        sizes.Clear();
        CutsWords = false;
        var (now, currentSize) = (font, size);
        var pen = 0f;
        var first = 0;
        var space = -1;
        for (var i = 0; i < text.Length;)
        {
            if (isRich && text[i] == '<' && Mark(text, ref i, size, ref currentSize, ref now, font, out var sprite, out var breaks))
            {
                if (breaks) EndLine(glyphs.Count);
                if (sprite is null) continue;
                // As high as a capital letter with a little to spare.
                var tall = now.CapHeight * currentSize * 1.35f;
                Put(new LabelGlyph { Sprite = sprite, Size = currentSize, Width = tall * sprite.PixelSize.X / MathF.Max(1f, sprite.PixelSize.Y) });
                continue;
            }
            if (!System.Text.Rune.TryGetRuneAt(text, i, out var rune)) rune = System.Text.Rune.ReplacementChar;
            i += Math.Max(1, rune.Utf16SequenceLength);
            if (rune.Value == '\r') continue;
            if (rune.Value == '\n')
            {
                EndLine(glyphs.Count);
                continue;
            }
            var glyph = now[rune.Value];
            if (rune.Value == ' ') space = glyphs.Count;
            Put(new LabelGlyph { Glyph = glyph, Font = now, Size = currentSize, Width = glyph.Advance * currentSize });
        }
        EndLine(glyphs.Count);

        var (widest, height) = (0f, 0f);
        foreach (var line in lines)
        {
            widest = MathF.Max(widest, line.Width);
            height += line.Size * font.LineHeight * lineSpacing;
        }
        Size = new Vector2(widest, height);

        void Put(LabelGlyph next)
        {
            if (colors.TryPeek(out var color)) (next.Tint, next.HasTint) = (color, true);
            next.Pen = new Vector2(pen, 0f);
            // A space at the end of a line may hang over.
            if (pen + next.Width > width + 0.01f && glyphs.Count > first && space != glyphs.Count)
            {
                // After the last space of this line, or right here when one word is longer than the line.
                var from = space >= first ? space + 1 : glyphs.Count;
                CutsWords |= space < first;
                var shift = from < glyphs.Count ? glyphs[from].Pen.X : pen;
                EndLine(from);
                foreach (ref var glyph in Glyphs[from..]) glyph.Pen -= new Vector2(shift, 0f);
                pen = next.Pen.X - shift;
                next.Pen = new Vector2(pen, 0f);
            }
            glyphs.Add(next);
            pen += next.Width;
        }

        void EndLine(int end)
        {
            var last = end;
            while (last > first && glyphs[last - 1] is { Sprite: null, IsVisible: false }) last--;
            var tallest = 0f;
            for (var j = first; j < end; j++) tallest = MathF.Max(tallest, glyphs[j].Size);
            lines.Add(new Line(first, end, last > first ? glyphs[last - 1].Pen.X + glyphs[last - 1].Width : 0f,
                tallest > 0f ? tallest : currentSize));
            first = end;
            space = -1;
            pen = 0f;
        }
    }

    /// <summary>Moves the lines to their places in the rectangle. Capitals stand in the middle of what is centred.</summary>
    public void Place(in Rect area, Vector2 align, Font font, float lineSpacing)
    {
        var step = font.LineHeight * lineSpacing;
        var below = 0f;
        for (var i = 1; i < lines.Count; i++) below += lines[i].Size * step;
        var (firstSize, lastSize) = (lines[0].Size, lines[^1].Size);
        // The base line of the first line when the text stands at the top, in the middle and at the bottom.
        var top = area.Max.Y - firstSize * (font.Ascent + (step - font.Ascent - font.Descent) * 0.5f);
        var bottom = area.Min.Y + lastSize * (font.Descent + (step - font.Ascent - font.Descent) * 0.5f) + below;
        var middle = area.Center.Y + (below - firstSize * font.CapHeight) * 0.5f;
        var y = align.Y == 1f ? top : align.Y == 0f ? bottom : middle;
        var span = Glyphs;
        for (var i = 0; i < lines.Count; i++)
        {
            var line = lines[i];
            if (i > 0) y -= line.Size * step;
            var x = area.Min.X + (area.Width - line.Width) * align.X;
            for (var j = line.First; j < line.End; j++) span[j].Pen += new Vector2(x, y);
        }
    }

    private bool Mark(string text, ref int at, float baseSize, ref float size, ref Font now, Font font, out Sprite? sprite, out bool breaks)
    {
        sprite = null;
        breaks = false;
        var end = text.IndexOf('>', at);
        if (end < 0) return false;
        var mark = text.AsSpan(at + 1, end - at - 1);
        var equals = mark.IndexOf('=');
        var name = equals < 0 ? mark : mark[..equals];
        var value = equals < 0 ? default : mark[(equals + 1)..].Trim('"');
        switch (name)
        {
            case "color" when ColorOf(value) is { } color:
                colors.Push(color);
                break;
            case "/color":
                colors.TryPop(out _);
                break;
            case "size" when SizeOf(value, baseSize) is { } wanted:
                sizes.Push(size);
                size = wanted;
                break;
            case "/size":
                if (sizes.TryPop(out var outer)) size = outer;
                break;
            case "b":
                now = Font.Heavy;
                break;
            case "/b":
                now = font;
                break;
            case "br":
                breaks = true;
                break;
            case "sprite" when value.Length > 0:
                sprite = Art.Sprite(value.ToString());
                break;
            default:
                return false;
        }
        at = end + 1;
        return true;
    }

    private static float? SizeOf(ReadOnlySpan<char> text, float baseSize)
    {
        var isPart = text.EndsWith("%");
        if (!float.TryParse(isPart ? text[..^1] : text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            || !(value > 0f)) return null;
        return isPart ? baseSize * value / 100f : value;
    }

    private static Color? ColorOf(ReadOnlySpan<char> text) => text switch
    {
        "white" => Color.White,
        "black" => Color.Black,
        "red" => new Color(1f, 0.25f, 0.3f),
        "green" => new Color(0.35f, 0.95f, 0.4f),
        "blue" => new Color(0.35f, 0.65f, 1f),
        "yellow" => new Color(1f, 0.85f, 0.25f),
        "orange" => new Color(1f, 0.6f, 0.15f),
        "grey" or "gray" => new Color(0.6f, 0.63f, 0.72f),
        _ => Color.TryHex(text, out var color) ? color : null,
    };
}
