using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Side from which a partly filled image is filled, or the direction of rotation for a radial fill.</summary>
public enum FillFrom
{
    Left,
    Right,
    Bottom,
    Top,

    /// <summary>Fills clockwise around the centre, starting at the top.</summary>
    Clock,

    CounterClock,
}

/// <summary>Fills a rectangle, or a part of it, with a sprite or plain colour.</summary>
internal readonly ref struct Brush
{
    private readonly DrawList list;
    private readonly ref readonly Matrix3x2 world;
    private readonly Texture texture;
    private readonly Material material;
    private readonly Vector4 tint;
    private readonly Rect area;
    private readonly Rect filled;

    // Filled fraction of a full turn, negative if counter-clockwise. 1 if the fill is not radial.
    private readonly float turnFraction;

    public Brush(DrawList list, in Matrix3x2 world, Texture texture, Material material, Vector4 tint, in Rect area, float fill = 1f,
        FillFrom from = FillFrom.Left)
    {
        this.list = list;
        this.world = ref world;
        (this.texture, this.material, this.tint, this.area) = (texture, material, tint, area);
        turnFraction = fill >= 1f ? 1f : from switch { FillFrom.Clock => fill, FillFrom.CounterClock => -fill, _ => 1f };
        filled = fill >= 1f ? area : from switch
        {
            FillFrom.Left => area with { Max = new Vector2(area.Min.X + area.Width * fill, area.Max.Y) },
            FillFrom.Right => area with { Min = new Vector2(area.Max.X - area.Width * fill, area.Min.Y) },
            FillFrom.Bottom => area with { Max = new Vector2(area.Max.X, area.Min.Y + area.Height * fill) },
            FillFrom.Top => area with { Min = new Vector2(area.Min.X, area.Max.Y - area.Height * fill) },
            _ => area,
        };
    }

    /// <summary>Draws a nine-slice sprite. The scale is the size of one sprite pixel in local units.</summary>
    public void DrawSliced(Sprite sprite, float scale)
    {
        var border = sprite.Border * scale;
        var natural = sprite.PixelSize * scale;
        // If the area is smaller than the sprite, shrink all borders by the same factor, so that corners stay round.
        var borderScale = MathF.Min(area.Width / natural.X, area.Height / natural.Y);
        // Only a bar, which has borders just at its two ends, also enlarges them, because a thicker bar needs larger round ends.
        if (border.X + border.Z > 0f && border.Y + border.W > 0f) borderScale = MathF.Min(borderScale, 1f);
        var uv = (sprite.UvMax - sprite.UvMin) / natural;
        ReadOnlySpan<float> x = [area.Min.X, area.Min.X + border.X * borderScale, area.Max.X - border.Z * borderScale, area.Max.X];
        ReadOnlySpan<float> y = [area.Min.Y, area.Min.Y + border.Y * borderScale, area.Max.Y - border.W * borderScale, area.Max.Y];
        ReadOnlySpan<float> u = [sprite.UvMin.X, sprite.UvMin.X + border.X * uv.X, sprite.UvMax.X - border.Z * uv.X, sprite.UvMax.X];
        ReadOnlySpan<float> v = [sprite.UvMin.Y, sprite.UvMin.Y + border.Y * uv.Y, sprite.UvMax.Y - border.W * uv.Y, sprite.UvMax.Y];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                DrawPiece(new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1]), new Vector2(u[column], v[row]),
                    new Vector2(u[column + 1], v[row + 1]));
    }

    /// <summary>Fills the area with scaled copies of the sprite, starting at the area's lower left corner.</summary>
    public void DrawTiled(Sprite sprite, float scale)
    {
        if (!(sprite.PixelSize.X >= 1f && sprite.PixelSize.Y >= 1f)) return;
        var tile = sprite.PixelSize * scale;
        for (var y = area.Min.Y; y < area.Max.Y; y += tile.Y)
            for (var x = area.Min.X; x < area.Max.X; x += tile.X)
            {
                var min = new Vector2(x, y);
                var max = Vector2.Min(min + tile, area.Max);
                DrawPiece(min, max, sprite.UvMin, sprite.UvMin + (max - min) / tile * (sprite.UvMax - sprite.UvMin));
            }
    }

    public void DrawPiece(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax)
    {
        if (max.X - min.X <= 0f || max.Y - min.Y <= 0f) return;
        if (turnFraction != 1f)
        {
            DrawSector(min, max, uvMin, uvMax);
            return;
        }
        var (from, to) = (Vector2.Max(min, filled.Min), Vector2.Min(max, filled.Max));
        if (from.X >= to.X || from.Y >= to.Y) return;
        var uv = (uvMax - uvMin) / (max - min);
        list.Quad(texture, material, world, from, to, uvMin + (from - min) * uv, uvMax - (max - to) * uv, tint);
    }

    /// <summary>Draws the part of a rectangle that is inside the radial fill, as a fan of triangles.</summary>
    private void DrawSector(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax)
    {
        Span<Vector2> corners = [min, new Vector2(min.X, max.Y), max, new Vector2(max.X, min.Y)];
        // A radial fill is centred on the whole image, not on the part that is drawn here.
        var middle = area.Center;
        var filledFraction = MathF.Abs(turnFraction);
        var direction = MathF.Sign(turnFraction);
        Span<Vector2> shape = stackalloc Vector2[8];
        Span<Vector2> clipped = stackalloc Vector2[8];
        for (var half = 0; half < 2; half++)
        {
            // Two lines can clip a sector of up to half a turn, because it is convex. Draw a larger sector in two halves.
            var fraction = Math.Clamp(filledFraction * 2f - half, 0f, 1f);
            if (fraction <= 0f) return;
            var start = half * MathF.PI;
            var end = start + fraction * MathF.PI;
            corners.CopyTo(shape);
            var count = ClipPolygon(shape[..4], clipped, middle, GetHandNormal(start, direction));
            if (fraction < 1f) count = ClipPolygon(clipped[..count], shape, middle, -GetHandNormal(end, direction));
            else clipped[..count].CopyTo(shape);
            for (var i = 1; i + 1 < count; i += 2)
            {
                ReadOnlySpan<Vector2> quad = [shape[0], shape[i], shape[i + 1], shape[Math.Min(i + 2, count - 1)]];
                var v = list.Add(texture, material);
                for (var j = 0; j < 4; j++)
                {
                    var uv = uvMin + (quad[j] - min) / (max - min) * (uvMax - uvMin);
                    v[j] = new Vertex { Position = Vector2.Transform(quad[j], world), Uv = uv, Tint = tint };
                }
            }
        }
    }

    /// <summary>Returns the direction in which a radial fill's edge moves as the fill grows.</summary>
    /// <param name="angle">Radians from the top, in the direction of the fill.</param>
    /// <param name="direction">1 for clockwise fills, -1 for counter-clockwise ones.</param>
    private static Vector2 GetHandNormal(float angle, int direction)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(cos * direction, -sin);
    }

    /// <summary>Clips a polygon at a line, keeping the side that the normal points to. Returns the corner count.</summary>
    private static int ClipPolygon(ReadOnlySpan<Vector2> shape, Span<Vector2> into, Vector2 through, Vector2 normal)
    {
        var count = 0;
        for (var i = 0; i < shape.Length; i++)
        {
            var (a, b) = (shape[i], shape[(i + 1) % shape.Length]);
            var (da, db) = (Vector2.Dot(a - through, normal), Vector2.Dot(b - through, normal));
            if (da >= 0f) into[count++] = a;
            if (da >= 0f != db >= 0f) into[count++] = a + (b - a) * (da / (da - db));
        }
        return count;
    }
}
