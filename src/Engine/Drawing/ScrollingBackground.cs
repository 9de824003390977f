using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A repeating sprite, such as a starry sky, that scrolls endlessly inside a fixed area.</summary>
public sealed class ScrollingBackground : Renderer
{
    public Sprite? Sprite { get; set; }
    public Color Color { get; set; } = Color.White;

    /// <summary>Width and height of the area in units. The object is at its centre.</summary>
    public Vector2 Size { get; set; } = new(7.2f, Camera.PlayHeight);

    /// <summary>Number of repetitions across the area in each direction.</summary>
    public Vector2 Tiling { get; set; } = Vector2.One;

    /// <summary>Scroll offset, as a multiple of the sprite's size. An increasing y moves the sprite down.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>Scroll speed in sprite sizes per second of game time.</summary>
    public Vector2 Speed { get; set; }

    /// <summary>True if the sprite also fills the letterbox bars around the game.</summary>
    public bool IsSky { get; init; }

    protected internal override void OnUpdate()
    {
        // Keep only the fraction: a growing offset would become imprecise and cause jitter after a few hours.
        var next = Offset + Speed * Time.Delta;
        Offset = new Vector2(GetFraction(next.X), GetFraction(next.Y));
    }

    protected internal override void Draw(DrawList list)
    {
        if (Sprite is not { } sprite || Tiling.X <= 0f || Tiling.Y <= 0f) return;
        if (IsSky) list.LetterboxSky = sprite;
        var tile = Size / Tiling;
        var corner = Size * -0.5f;
        var start = corner - new Vector2(GetFraction(Offset.X), GetFraction(Offset.Y)) * tile;
        var tint = Material.Tint(Color);
        ref readonly var world = ref Transform.World;
        for (var y = start.Y; y < corner.Y + Size.Y - 0.0001f; y += tile.Y)
            for (var x = start.X; x < corner.X + Size.X - 0.0001f; x += tile.X)
            {
                var position = new Vector2(x, y);
                var min = Vector2.Max(position, corner);
                var max = Vector2.Min(position + tile, corner + Size);
                var uvPerUnit = (sprite.UvMax - sprite.UvMin) / tile;
                list.Quad(sprite.Texture, Material, world, min, max,
                    sprite.UvMin + (min - position) * uvPerUnit, sprite.UvMin + (max - position) * uvPerUnit, tint);
            }
    }

    private static float GetFraction(float offset) => offset - MathF.Floor(offset);
}
