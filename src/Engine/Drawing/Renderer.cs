using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A component that is drawn. Renderers are sorted by layer, order and material, then by when they were enabled.</summary>
public abstract class Renderer : Component
{
    internal int DrawSlot = -1;

    public int SortingLayer { get; set; }
    public int Order { get; set; }
    public Material Material { get; set; } = Material.Default;

    /// <summary>True if the component is fixed to the screen, in front of everything that cameras show.</summary>
    protected internal virtual bool IsOnScreen => false;

    /// <summary>Adds the component's quads to the frame's draw list.</summary>
    protected internal abstract void Draw(DrawList list);
}

public enum SpriteFit
{
    /// <summary>Shows the whole sprite, stretched if the renderer has a size.</summary>
    Whole,

    /// <summary>Nine-slice: the sprite's border keeps its size.</summary>
    Sliced,

    /// <summary>Repeats the sprite at its own size.</summary>
    Tiled,
}

/// <summary>Draws a sprite at its object's position.</summary>
public sealed class SpriteRenderer : Renderer, IFadable
{
    public Sprite? Sprite { get; set; }

    /// <summary>Colour that tints the sprite. An alpha above 1 makes translucent parts more opaque.</summary>
    public Color Color { get; set; } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    public bool FlipX { get; set; }
    public bool FlipY { get; set; }
    public SpriteFit Fit { get; set; }

    /// <summary>Size in world units. Null for the sprite's own size.</summary>
    public Vector2? Size { get; set; }

    protected internal override void Draw(DrawList list)
    {
        if (Sprite is not { } sprite) return;
        var size = Size ?? sprite.Size;
        var min = -sprite.Pivot * size;
        var max = min + size;
        ref readonly var world = ref Transform.World;
        if (Fit == SpriteFit.Whole)
        {
            // Mirror the corners, so that a flipped sprite still rotates around its pivot.
            if (FlipX) (min.X, max.X) = (-min.X, -max.X);
            if (FlipY) (min.Y, max.Y) = (-min.Y, -max.Y);
            list.Quad(sprite.Texture, Material, world, min, max, sprite.UvMin, sprite.UvMax, Material.Tint(Color));
            return;
        }
        var flipped = FlipX || FlipY ? Matrix3x2.CreateScale(FlipX ? -1f : 1f, FlipY ? -1f : 1f) * world : world;
        var brush = new Brush(list, flipped, sprite.Texture, Material, Material.Tint(Color), new Rect(min, max));
        if (Fit == SpriteFit.Sliced) brush.DrawSliced(sprite, 1f / FrameRenderer.PixelsPerUnit);
        else brush.DrawTiled(sprite, 1f / FrameRenderer.PixelsPerUnit);
    }
}
