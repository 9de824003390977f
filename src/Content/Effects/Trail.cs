namespace Vantoria.Content.Effects;

/// <summary>A ribbon of light along the path of its object.</summary>
public sealed class Trail : Renderer
{
    private const int MaxPoints = 9;
    private static readonly Sprite Ribbon = Art.Sprite("fx/beam");

    private readonly Vector2[] points = new Vector2[MaxPoints];
    private int count;
    private Vector2 lastPosition;
    private float sinceLast;

    public Trail() => Material = Material.Additive;

    /// <summary>Length of the trail, in seconds of flight.</summary>
    public float Seconds { get; init; } = 0.25f;

    public float Width { get; init; } = 0.16f;
    public Gradient Color { get; init; } = Glow.Cyan.Soft;

    protected override void OnEnabled() => count = 0;

    protected override void OnUpdate()
    {
        var (position, interval) = (Transform.Position, Seconds / MaxPoints);
        // Add the first point here, not in OnEnabled: a pooled object is enabled before it is moved to its new position.
        if (count == 0) (points[0], count, sinceLast) = (position, 1, 0f);
        else sinceLast += Time.Delta;
        // Add all points since the last frame. With only one per frame, a trail would be longer at a low frame rate.
        while (sinceLast >= interval)
        {
            sinceLast -= interval;
            Array.Copy(points, 0, points, 1, MaxPoints - 1);
            points[0] = Vector2.Lerp(position, lastPosition, sinceLast / Time.Delta);
            count = Math.Min(count + 1, MaxPoints);
        }
        lastPosition = position;
    }

    protected override void Draw(DrawList list)
    {
        if (count < 2) return;
        var from = Transform.Position;
        var sideFrom = GetEdgeOffset(from, points[1], 0);
        var tintFrom = Material.Tint(Color.At(0f));
        var v = (Ribbon.UvMin.Y + Ribbon.UvMax.Y) / 2f;
        for (var i = 1; i < count; i++)
        {
            var to = points[i];
            var sideTo = GetEdgeOffset(points[i - 1], to, i);
            var tintTo = Material.Tint(Color.At(i / (MaxPoints - 1f)));
            var quad = list.Add(Ribbon.Texture, Material);
            quad[0] = new Vertex { Position = from - sideFrom, Uv = new Vector2(Ribbon.UvMin.X, v), Tint = tintFrom };
            quad[1] = new Vertex { Position = to - sideTo, Uv = new Vector2(Ribbon.UvMin.X, v), Tint = tintTo };
            quad[2] = new Vertex { Position = to + sideTo, Uv = new Vector2(Ribbon.UvMax.X, v), Tint = tintTo };
            quad[3] = new Vertex { Position = from + sideFrom, Uv = new Vector2(Ribbon.UvMax.X, v), Tint = tintFrom };
            (from, sideFrom, tintFrom) = (to, sideTo, tintTo);
        }
    }

    /// <summary>Returns the offset from the ribbon's centre line to its edge.</summary>
    private Vector2 GetEdgeOffset(Vector2 from, Vector2 to, int index)
    {
        var along = from - to;
        var length = along.Length();
        if (length < 1e-4f) return Vector2.Zero;
        var half = Width * Transform.WorldScale.X * 0.5f * (1f - index / (MaxPoints - 1f));
        return new Vector2(-along.Y, along.X) * (half / length);
    }
}
