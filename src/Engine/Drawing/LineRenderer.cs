using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Draws a sprite along a list of points, with the sprite's lower edge at the first point.</summary>
public sealed class LineRenderer : Renderer
{
    private float[] lengths = new float[16];

    public List<Vector2> Points { get; } = [];

    /// <summary>True if the points are in world space instead of local space.</summary>
    public bool UsesWorldSpace { get; set; }

    /// <summary>True to connect the last point to the first.</summary>
    public bool Closed { get; set; }

    /// <summary>Width in units, as a curve from the first point to the last.</summary>
    public Curve Width { get; set; } = 0.1f;

    /// <summary>Scales the whole line's width without changing the <see cref="Width"/> curve.</summary>
    public float WidthFactor { get; set; } = 1f;

    public Gradient Color { get; set; } = Gradient.White;

    /// <summary>Sprite that is drawn along the line. Null for a band of plain colour.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>True to repeat the sprite with its own proportions instead of stretching it over the whole line.</summary>
    public bool Tiled { get; set; }

    /// <summary>Offset of the sprite along the line, as a multiple of the sprite's length.</summary>
    public float TextureOffset { get; set; }

    public void SetPoints(params ReadOnlySpan<Vector2> points)
    {
        Points.Clear();
        foreach (var point in points) Points.Add(point);
    }

    protected internal override void Draw(DrawList list) => Draw(list, UsesWorldSpace ? Matrix3x2.Identity : Transform.World);

    /// <summary>Draws the line with a different transform, for example on a canvas.</summary>
    public void Draw(DrawList list, in Matrix3x2 world)
    {
        var count = Points.Count + (Closed && Points.Count > 2 ? 1 : 0);
        if (count < 2) return;
        if (lengths.Length < count) lengths = new float[count * 2];
        lengths[0] = 0f;
        for (var i = 1; i < count; i++) lengths[i] = lengths[i - 1] + Vector2.Distance(Point(i), Point(i - 1));
        var total = lengths[count - 1];
        if (total <= 0f) return;

        var repeats = 1f;
        if (Tiled && Sprite is { } sprite) repeats = total / Math.Max(0.001f, sprite.Size.Y / sprite.Size.X * Width.At(0f) * WidthFactor);
        var pixel = 2f / FrameRenderer.ReferenceSize.Y / Math.Max(1e-6f,
            Vector2.TransformNormal(Vector2.TransformNormal(Vector2.UnitY, world), list.View).Length());
        var before = GetEdgeOffset(0, count, total);
        for (var i = 1; i < count; i++)
        {
            var after = GetEdgeOffset(i, count, total);
            DrawSegment(list, world, i, before, after, total, repeats, pixel);
            before = after;
        }
    }

    private Vector2 Point(int i) => Points[i == Points.Count ? 0 : i];

    /// <summary>Returns the offset from a point to the line's left edge, mitred at corners.</summary>
    private Vector2 GetEdgeOffset(int i, int count, float total)
    {
        var wraps = count > Points.Count;
        var before = i > 0 ? Point(i) - Point(i - 1) : wraps ? Point(0) - Point(count - 2) : Vector2.Zero;
        var after = i < count - 1 ? Point(i + 1) - Point(i) : wraps ? Point(1) - Point(0) : Vector2.Zero;
        var (a, b) = (before.Normalized, after.Normalized);
        if (a == Vector2.Zero) a = b;
        if (b == Vector2.Zero) b = a;
        var direction = (a + b).Normalized;
        if (direction == Vector2.Zero) direction = a;
        // Limits the mitre, which would become very long at a sharp corner.
        var mitre = Math.Min(1f / Math.Max(0.001f, Vector2.Dot(direction, a)), 2f);
        return new Vector2(-direction.Y, direction.X) * (Width.At(lengths[i] / total) * WidthFactor * 0.5f * mitre);
    }

    private void DrawSegment(DrawList list, in Matrix3x2 world, int i, Vector2 sideBefore, Vector2 sideAfter, float total, float repeats, float pixel)
    {
        var (from, to) = (Point(i - 1), Point(i));
        var (start, length) = (lengths[i - 1], lengths[i] - lengths[i - 1]);
        // Skip invisible segments. The sprite keeps its proportions, so on a line without width it would repeat thousands of times.
        if (length <= 0f || (sideBefore == Vector2.Zero && sideAfter == Vector2.Zero)) return;
        var texture = Sprite?.Texture ?? Texture.White;
        var (uvMin, uvMax) = Sprite is { } sprite ? (sprite.UvMin, sprite.UvMax) : (Vector2.Zero, Vector2.One);
        var first = start / total * repeats - TextureOffset;
        var last = (start + length) / total * repeats - TextureOffset;

        // Splits the line where one repetition of the sprite ends and the next begins.
        for (var offset = first; offset < last - 0.0001f;)
        {
            var repeat = MathF.Floor(offset + 0.0001f);
            var end = Math.Min(repeat + 1f, last);
            var (t0, t1) = ((offset - first) / (last - first), (end - first) / (last - first));
            var (p0, p1) = (Vector2.Lerp(from, to, t0), Vector2.Lerp(from, to, t1));
            var (s0, s1) = (Vector2.Lerp(sideBefore, sideAfter, t0), Vector2.Lerp(sideBefore, sideAfter, t1));
            var (v0, v1) = (float.Lerp(uvMin.Y, uvMax.Y, Math.Max(0f, offset - repeat)), float.Lerp(uvMin.Y, uvMax.Y, end - repeat));
            var tint0 = Material.Tint(Color.At((start + length * t0) / total));
            var tint1 = Material.Tint(Color.At((start + length * t1) / total));
            if (Sprite is null)
            {
                // Lines without a sprite need a soft edge, one pixel wide.
                var (soft0, soft1) = (s0.Normalized * pixel, s1.Normalized * pixel);
                AddBand(list, texture, world, (p0 + s0, p1 + s1), (p0 + s0 - soft0, p1 + s1 - soft1), uvMin, uvMax,
                    (default, default), (tint0, tint1));
                AddBand(list, texture, world, (p0 - s0 + soft0, p1 - s1 + soft1), (p0 - s0, p1 - s1), uvMin, uvMax,
                    (tint0, tint1), (default, default));
                (s0, s1) = (s0 - soft0, s1 - soft1);
            }
            AddBand(list, texture, world, (p0 + s0, p1 + s1), (p0 - s0, p1 - s1), new Vector2(uvMin.X, v0), new Vector2(uvMax.X, v1), (tint0, tint1),
                (tint0, tint1));
            offset = end;
        }
    }

    /// <summary>Adds a quad between a left and a right edge.</summary>
    private void AddBand(DrawList list, Texture texture, in Matrix3x2 world, (Vector2 Low, Vector2 High) left, (Vector2 Low, Vector2 High) right,
        Vector2 uvMin, Vector2 uvMax, (Vector4 Low, Vector4 High) leftTint, (Vector4 Low, Vector4 High) rightTint)
    {
        var v = list.Add(texture, Material);
        v[0] = new Vertex { Position = Vector2.Transform(left.Low, world), Uv = uvMin, Tint = leftTint.Low };
        v[1] = new Vertex { Position = Vector2.Transform(left.High, world), Uv = new Vector2(uvMin.X, uvMax.Y), Tint = leftTint.High };
        v[2] = new Vertex { Position = Vector2.Transform(right.High, world), Uv = uvMax, Tint = rightTint.High };
        v[3] = new Vertex { Position = Vector2.Transform(right.Low, world), Uv = new Vector2(uvMax.X, uvMin.Y), Tint = rightTint.Low };
    }
}
