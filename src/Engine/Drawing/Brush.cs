using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>From which side an image is filled when its fill amount is below 1.</summary>
public enum FillFrom
{
    Left,
    Right,
    Bottom,
    Top,

    /// <summary>Around the middle, clockwise from the top.</summary>
    Clock,

    CounterClock,
}

/// <summary>Fills a rectangle with a picture, in the world or on a canvas; each piece is cut off where the fill ends.</summary>
internal readonly ref struct Brush
{
    private readonly DrawList list;
    private readonly ref readonly Matrix3x2 place;
    private readonly Texture texture;
    private readonly Material material;
    private readonly Vector4 tint;
    private readonly Rect area;
    private readonly Rect filled;

    // Of a whole turn, negative against the clock; 1 where nothing is cut off by the hand.
    private readonly float turn;

    public Brush(DrawList list, in Matrix3x2 place, Texture texture, Material material, Vector4 tint, in Rect area, float fill = 1f,
        FillFrom from = FillFrom.Left)
    {
        this.list = list;
        this.place = ref place;
        (this.texture, this.material, this.tint, this.area) = (texture, material, tint, area);
        turn = fill >= 1f ? 1f : from switch { FillFrom.Clock => fill, FillFrom.CounterClock => -fill, _ => 1f };
        filled = fill >= 1f ? area : from switch
        {
            FillFrom.Left => area with { Max = new Vector2(area.Min.X + area.Width * fill, area.Max.Y) },
            FillFrom.Right => area with { Min = new Vector2(area.Max.X - area.Width * fill, area.Min.Y) },
            FillFrom.Bottom => area with { Max = new Vector2(area.Max.X, area.Min.Y + area.Height * fill) },
            FillFrom.Top => area with { Min = new Vector2(area.Min.X, area.Max.Y - area.Height * fill) },
            _ => area,
        };
    }

    /// <summary>Stretches only what is inside the border. The scale is the size of a reference pixel.</summary>
    public void Slices(Sprite sprite, float scale)
    {
        var border = sprite.Border * scale;
        var natural = sprite.PixelSize * scale;
        // Where there is less room than the picture needs, all of it shrinks alike: round corners stay round.
        var shrink = 1f;
        if (border.X + border.Z > 0f) shrink = MathF.Min(shrink, area.Width / natural.X);
        if (border.Y + border.W > 0f) shrink = MathF.Min(shrink, area.Height / natural.Y);
        var uv = (sprite.UvMax - sprite.UvMin) / natural;
        ReadOnlySpan<float> x = [area.Min.X, area.Min.X + border.X * shrink, area.Max.X - border.Z * shrink, area.Max.X];
        ReadOnlySpan<float> y = [area.Min.Y, area.Min.Y + border.Y * shrink, area.Max.Y - border.W * shrink, area.Max.Y];
        ReadOnlySpan<float> u = [sprite.UvMin.X, sprite.UvMin.X + border.X * uv.X, sprite.UvMax.X - border.Z * uv.X, sprite.UvMax.X];
        ReadOnlySpan<float> v = [sprite.UvMin.Y, sprite.UvMin.Y + border.Y * uv.Y, sprite.UvMax.Y - border.W * uv.Y, sprite.UvMax.Y];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                Piece(new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1]), new Vector2(u[column], v[row]),
                    new Vector2(u[column + 1], v[row + 1]));
    }

    /// <summary>Repeats the picture at its own size, from the lower left corner on.</summary>
    public void Tiles(Sprite sprite, float scale)
    {
        if (!(sprite.PixelSize.X >= 1f && sprite.PixelSize.Y >= 1f)) return;
        var tile = sprite.PixelSize * scale;
        for (var y = area.Min.Y; y < area.Max.Y; y += tile.Y)
            for (var x = area.Min.X; x < area.Max.X; x += tile.X)
            {
                var min = new Vector2(x, y);
                var max = Vector2.Min(min + tile, area.Max);
                Piece(min, max, sprite.UvMin, sprite.UvMin + (max - min) / tile * (sprite.UvMax - sprite.UvMin));
            }
    }

    public void Piece(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax)
    {
        if (max.X - min.X <= 0f || max.Y - min.Y <= 0f) return;
        if (turn != 1f)
        {
            Sector(min, max, uvMin, uvMax);
            return;
        }
        var (from, to) = (Vector2.Max(min, filled.Min), Vector2.Min(max, filled.Max));
        if (from.X >= to.X || from.Y >= to.Y) return;
        var uv = (uvMax - uvMin) / (max - min);
        list.Quad(texture, material, place, from, to, uvMin + (from - min) * uv, uvMax - (max - to) * uv, tint);
    }

    /// <summary>The part of a piece that a clock's hand has passed: a fan of triangles around the middle of the whole picture.</summary>
    private void Sector(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax)
    {
        // Cutting the piece by the half planes of the start and the hand keeps this right for every piece of a picture with a border.
        Span<Vector2> corners = [min, new Vector2(min.X, max.Y), max, new Vector2(max.X, min.Y)];
        var middle = area.Center;
        var share = MathF.Abs(turn);
        var side = MathF.Sign(turn);
        Span<Vector2> shape = stackalloc Vector2[8];
        Span<Vector2> cut = stackalloc Vector2[8];
        for (var half = 0; half < 2; half++)
        {
            // Each half of the clock is convex, so two cuts do.
            var part = Math.Clamp(share * 2f - half, 0f, 1f);
            if (part <= 0f) return;
            var start = half * MathF.PI;
            var end = start + part * MathF.PI;
            corners.CopyTo(shape);
            var count = Cut(shape[..4], cut, middle, Hand(start, side));
            if (part < 1f) count = Cut(cut[..count], shape, middle, -Hand(end, side));
            else cut[..count].CopyTo(shape);
            for (var i = 1; i + 1 < count; i += 2)
            {
                ReadOnlySpan<Vector2> quad = [shape[0], shape[i], shape[i + 1], shape[Math.Min(i + 2, count - 1)]];
                var v = list.Add(texture, material);
                for (var j = 0; j < 4; j++)
                {
                    var uv = uvMin + (quad[j] - min) / (max - min) * (uvMax - uvMin);
                    v[j] = new Vertex { Position = Vector2.Transform(quad[j], place), Uv = uv, Tint = tint };
                }
            }
        }
    }

    /// <summary>Points ahead of the clock's hand at this angle from the top; with a side of -1 the clock is mirrored.</summary>
    private static Vector2 Hand(float angle, int side)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(cos * side, -sin);
    }

    /// <summary>Keeps what lies on the side of a line to which the normal points.</summary>
    private static int Cut(ReadOnlySpan<Vector2> shape, Span<Vector2> into, Vector2 through, Vector2 normal)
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
