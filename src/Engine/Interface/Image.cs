using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Shows a sprite, or a plain rectangle if no sprite is set. Sprites with a border are drawn as nine-slices.</summary>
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

    /// <summary>Sprite that temporarily replaces <see cref="Sprite"/>, for example while a button is pressed.</summary>
    public Sprite? OverrideSprite { get; set; }

    /// <summary>True to fit the sprite into the rectangle without distorting it.</summary>
    public bool KeepsAspect { get; set; }

    /// <summary>True to repeat the sprite at its own size instead of stretching it.</summary>
    public bool Tiled { get; set; }

    /// <summary>True if the image is a sky background, which also fills the letterbox bars once it is more than half opaque.</summary>
    public bool IsSky { get; init; }

    /// <summary>Visible fraction of the image, from 0 to 1.</summary>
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
        var tint = (Material ?? Material.Default).Tint(GetTint(alpha));
        if (fill <= 0f || tint == Vector4.Zero) return;
        if (IsSky && tint.W > 0.5f) list.LetterboxSky = sprite;
        var area = new Rect(Rect.Min, Rect.Max);
        var shownSprite = OverrideSprite ?? sprite;
        if (KeepsAspect && shownSprite is not null) area = FitAspect(area, shownSprite.PixelSize);
        var first = list.QuadCount;
        var brush = new Brush(list, place, shownSprite?.Texture ?? Texture.White, Material ?? Material.Default, tint, area, fill, FillFrom);
        if (shownSprite is null) brush.DrawPiece(area.Min, area.Max, Vector2.Zero, Vector2.One);
        else if (Tiled) brush.DrawTiled(shownSprite, 1f);
        else if (shownSprite.Border != Vector4.Zero) brush.DrawSliced(shownSprite, 1f);
        else brush.DrawPiece(area.Min, area.Max, shownSprite.UvMin, shownSprite.UvMax);
        if (shownSprite is null or { IsOpaque: true }) list.MarkOpaque(first);
    }

    private static Rect FitAspect(in Rect area, Vector2 spriteSize)
    {
        if (spriteSize.X <= 0f || spriteSize.Y <= 0f) return area;
        var half = spriteSize * (MathF.Min(area.Width / spriteSize.X, area.Height / spriteSize.Y) * 0.5f);
        return new Rect(area.Center - half, area.Center + half);
    }
}
