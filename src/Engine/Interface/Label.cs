using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A text with rich marks, an outline, and a size that can give way.</summary>
public sealed class Label : Graphic, IContent
{
    private static readonly Color Navy = Color.Hex("#0a1030");

    /// <summary>One line is easier to read than several, down to this part of their letters' size.</summary>
    private const float OneLineWorth = 0.75f;

    private readonly TextLayout layout = new();
    private Vector2 laidFor = new(float.NaN);
    private bool isStale = true;
    private float shownSize;

    // The natural size that was found for a width, until the text changes.
    private (float For, float Size) naturalWidth = (float.NaN, 0f);
    private (float For, float Size) naturalHeight = (float.NaN, 0f);

    /// <summary>
    /// Understands &lt;color=#ffcc00&gt;…&lt;/color&gt; and names such as red, &lt;size=30&gt; or &lt;size=80%&gt;, &lt;b&gt;,
    /// &lt;sprite=name of a picture&gt; and &lt;br&gt;.
    /// </summary>
    public string Text { get; set => Change(ref field, value ?? ""); } = "";

    /// <summary>Marks are understood; when not, they are shown as they are written.</summary>
    public bool IsRich { get; set => Change(ref field, value); } = true;

    public Font Font { get; set => Change(ref field, value); } = Font.Heavy;

    public float Size { get; set => Change(ref field, value); } = 30f;

    /// <summary>
    /// A text that finds no room in its rectangle shrinks down to this, rather on one line than on several; 0 keeps the size.
    /// </summary>
    public float MinSize { get; set => Change(ref field, value); }

    /// <summary>Starts a new line where the rectangle ends.</summary>
    public bool Wraps { get; set => Change(ref field, value); } = true;

    public Align Align { get; set => Change(ref field, value); }

    /// <summary>The distance between lines, as a part of the font's own.</summary>
    public float LineSpacing { get; set => Change(ref field, value); } = 0.9f;

    public Color OutlineColor { get; set; } = Navy;

    /// <summary>In reference pixels. It shrinks with the text.</summary>
    public float OutlineWidth { get; set; }

    /// <summary>After the characters were placed anew: the moment for effects that move them.</summary>
    public Action<Label>? LaidOut { get; set => Change(ref field, value); }

    /// <summary>For an effect that changed its mind.</summary>
    public void RequestLayout() => isStale = true;

    /// <summary>The characters as they stand, to be moved and turned by effects.</summary>
    public Span<LabelGlyph> Glyphs
    {
        get
        {
            Lay();
            return layout.Glyphs;
        }
    }

    /// <summary>The size that the characters have after they gave way.</summary>
    public float ShownSize
    {
        get
        {
            Lay();
            return shownSize;
        }
    }

    bool IContent.HeightFollowsWidth => Wraps;

    protected internal override void OnEnabled()
    {
        Rect.Content = this;
        Rect.MarkLayout();
    }

    protected internal override void OnDisabled()
    {
        if (Rect.Content == this) Rect.Content = null;
    }

    float IContent.NaturalSize(int axis)
    {
        // The text decides its width freely, and its height for the width that it got.
        var width = axis == 1 ? Rect.Width : float.PositiveInfinity;
        ref var known = ref axis == 0 ? ref naturalWidth : ref naturalHeight;
        if (known.For == width) return known.Size;
        isStale = true;
        shownSize = Size;
        var room = new Vector2(width, float.PositiveInfinity);
        Break(room);
        if (axis == 1 && !Fits(room)) Shrink(room);
        known = (width, MathF.Ceiling(layout.Size[axis]));
        return known.Size;
    }

    bool IContent.CanShrink(int axis) => axis == 0 || GivesWay;

