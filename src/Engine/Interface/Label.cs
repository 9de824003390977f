using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Shows text with rich-text tags and an outline.</summary>
public sealed class Label : Graphic, IContent
{
    private static readonly Color Navy = Color.Hex("#0a1030");

    /// <summary>Text stays on one line unless that shrinks its font below this fraction of the wrapped text's font size.</summary>
    private const float SingleLinePreference = 0.75f;

    private readonly TextLayout layout = new();
    private Vector2 laidOutSize = new(float.NaN);
    private bool isStale = true;
    private float shownSize;

    // Cached size of the text for one available width, because wrapping depends on that width. NaN to measure again.
    private (float AvailableWidth, float Size) naturalWidth = (float.NaN, 0f);
    private (float AvailableWidth, float Size) naturalHeight = (float.NaN, 0f);

    /// <summary>
    /// The text. May contain the tags &lt;color=#ffcc00&gt;, &lt;size=30&gt;, &lt;size=80%&gt;, &lt;b&gt;, &lt;sprite=name&gt; and &lt;br&gt;.
    /// </summary>
    public string Text { get; set => SetAndInvalidate(ref field, value ?? ""); } = "";

    /// <summary>True to apply tags, false to show them as plain text.</summary>
    public bool IsRich { get; set => SetAndInvalidate(ref field, value); } = true;

    public Font Font { get; set => SetAndInvalidate(ref field, value); } = Font.Heavy;

    public float Size { get; set => SetAndInvalidate(ref field, value); } = 30f;

    /// <summary>Minimum size to which the text shrinks if it does not fit its rectangle. 0 disables shrinking.</summary>
    public float MinSize { get; set => SetAndInvalidate(ref field, value); }

    /// <summary>True to wrap lines at the width of the rectangle.</summary>
    public bool Wraps { get; set => SetAndInvalidate(ref field, value); } = true;

    public Align Align { get; set => SetAndInvalidate(ref field, value); }

    /// <summary>Line spacing as a fraction of the font's own.</summary>
    public float LineSpacing { get; set => SetAndInvalidate(ref field, value); } = 0.9f;

    public Color OutlineColor { get; set; } = Navy;

    /// <summary>Width of the outline in reference pixels. It shrinks together with the text.</summary>
    public float OutlineWidth { get; set; }

    /// <summary>
    /// Colour at the baseline, for text with a vertical gradient. <see cref="Graphic.Color"/> is then the colour at the top of the capital letters.
    /// </summary>
    public Color? BaselineColor { get; set; }

    /// <summary>Distance in reference pixels by which a copy of the outline is drawn lower, as a shadow. It shrinks together with the text.</summary>
    public float ShadowDepth { get; set; }

    /// <summary>Called after the characters have been positioned, so that effects can move them.</summary>
    public Action<Label>? LaidOut { get; set => SetAndInvalidate(ref field, value); }

    /// <summary>Requests a new layout, for example after the settings of a text effect have changed.</summary>
    public void RequestLayout() => isStale = true;

    /// <summary>The positioned characters. Effects can move and rotate them.</summary>
    public Span<LabelGlyph> Glyphs
    {
        get
        {
            UpdateLayout();
            return layout.Glyphs;
        }
    }

    /// <summary>Text size after the text has been shrunk to fit the label's rectangle.</summary>
    public float ShownSize
    {
        get
        {
            UpdateLayout();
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
        // Measure the width without a limit, and the height at the element's current width.
        var width = axis == 1 ? Rect.Width : float.PositiveInfinity;
        ref var cached = ref axis == 0 ? ref naturalWidth : ref naturalHeight;
        if (cached.AvailableWidth == width) return cached.Size;
        isStale = true;
        shownSize = Size;
        var availableSize = new Vector2(width, float.PositiveInfinity);
        Break(availableSize);
        if (axis == 1 && !Fits(availableSize)) Shrink(availableSize);
        cached = (width, MathF.Ceiling(layout.Size[axis]));
        return cached.Size;
    }

    bool IContent.CanShrink(int axis) => axis == 0 || ShrinksToFit;

    private bool ShrinksToFit => MinSize > 0f && MinSize < Size;

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        if (Text.Length == 0) return;
        UpdateLayout();
        var material = Material ?? Material.Default;
        var shown = GetTint(alpha);
        if (shown.A <= 0f) return;
        // All outlines are drawn first, so that none covers the neighbouring character.
        if (OutlineWidth > 0f)
        {
            var (outline, width) = (OutlineColor with { A = OutlineColor.A * shown.A }, OutlineWidth * shownSize / Size);
            if (ShadowDepth > 0f)
                Draw(list, Matrix3x2.CreateTranslation(0f, -ShadowDepth * shownSize / Size) * place, material, outline, width);
            Draw(list, place, material, outline, width);
        }
        Draw(list, place, material, shown, 0f);
    }

