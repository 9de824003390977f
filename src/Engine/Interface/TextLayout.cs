/*
 * Turns a label's string into positioned glyphs in two steps that share the glyph and line lists.
 * BreakLines must run first: it walks the text once, applies tags through TryReadTag and its
 * colour and size stacks, and gives each glyph a pen position relative to the start of its own
 * line. PositionLines then adds each line's offset in the label's rectangle. Because it adds to
 * the pens, running it twice without BreakLines in between would shift the text twice.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine;

/// <summary>A character or sprite of a label. Effects can move and rotate it.</summary>
public struct LabelGlyph
{
    internal Glyph Glyph;
    internal Font? Font;
    internal Sprite? Sprite;
    internal Vector4 Tint;
    /// <summary>
    /// Set only inside a color tag, so a glyph without its own colour can be told from one whose
    /// tint happens to be all zeros.
    /// </summary>
    internal bool HasTint;

    /// <summary>Left end of the character's baseline, in the label's local space.</summary>
    public Vector2 Pen { get; internal set; }

    /// <summary>Font size of this character.</summary>
    public float Size { get; internal set; }

    public float Width { get; internal set; }

    /// <summary>Offset of the character, for effects.</summary>
    public Vector2 Offset;

    /// <summary>Rotation in degrees around the centre of the baseline, for effects.</summary>
    public float Angle;

    /// <summary>Centre of the character's baseline.</summary>
    public readonly Vector2 Middle => Pen + new Vector2(Width * 0.5f, 0f);

    /// <summary>
    /// Blank glyphs such as spaces stay in the list but count as invisible, which lets EndLine
    /// leave them out of a line's width.
    /// </summary>
    public readonly bool IsVisible => Sprite is not null || !Glyph.IsBlank;
}

/// <summary>Breaks rich text into lines. Unknown tags are shown as plain text.</summary>
internal sealed class TextLayout
{
    private readonly List<LabelGlyph> glyphs = [];
    private readonly List<Line> lines = [];
    private readonly Stack<Vector4> colors = [];
    /// <summary>
    /// Holds the sizes to return to, not the active one, whereas the top of the colour stack is the
    /// active colour.
    /// </summary>
    private readonly Stack<float> sizes = [];

    /// <summary>
    /// First is inclusive and End exclusive. Width leaves out trailing blanks, although they still
    /// belong to the range.
    /// </summary>
    private record struct Line(int First, int End, float Width, float Size);

    /// <summary>
    /// A view of the list's own storage, so writes through it change the stored glyphs. Do not keep
    /// it across a call that adds glyphs, because the list may then move to a new array.
    /// </summary>
    public Span<LabelGlyph> Glyphs => CollectionsMarshal.AsSpan(glyphs);

    /// <summary>Width and height of the whole text.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>True if a word was longer than a line and had to be split.</summary>
    public bool SplitsWords { get; private set; }

    /// <summary>Breaks the text into lines of at most the given width, at spaces where possible.</summary>
    public void BreakLines(string text, bool isRich, Font font, float size, float width, float lineSpacing)
    {
        // Clearing the stacks too keeps an unclosed tag of the previous text from affecting this
        // one.
        glyphs.Clear();
        lines.Clear();
        colors.Clear();
        sizes.Clear();
        SplitsWords = false;
        var (currentFont, currentSize) = (font, size);
        var pen = 0f;
        var first = 0;
        var lastSpace = -1;
        for (var i = 0; i < text.Length;)
        {
            // A refused tag leaves i unchanged, so the '<' falls through and is laid out as an
            // ordinary character.
            if (isRich && text[i] == '<' && TryReadTag(text, ref i, size, ref currentSize, ref currentFont, font,
                out var sprite, out var isLineBreak))
            {
                if (isLineBreak) EndLine(glyphs.Count);
                if (sprite is null) continue;
                const float HeightInCapitals = 1.35f;
                // With a capital height of 0.7 and size 20, a sprite is 18.9 high. Its width
                // follows from its aspect ratio.
                var spriteHeight = currentFont.CapHeight * currentSize * HeightInCapitals;
                AddGlyph(new LabelGlyph
                {
                    Sprite = sprite,
                    Size = currentSize,
                    Width = spriteHeight * sprite.PixelSize.X / MathF.Max(1f, sprite.PixelSize.Y),
                });
                continue;
            }
            if (!System.Text.Rune.TryGetRuneAt(text, i, out var rune)) rune = System.Text.Rune.ReplacementChar;
            // An unpaired surrogate was replaced above and advances by one char, so the loop
            // always moves on.
            i += Math.Max(1, rune.Utf16SequenceLength);
            if (rune.Value == '\r') continue;
            if (rune.Value == '\n')
            {
                EndLine(glyphs.Count);
                continue;
            }
            // The display font has fewer characters than the others.
            var glyphFont = currentFont.Has(rune.Value) ? currentFont : Font.Heavy;
            var glyph = glyphFont[rune.Value];
            // Stored before AddGlyph runs, which compares it with the glyph count to recognise
            // that the incoming glyph is itself a space.
            if (rune.Value == ' ') lastSpace = glyphs.Count;
            AddGlyph(new LabelGlyph { Glyph = glyph, Font = glyphFont, Size = currentSize, Width = glyph.Advance * currentSize });
        }
        // Runs even for empty text, so there is always at least one line, which PositionLines
        // relies on when it reads the first and last.
        EndLine(glyphs.Count);

        var (widest, height) = (0f, 0f);
        foreach (var line in lines)
        {
            widest = MathF.Max(widest, line.Width);
            height += line.Size * font.LineHeight * lineSpacing;
        }
        Size = new Vector2(widest, height);

        void AddGlyph(LabelGlyph next)
        {
            if (colors.TryPeek(out var color)) (next.Tint, next.HasTint) = (color, true);
            next.Pen = new Vector2(pen, 0f);
            // Breaks lines that become too long. A trailing space may extend beyond the width.
            if (pen + next.Width > width + 0.01f && glyphs.Count > first && lastSpace != glyphs.Count)
            {
                // Breaks after the line's last space, or here if a word is longer than the line.
                var from = lastSpace >= first ? lastSpace + 1 : glyphs.Count;
                // This and the shift must be worked out before EndLine, which resets first,
                // lastSpace and pen.
                SplitsWords |= lastSpace < first;
                // For example, with a width of 50 and glyphs 10 wide, "ab cdef" overflows at 'e'.
                // The last space is glyph 2, so from is 3 and shift is 30: 'c' and 'd' move to 0
                // and 10, and 'e' lands at 20.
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
            // Trailing blanks are skipped so that they do not push centred or right-aligned text
            // to the left.
            var last = end;
            while (last > first && glyphs[last - 1] is { Sprite: null, IsVisible: false }) last--;
            var tallest = 0f;
            // An empty line has no glyphs to measure and takes the current font size instead, so
            // blank lines keep their height.
            for (var j = first; j < end; j++) tallest = MathF.Max(tallest, glyphs[j].Size);
            lines.Add(new Line(first, end, last > first ? glyphs[last - 1].Pen.X + glyphs[last - 1].Width : 0f,
                tallest > 0f ? tallest : currentSize));
            first = end;
            lastSpace = -1;
            pen = 0f;
        }
    }

    /// <summary>Aligns the lines in the rectangle. Vertical centring ignores descenders.</summary>
    public void PositionLines(in Rect area, Vector2 align, Font font, float lineSpacing)
    {
        // Line distance per unit of font size. What exceeds ascent plus descent is split equally
        // above and below the text.
        var step = font.LineHeight * lineSpacing;
        var remainingHeight = 0f;
        for (var i = 1; i < lines.Count; i++) remainingHeight += lines[i].Size * step;
        var (firstSize, lastSize) = (lines[0].Size, lines[^1].Size);
        // Baseline of the first line for top, bottom and centre alignment.
        var top = area.Max.Y - firstSize * (font.Ascent + (step - font.Ascent - font.Descent) * 0.5f);
        var bottom = area.Min.Y + lastSize * (font.Descent + (step - font.Ascent - font.Descent) * 0.5f) + remainingHeight;
        // Centres the span from the top of the first line's capitals to the last baseline. With
        // two lines of size 20, a step of 1.2 and a capital height of 0.7, the first baseline is 5
        // above the centre and the last 19 below.
        var middle = area.Center.Y + (remainingHeight - firstSize * font.CapHeight) * 0.5f;
        // Only exactly 1 and 0 select top and bottom; other values centre the text.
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

    private bool TryReadTag(string text, ref int position, float baseSize, ref float size, ref Font currentFont, Font font,
        out Sprite? sprite, out bool isLineBreak)
    {
        sprite = null;
        isLineBreak = false;
        var end = text.IndexOf('>', position);
        if (end < 0) return false;
        var tag = text.AsSpan(position + 1, end - position - 1);
        var equals = tag.IndexOf('=');
        var name = equals < 0 ? tag : tag[..equals];
        var value = equals < 0 ? default : tag[(equals + 1)..].Trim('"');
        switch (name)
        {
            // An unreadable colour fails the guard and reaches the default case, so the tag is
            // shown as text.
            case "color" when ParseColor(value) is { } color:
                colors.Push(color);
                break;
            case "/color":
                colors.TryPop(out _);
                break;
            case "size" when ParseSize(value, baseSize) is { } wanted:
                // Percentages refer to the label's base size, not the enclosing tag. At base 20,
                // 150% gives 30 and a 50% tag inside it gives 10; closing that one restores 30.
                sizes.Push(size);
                size = wanted;
                break;
            case "/size":
                if (sizes.TryPop(out var outer)) size = outer;
                break;
            case "b":
                currentFont = Font.Heavy;
                break;
            case "/b":
                currentFont = font;
                break;
            case "br":
                isLineBreak = true;
                break;
            case "sprite" when value.Length > 0:
                sprite = Art.Sprite(value.ToString());
                break;
            default:
                return false;
        }
        position = end + 1;
        return true;
    }

    private static float? ParseSize(ReadOnlySpan<char> text, float baseSize)
    {
        var isPercent = text.EndsWith("%");
        // Written as a negated comparison so that NaN is rejected along with zero and negative
        // sizes.
        if (!float.TryParse(isPercent ? text[..^1] : text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            || !(value > 0f)) return null;
        return isPercent ? baseSize * value / 100f : value;
    }

    private static Color? ParseColor(ReadOnlySpan<char> text) => text switch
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
