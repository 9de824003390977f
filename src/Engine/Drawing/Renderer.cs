using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A component that can be seen. Drawn by sorting layer, order, then material; among equals the one switched on later lies above.</summary>
public abstract class Renderer : Component
{
    internal int DrawSlot = -1;

    public int SortingLayer { get; set; }
    public int Order { get; set; }
    public Material Material { get; set; } = Material.Default;

    /// <summary>Drawn after all cameras, as if one that never moves saw the play area around the origin.</summary>
    protected internal virtual bool IsOnScreen => false;

    /// <summary>Adds to the frame's picture what can be seen of this component.</summary>
    protected internal abstract void Draw(DrawList list);
}

public enum SpriteFit
{
    /// <summary>The whole sprite at its own size, or stretched to the size that was set.</summary>
    Whole,

    /// <summary>Its border keeps its size.</summary>
    Sliced,

    /// <summary>It repeats at its own size.</summary>
    Tiled,
}

/// <summary>Shows a sprite where its object stands.</summary>
public sealed class SpriteRenderer : Renderer, IFadable
{
    public Sprite? Sprite { get; set; }

    /// <summary>Multiplies the picture; an alpha above 1 makes its soft parts stronger.</summary>
    public Color Color { get; set; } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    public bool FlipX { get; set; }
    public bool FlipY { get; set; }
    public SpriteFit Fit { get; set; }

    /// <summary>In world units; none for the sprite's own size.</summary>
    public Vector2? Size { get; set; }

    protected internal override void Draw(DrawList list)
    {
        if (Sprite is not { } sprite) return;
        var size = Size ?? sprite.Size;
        var min = -sprite.Pivot * size;
        var max = min + size;
        ref readonly var place = ref Transform.World;
        if (Fit == SpriteFit.Whole)
        {
            // The corners change places, so that the flipped sprite turns about its pivot.
            if (FlipX) (min.X, max.X) = (-min.X, -max.X);
            if (FlipY) (min.Y, max.Y) = (-min.Y, -max.Y);
            list.Quad(sprite.Texture, Material, place, min, max, sprite.UvMin, sprite.UvMax, Material.Tint(Color));
            return;
        }
        var flipped = FlipX || FlipY ? Matrix3x2.CreateScale(FlipX ? -1f : 1f, FlipY ? -1f : 1f) * place : place;
        var brush = new Brush(list, flipped, sprite.Texture, Material, Material.Tint(Color), new Rect(min, max));
        if (Fit == SpriteFit.Sliced) brush.Slices(sprite, 1f / FrameRenderer.PixelsPerUnit);
        else brush.Tiles(sprite, 1f / FrameRenderer.PixelsPerUnit);
    }
}
