using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A picture, or a plain rectangle of colour when it has none. A picture with a border keeps that border when it is stretched.</summary>
public sealed class Image : Graphic, IContent
{
    private Sprite? sprite;

    public Image() => BlocksTouches = true;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (sprite == value) return;
            var resized = sprite?.PixelSize != value?.PixelSize;
            sprite = value;
            if (resized && HasObject) Object.Rect?.MarkLayout();
        }
    }

    /// <summary>Shown in the sprite's place while it is set: a pressed or selected look.</summary>
    public Sprite? OverrideSprite { get; set; }

    /// <summary>Fits the picture into the rectangle without distorting it.</summary>
    public bool KeepsAspect { get; set; }

    /// <summary>Repeats the picture at its own size instead of stretching it.</summary>
    public bool Tiled { get; set; }

    /// <summary>Once it covers what was there, it goes on around the game's picture, where the window has another shape.</summary>
    public bool IsSky { get; init; }

    /// <summary>How much of the picture shows, from 0 to 1.</summary>
    public float FillAmount { get; set; } = 1f;

    public FillFrom FillFrom { get; set; }

    protected internal override void OnEnabled()
    {
        Rect.Content ??= this;
        if (sprite is not null) Rect.MarkLayout();
    }

    protected internal override void OnDisabled()
    {
        if (Rect.Content == this) Rect.Content = null;
    }

    float IContent.NaturalSize(int axis) => sprite?.PixelSize[axis] ?? 0f;

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        var fill = Math.Clamp(FillAmount, 0f, 1f);
        var tint = (Material ?? Material.Default).Tint(Shown(alpha));
        if (fill <= 0f || tint == Vector4.Zero) return;
        if (IsSky && tint.W > 0.5f) list.Surroundings = sprite;
        var area = new Rect(Rect.Min, Rect.Max);
        var picture = OverrideSprite ?? sprite;
        if (KeepsAspect && picture is not null) area = Fitted(area, picture.PixelSize);
        var first = list.QuadCount;
        var brush = new Brush(list, place, picture?.Texture ?? Texture.White, Material ?? Material.Default, tint, area, fill, FillFrom);
        if (picture is null) brush.Piece(area.Min, area.Max, Vector2.Zero, Vector2.One);
        else if (Tiled) brush.Tiles(picture, 1f);
        else if (picture.Border != Vector4.Zero) brush.Slices(picture, 1f);
        else brush.Piece(area.Min, area.Max, picture.UvMin, picture.UvMax);
        if (picture is null or { IsOpaque: true }) list.MarkOpaque(first);
    }

    private static Rect Fitted(in Rect area, Vector2 natural)
    {
        if (natural.X <= 0f || natural.Y <= 0f) return area;
        var half = natural * (MathF.Min(area.Width / natural.X, area.Height / natural.Y) * 0.5f);
        return new Rect(area.Center - half, area.Center + half);
    }
}
