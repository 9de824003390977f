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

    /// <summary>It stands in for a picture that is missing.</summary>
    public bool IsPlaceholder { get; init; }

    /// <summary>In world units.</summary>
    public Vector2 Size => PixelSize / Picture.PixelsPerUnit;

    /// <summary>Cuts a sheet into its frames, row after row from the upper left.</summary>
    public Sprite[] Cut(int columns, int rows)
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
        PixelSize = target.PartOfScreen > 0f ? Picture.ReferenceSize * target.PartOfScreen : new Vector2(target.Width, target.Height),
        UvMin = Vector2.Zero,
        UvMax = Vector2.One,
    };

    public override string ToString() => Name;
}

/// <summary>Ways to put a sprite into a rectangle.</summary>
public static class SpriteDrawing
{
    /// <summary>Stretches the whole sprite over the area.</summary>
    public static void Sprite(this DrawList list, Sprite sprite, Material material, in Matrix3x2 place, in Rect area, in Color color) =>
        list.Quad(sprite.Texture, material, place, area.Min, area.Max, sprite.UvMin, sprite.UvMax, material.Tint(color));

    /// <summary>Stretches only what is inside the sprite's border. <paramref name="unitsPerPixel"/> is the size of a reference pixel in the space of <paramref name="place"/>.</summary>
    public static void SpriteSliced(this DrawList list, Sprite sprite, Material material, in Matrix3x2 place, in Rect area, in Color color, float unitsPerPixel = 1f, bool fillCenter = true)
    {
        var border = sprite.Border * unitsPerPixel;
        var size = area.Size;
        // Borders that don't fit shrink together.
        var shrinkX = border.X + border.Z > size.X ? size.X / (border.X + border.Z) : 1f;
        var shrinkY = border.Y + border.W > size.Y ? size.Y / (border.Y + border.W) : 1f;
        var uvPerPixel = (sprite.UvMax - sprite.UvMin) / sprite.PixelSize;

        Span<float> x = [area.Min.X, area.Min.X + border.X * shrinkX, area.Max.X - border.Z * shrinkX, area.Max.X];
        Span<float> y = [area.Min.Y, area.Min.Y + border.Y * shrinkY, area.Max.Y - border.W * shrinkY, area.Max.Y];
        Span<float> u = [sprite.UvMin.X, sprite.UvMin.X + sprite.Border.X * uvPerPixel.X, sprite.UvMax.X - sprite.Border.Z * uvPerPixel.X, sprite.UvMax.X];
        Span<float> v = [sprite.UvMin.Y, sprite.UvMin.Y + sprite.Border.Y * uvPerPixel.Y, sprite.UvMax.Y - sprite.Border.W * uvPerPixel.Y, sprite.UvMax.Y];
        var tint = material.Tint(color);
        for (var row = 0; row < 3; row++)
        for (var column = 0; column < 3; column++)
        {
            if (x[column + 1] <= x[column] || y[row + 1] <= y[row] || !fillCenter && row == 1 && column == 1) continue;
            list.Quad(sprite.Texture, material, place,
                new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1]),
                new Vector2(u[column], v[row]), new Vector2(u[column + 1], v[row + 1]), tint);
        }
    }

    /// <summary>Repeats the sprite at this size from the lower left corner on, cut off at the area's edge.</summary>
    public static void SpriteTiled(this DrawList list, Sprite sprite, Material material, in Matrix3x2 place, in Rect area, in Color color, Vector2 tile)
    {
        if (!(tile.X > 0f && tile.Y > 0f)) return;
        var tint = material.Tint(color);
        var uvPerUnit = (sprite.UvMax - sprite.UvMin) / tile;
        for (var y = area.Min.Y; y < area.Max.Y; y += tile.Y)
        for (var x = area.Min.X; x < area.Max.X; x += tile.X)
        {
            var min = new Vector2(x, y);
            var max = Vector2.Min(min + tile, area.Max);
            list.Quad(sprite.Texture, material, place, min, max, sprite.UvMin, sprite.UvMin + (max - min) * uvPerUnit, tint);
        }
    }
}
