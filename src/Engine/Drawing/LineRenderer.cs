using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A band along points: beams, chains, paths. Its picture stands with its lower edge at the first point and grows along the line.</summary>
public sealed class LineRenderer : Renderer
{
    private float[] lengths = new float[16];

    public List<Vector2> Points { get; } = [];

    /// <summary>The points are places in the world and not in the object's space.</summary>
    public bool InWorld { get; set; }

    /// <summary>Joins the last point to the first.</summary>
    public bool Closed { get; set; }

    /// <summary>In units, from the first to the last point.</summary>
    public Curve Width { get; set; } = 0.1f;

    /// <summary>Multiplies the whole width.</summary>
    public float WidthFactor { get; set; } = 1f;

    public Gradient Color { get; set; } = Gradient.White;

    /// <summary>None for a band of plain colour.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>Repeats the picture with its own proportions instead of stretching it once over the whole line.</summary>
    public bool Tiled { get; set; }

    /// <summary>Shifts the picture along the line, in pictures.</summary>
    public float TextureOffset { get; set; }

    public void SetPoints(params ReadOnlySpan<Vector2> points)
    {
        Points.Clear();
        foreach (var point in points) Points.Add(point);
    }

    protected internal override void Draw(DrawList list) => Draw(list, InWorld ? Matrix3x2.Identity : Transform.World);

    /// <summary>Draws the line somewhere else too, as on a canvas.</summary>
    public void Draw(DrawList list, in Matrix3x2 place)
    {
        var count = Points.Count + (Closed && Points.Count > 2 ? 1 : 0);
        if (count < 2) return;
        if (lengths.Length < count) lengths = new float[count * 2];
        lengths[0] = 0f;
        for (var i = 1; i < count; i++) lengths[i] = lengths[i - 1] + Vector2.Distance(Point(i), Point(i - 1));
        var total = lengths[count - 1];
        if (total <= 0f) return;

        var pictures = 1f;
        if (Tiled && Sprite is { } sprite) pictures = total / Math.Max(0.001f, sprite.Size.Y / sprite.Size.X * Width.At(0f) * WidthFactor);
        var pixel = 2f / FrameRenderer.ReferenceSize.Y / Math.Max(1e-6f,
            Vector2.TransformNormal(Vector2.TransformNormal(Vector2.UnitY, place), list.View).Length());
        var before = Side(0, count, total);
        for (var i = 1; i < count; i++)
        {
            var after = Side(i, count, total);
            DrawPart(list, place, i, before, after, total, pictures, pixel);
            before = after;
        }
    }

    private Vector2 Point(int i) => Points[i == Points.Count ? 0 : i];

    /// <summary>From the middle of the band to its left edge at a point, bent so that neighbours meet.</summary>
    private Vector2 Side(int i, int count, float total)
    {
        var wraps = count > Points.Count;
        var before = i > 0 ? Point(i) - Point(i - 1) : wraps ? Point(0) - Point(count - 2) : Vector2.Zero;
        var after = i < count - 1 ? Point(i + 1) - Point(i) : wraps ? Point(1) - Point(0) : Vector2.Zero;
        var (a, b) = (before.Normalized, after.Normalized);
        if (a == Vector2.Zero) a = b;
        if (b == Vector2.Zero) b = a;
        var along = (a + b).Normalized;
        if (along == Vector2.Zero) along = a;
        // At a sharp corner the edge would run away.
        var stretch = Math.Min(1f / Math.Max(0.001f, Vector2.Dot(along, a)), 2f);
        return new Vector2(-along.Y, along.X) * (Width.At(lengths[i] / total) * WidthFactor * 0.5f * stretch);
    }

    private void DrawPart(DrawList list, in Matrix3x2 place, int i, Vector2 sideBefore, Vector2 sideAfter, float total, float pictures, float pixel)
    {
        var (from, to) = (Point(i - 1), Point(i));
        var (start, length) = (lengths[i - 1], lengths[i] - lengths[i - 1]);
        // A beam begins with no width, where its pictures would be countless.
        if (length <= 0f || (sideBefore == Vector2.Zero && sideAfter == Vector2.Zero)) return;
        var texture = Sprite?.Texture ?? Texture.White;
        var (uvMin, uvMax) = Sprite is { } sprite ? (sprite.UvMin, sprite.UvMax) : (Vector2.Zero, Vector2.One);
        var first = start / total * pictures - TextureOffset;
        var last = (start + length) / total * pictures - TextureOffset;

        // Cut where one picture ends and the next begins.
        for (var at = first; at < last - 0.0001f;)
        {
            var picture = MathF.Floor(at + 0.0001f);
            var end = Math.Min(picture + 1f, last);
            var (t0, t1) = ((at - first) / (last - first), (end - first) / (last - first));
            var (p0, p1) = (Vector2.Lerp(from, to, t0), Vector2.Lerp(from, to, t1));
            var (s0, s1) = (Vector2.Lerp(sideBefore, sideAfter, t0), Vector2.Lerp(sideBefore, sideAfter, t1));
            var (v0, v1) = (float.Lerp(uvMin.Y, uvMax.Y, Math.Max(0f, at - picture)), float.Lerp(uvMin.Y, uvMax.Y, end - picture));
            var tint0 = Material.Tint(Color.At((start + length * t0) / total));
            var tint1 = Material.Tint(Color.At((start + length * t1) / total));
            if (Sprite is null)
            {
                // Without a picture's own soft edge the band gets one, a pixel wide.
                var (soft0, soft1) = (s0.Normalized * pixel, s1.Normalized * pixel);
                Band(list, texture, place, (p0 + s0, p1 + s1), (p0 + s0 - soft0, p1 + s1 - soft1), uvMin, uvMax, (default, default), (tint0, tint1));
                Band(list, texture, place, (p0 - s0 + soft0, p1 - s1 + soft1), (p0 - s0, p1 - s1), uvMin, uvMax, (tint0, tint1), (default, default));
                (s0, s1) = (s0 - soft0, s1 - soft1);
            }
            Band(list, texture, place, (p0 + s0, p1 + s1), (p0 - s0, p1 - s1), new Vector2(uvMin.X, v0), new Vector2(uvMax.X, v1), (tint0, tint1),
                (tint0, tint1));
            at = end;
        }
    }

    /// <summary>Between a left and a right edge, each given at its lower and its upper end.</summary>
    private void Band(DrawList list, Texture texture, in Matrix3x2 place, (Vector2 Low, Vector2 High) left, (Vector2 Low, Vector2 High) right,
        Vector2 uvMin, Vector2 uvMax, (Vector4 Low, Vector4 High) leftTint, (Vector4 Low, Vector4 High) rightTint)
    {
        var v = list.Add(texture, Material);
        v[0] = new Vertex { Position = Vector2.Transform(left.Low, place), Uv = uvMin, Tint = leftTint.Low };
        v[1] = new Vertex { Position = Vector2.Transform(left.High, place), Uv = new Vector2(uvMin.X, uvMax.Y), Tint = leftTint.High };
        v[2] = new Vertex { Position = Vector2.Transform(right.High, place), Uv = uvMax, Tint = rightTint.High };
        v[3] = new Vertex { Position = Vector2.Transform(right.Low, place), Uv = new Vector2(uvMax.X, uvMin.Y), Tint = rightTint.Low };
    }
}
