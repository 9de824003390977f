using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A picture that repeats and moves through its frame, for endless space.</summary>
public sealed class ScrollingBackground : Renderer
{
    public Sprite? Sprite { get; set; }
    public Color Color { get; set; } = Color.White;

    /// <summary>The frame's size in units, around the object.</summary>
    public Vector2 Size { get; set; } = new(7.2f, Camera.PlayHeight);

    /// <summary>How many pictures the frame shows side by side.</summary>
    public Vector2 Tiling { get; set; } = Vector2.One;

    /// <summary>How far the frame has moved over the picture, in pictures; growing y lets it fall.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>Pictures a second of game time.</summary>
    public Vector2 Speed { get; set; }

    /// <summary>It goes on around the game's picture, where the window has another shape.</summary>
    public bool IsSky { get; init; }

    protected internal override void OnUpdate()
    {
        // Whole pictures look alike, and a number that only grew would tremble after hours.
        var next = Offset + Speed * Time.Delta;
        Offset = new Vector2(Part(next.X), Part(next.Y));
    }

    protected internal override void Draw(DrawList list)
    {
        if (Sprite is not { } sprite || Tiling.X <= 0f || Tiling.Y <= 0f) return;
        if (IsSky) list.Surroundings = sprite;
        var tile = Size / Tiling;
        var corner = Size * -0.5f;
        var start = corner - new Vector2(Part(Offset.X), Part(Offset.Y)) * tile;
        var tint = Material.Tint(Color);
        ref readonly var place = ref Transform.World;
        for (var y = start.Y; y < corner.Y + Size.Y - 0.0001f; y += tile.Y)
            for (var x = start.X; x < corner.X + Size.X - 0.0001f; x += tile.X)
            {
                var at = new Vector2(x, y);
                var min = Vector2.Max(at, corner);
                var max = Vector2.Min(at + tile, corner + Size);
                var uvPerUnit = (sprite.UvMax - sprite.UvMin) / tile;
                list.Quad(sprite.Texture, Material, place, min, max, sprite.UvMin + (min - at) * uvPerUnit, sprite.UvMin + (max - at) * uvPerUnit, tint);
            }
    }

    private static float Part(float offset) => offset - MathF.Floor(offset);
}