    private void Draw(DrawList list, in Matrix3x2 place, Material material, in Color color, float grow)
    {
        var tint = material.Tint(color);
        foreach (ref var glyph in layout.Glyphs)
        {
            if (!glyph.IsVisible) continue;
            var rotated = glyph.Angle == 0f ? place : Matrix3x2.CreateRotation(glyph.Angle * (MathF.PI / 180f), glyph.Middle + glyph.Offset) * place;
            Draw(list, rotated, material, glyph, tint, color, grow);
        }
    }

    private void Draw(DrawList list, in Matrix3x2 place, Material material, in LabelGlyph glyph, Vector4 tint, in Color color, float grow)
    {
        var position = glyph.Pen + glyph.Offset;
        if (glyph.Sprite is { } sprite)
        {
            if (grow > 0f) return;
            var height = glyph.Width * sprite.PixelSize.Y / MathF.Max(1f, sprite.PixelSize.X);
            // Centres the sprite vertically between the baseline and the top of the capital letters.
            var bottom = position.Y + (Font.Heavy.CapHeight * glyph.Size - height) * 0.5f;
            list.Sprite(sprite, material, place, new Rect(position.X, bottom, glyph.Width, height), new Color(1f, 1f, 1f, color.A));
            return;
        }
        if (grow == 0f && glyph.HasTint) tint = material.Tint(new Color(glyph.Tint.X, glyph.Tint.Y, glyph.Tint.Z, glyph.Tint.W * color.A));
        var font = glyph.Font!;
        var page = glyph.Glyph.UvMin == glyph.Glyph.UvMax ? Texture.White : font.Texture;
        var growth = MathF.Min(grow / glyph.Size / font.Reach, 1f) * 0.5f;
        var quad = list.Add(page, material);
        DrawList.Fill(quad, place, position + glyph.Glyph.Area.Min * glyph.Size, position + glyph.Glyph.Area.Max * glyph.Size,
            glyph.Glyph.UvMin, glyph.Glyph.UvMax, tint, growth);
        if (grow > 0f || glyph.HasTint || BaselineColor is not { } baseline) return;
        // The quad extends beyond the capital letters, so its corners continue the gradient.
        var baselineTint = material.Tint(baseline * Shade with { A = baseline.A * color.A });
        quad[0].Tint = quad[3].Tint = Vector4.Lerp(baselineTint, tint, glyph.Glyph.Area.Min.Y / font.CapHeight);
        quad[1].Tint = quad[2].Tint = Vector4.Lerp(baselineTint, tint, glyph.Glyph.Area.Max.Y / font.CapHeight);
    }

    private void UpdateLayout()
    {
        var size = Rect.Size;
        if (!isStale && size == laidOutSize) return;
        isStale = false;
        laidOutSize = size;
        shownSize = Size;
        Break(size);
        if (!Fits(size)) Shrink(size);
        layout.PositionLines(new Rect(Rect.Min, Rect.Max), Align.Fraction(), Font, LineSpacing);
        LaidOut?.Invoke(this);
    }

    private void Break(Vector2 size) => Break(size, Wraps);

    private void Break(Vector2 size, bool wraps) =>
        layout.BreakLines(Text, IsRich, Font, shownSize, wraps ? size.X : float.PositiveInfinity, LineSpacing);

    private bool Fits(Vector2 size) => !layout.SplitsWords && layout.Size.X <= size.X + 0.5f && layout.Size.Y <= size.Y + 0.5f;

    /// <summary>If the text may shrink, applies the largest size that fits, to within half a pixel.</summary>
    private void Shrink(Vector2 size)
    {
        if (!ShrinksToFit) return;
        var lacksHeight = Wraps && !layout.SplitsWords;
        var largest = FindLargestSize(size, Wraps);
        if (lacksHeight && FindLargestSize(size, wraps: false) is var single && single >= largest * SingleLinePreference)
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

    private void SetAndInvalidate<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        isStale = true;
        naturalWidth.AvailableWidth = naturalHeight.AvailableWidth = float.NaN;
        if (HasObject && Object.Rect is { } rect && (rect.FitsContent(0) || rect.FitsContent(1))) rect.MarkLayout();
    }
}
