using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A picture or a part of one, with its size, its pivot and the border that keeps its size when it is stretched.</summary>
public sealed class Sprite
{
    public required string Name { get; init; }
    public required Texture Texture { get; init; }

    /// <summary>In reference pixels, as it was drawn.</summary>
    public required Vector2 PixelSize { get; init; }

    /// <summary>Texture coordinates of the lower left and the upper right corner.</summary>
    public Vector2 UvMin { get; init; } = new(0f, 1f);
    public Vector2 UvMax { get; init; } = new(1f, 0f);

    /// <summary>The point that stands on the object's place, from the lower left corner (0, 0) to the upper right one (1, 1).</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    /// <summary>Left, bottom, right and top border in reference pixels.</summary>
    public Vector4 Border { get; init; }

    /// <summary>Nothing shines through it anywhere.</summary>
    public bool IsOpaque { get; init; }

    /// <summary>It stands in for a picture that is missing.</summary>
    public bool IsPlaceholder { get; init; }

    /// <summary>In world units.</summary>
    public Vector2 Size => PixelSize / FrameRenderer.PixelsPerUnit;

    /// <summary>Cuts a sheet into its frames, row after row from the upper left.</summary>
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

    /// <summary>A sprite that shows what was drawn into a target.</summary>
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