    private bool GivesWay => MinSize > 0f && MinSize < Size;

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        if (Text.Length == 0) return;
        Lay();
        var material = Material ?? Material.Default;
        var shown = Shown(alpha);
        if (shown.A <= 0f) return;
        // All outlines first, so that no letter's outline covers its neighbour.
        if (OutlineWidth > 0f) Draw(list, place, material, OutlineColor with { A = OutlineColor.A * shown.A }, OutlineWidth * shownSize / Size);
        Draw(list, place, material, shown, 0f);
    }

    private void Draw(DrawList list, in Matrix3x2 place, Material material, in Color color, float grow)
    {
        var tint = material.Tint(color);
        foreach (ref var glyph in layout.Glyphs)
        {
            if (!glyph.IsVisible) continue;
            var turned = glyph.Angle == 0f ? place : Matrix3x2.CreateRotation(glyph.Angle * (MathF.PI / 180f), glyph.Middle + glyph.Offset) * place;
            Draw(list, turned, material, glyph, tint, color, grow);
        }
    }

    private static void Draw(DrawList list, in Matrix3x2 place, Material material, in LabelGlyph glyph, Vector4 tint, in Color color, float grow)
    {
        var at = glyph.Pen + glyph.Offset;
        if (glyph.Sprite is { } sprite)
        {
            if (grow > 0f) return;
            var height = glyph.Width * sprite.PixelSize.Y / MathF.Max(1f, sprite.PixelSize.X);
            // Around the middle of the capital letters beside it.
            var bottom = at.Y + (Font.Heavy.CapHeight * glyph.Size - height) * 0.5f;
            list.Sprite(sprite, material, place, new Rect(at.X, bottom, glyph.Width, height), new Color(1f, 1f, 1f, color.A));
            return;
        }
        if (grow == 0f && glyph.HasTint) tint = material.Tint(new Color(glyph.Tint.X, glyph.Tint.Y, glyph.Tint.Z, glyph.Tint.W * color.A));
        var font = glyph.Font!;
        var page = glyph.Glyph.UvMin == glyph.Glyph.UvMax ? Texture.White : font.Texture;
        var growth = MathF.Min(grow / glyph.Size / font.Reach, 1f) * 0.5f;
        DrawList.Fill(list.Add(page, material), place, at + glyph.Glyph.Area.Min * glyph.Size, at + glyph.Glyph.Area.Max * glyph.Size,
            glyph.Glyph.UvMin, glyph.Glyph.UvMax, tint, growth);
    }

    private void Lay()
    {
        var size = Rect.Size;
        if (!isStale && size == laidFor) return;
        isStale = false;
        laidFor = size;
        shownSize = Size;
        Break(size);
        if (!Fits(size)) Shrink(size);
        layout.Place(new Rect(Rect.Min, Rect.Max), Align.Fraction(), Font, LineSpacing);
        LaidOut?.Invoke(this);
    }

    private void Break(Vector2 size) => Break(size, Wraps);

    private void Break(Vector2 size, bool wraps) =>
        layout.Break(Text, IsRich, Font, shownSize, wraps ? size.X : float.PositiveInfinity, LineSpacing);

    private bool Fits(Vector2 size) => !layout.CutsWords && layout.Size.X <= size.X + 0.5f && layout.Size.Y <= size.Y + 0.5f;

    /// <summary>Takes the largest size that fits, to half a pixel, if the text may give way at all.</summary>
    private void Shrink(Vector2 size)
    {
        if (!GivesWay) return;
        var lacksHeight = Wraps && !layout.CutsWords;
        var largest = FindLargestSize(size, Wraps);
        if (lacksHeight && FindLargestSize(size, wraps: false) is var single && single >= largest * OneLineWorth)
        {
            shownSize = single;
            Break(size, wraps: false);
            if (Fits(size)) return;
        }
        shownSize = largest;
        Break(size);
    }

    private float FindLargestSize(Vector2 size, bool wraps)
    {
        var (low, high) = (MinSize, Size);
        while (high - low > 0.5f)
        {
            shownSize = (low + high) * 0.5f;
            Break(size, wraps);
            if (Fits(size)) low = shownSize;
            else high = shownSize;
        }
        return low;
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        isStale = true;
        naturalWidth.For = naturalHeight.For = float.NaN;
        if (HasObject && Object.Rect is { } rect && (rect.FitsContent(0) || rect.FitsContent(1))) rect.MarkLayout();
    }
}
