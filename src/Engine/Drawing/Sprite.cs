using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>An image or a part of one, with its size, pivot and nine-slice border.</summary>
public sealed class Sprite
{
    public required string Name { get; init; }
    public required Texture Texture { get; init; }

    /// <summary>Size in reference pixels.</summary>
    public required Vector2 PixelSize { get; init; }

    /// <summary>Texture coordinates of the lower left corner. <see cref="UvMax"/> is the upper right one.</summary>
    public Vector2 UvMin { get; init; } = new(0f, 1f);
    public Vector2 UvMax { get; init; } = new(1f, 0f);

    /// <summary>Point of the sprite that lies at the object's position, from (0, 0) at the lower left to (1, 1).</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    /// <summary>Width of the left, bottom, right and top border in reference pixels, for nine-slicing.</summary>
    public Vector4 Border { get; init; }

    /// <summary>True if every pixel is fully opaque.</summary>
    public bool IsOpaque { get; init; }

    /// <summary>True if this is the placeholder for a missing sprite.</summary>
    public bool IsPlaceholder { get; init; }

    /// <summary>Size in world units.</summary>
    public Vector2 Size => PixelSize / FrameRenderer.PixelsPerUnit;

    /// <summary>Splits a sprite sheet into its frames, row by row from the upper left.</summary>
    public Sprite[] Slice(int columns, int rows)
    {
        var frames = new Sprite[columns * rows];
        var step = (UvMax - UvMin) / new Vector2(columns, rows);
        for (var i = 0; i < frames.Length; i++)
        {
            var corner = UvMin + step * new Vector2(i % columns, rows - 1 - i / columns);
            frames[i] = new Sprite
            {
                Name = $"{Name}/{i}",
                Texture = Texture,
                PixelSize = PixelSize / new Vector2(columns, rows),
                UvMin = corner,
                UvMax = corner + step,
                Pivot = Pivot,
                IsPlaceholder = IsPlaceholder,
            };
        }
        return frames;
    }

    /// <summary>Returns a sprite that shows the content of a render target.</summary>
    public static Sprite Of(RenderTarget target) => new()
    {
        Name = "target",
        Texture = target,
        PixelSize = target.ScreenFraction > 0f ? FrameRenderer.ReferenceSize * target.ScreenFraction : new Vector2(target.Width, target.Height),
        UvMin = Vector2.Zero,
        UvMax = Vector2.One,
    };

    public override string ToString() => Name;
}
