using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A band along points: beams, chains, paths. Its picture lies with its left edge at the first point.</summary>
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
        if (Tiled && Sprite is { } sprite) pictures = total / Math.Max(0.001f, sprite.Size.X / sprite.Size.Y * Width.At(0f) * WidthFactor);
        var before = Side(0, count, total);
        for (var i = 1; i < count; i++)
        {
            var after = Side(i, count, total);
            DrawPart(list, place, i, before, after, total, pictures);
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
        var (a, b) = (Unit(before), Unit(after));
        if (a == Vector2.Zero) a = b;
        if (b == Vector2.Zero) b = a;
        var along = Unit(a + b);
        if (along == Vector2.Zero) along = a;
        // At a sharp corner the edge would run away.
        var stretch = Math.Min(1f / Math.Max(0.001f, Vector2.Dot(along, a)), 2f);
        return new Vector2(-along.Y, along.X) * (Width.At(lengths[i] / total) * WidthFactor * 0.5f * stretch);
    }

    private void DrawPart(DrawList list, in Matrix3x2 place, int i, Vector2 sideBefore, Vector2 sideAfter, float total, float pictures)
    {
        var (from, to) = (Point(i - 1), Point(i));
        var (start, length) = (lengths[i - 1], lengths[i] - lengths[i - 1]);
        if (length <= 0f) return;
        var texture = Sprite?.Texture ?? Texture.Band;
        var (uvMin, uvMax) = Sprite is { } sprite ? (sprite.UvMin, sprite.UvMax) : (Vector2.Zero, Vector2.One);
        var first = start / total * pictures - TextureOffset;
        var last = (start + length) / total * pictures - TextureOffset;

        // Cut where one picture ends and the next begins.
        for (var u = first; u < last - 0.0001f;)
        {
            var picture = MathF.Floor(u + 0.0001f);
            var end = Math.Min(picture + 1f, last);
            var (t0, t1) = ((u - first) / (last - first), (end - first) / (last - first));
            var (p0, p1) = (Vector2.Lerp(from, to, t0), Vector2.Lerp(from, to, t1));
            var (s0, s1) = (Vector2.Lerp(sideBefore, sideAfter, t0), Vector2.Lerp(sideBefore, sideAfter, t1));
            var (u0, u1) = (float.Lerp(uvMin.X, uvMax.X, Math.Max(0f, u - picture)), float.Lerp(uvMin.X, uvMax.X, end - picture));
            var tint0 = Material.Tint(Color.At((start + length * t0) / total));
            var tint1 = Material.Tint(Color.At((start + length * t1) / total));
            var v = list.Add(texture, Material);
            v[0] = new Vertex { Position = Vector2.Transform(p0 - s0, place), Uv = new Vector2(u0, uvMin.Y), Tint = tint0 };
            v[1] = new Vertex { Position = Vector2.Transform(p0 + s0, place), Uv = new Vector2(u0, uvMax.Y), Tint = tint0 };
            v[2] = new Vertex { Position = Vector2.Transform(p1 + s1, place), Uv = new Vector2(u1, uvMax.Y), Tint = tint1 };
            v[3] = new Vertex { Position = Vector2.Transform(p1 - s1, place), Uv = new Vector2(u1, uvMin.Y), Tint = tint1 };
            u = end;
        }
    }

    private static Vector2 Unit(Vector2 v) => v.LengthSquared() < 1e-12f ? Vector2.Zero : Vector2.Normalize(v);
}
