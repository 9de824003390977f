namespace Vantoria.Content.Effects;

/// <summary>A ribbon of light along the way that its object took.</summary>
public sealed class Trail : Renderer
{
    private const int MaxParts = 9;
    private static readonly Sprite Ribbon = Art.Sprite("fx/beam");

    private readonly Vector2[] places = new Vector2[MaxParts];
    private int count;
    private float sinceLast;

    public Trail() => Material = Material.Additive;

    /// <summary>Seconds of flight that it shows.</summary>
    public float Seconds { get; init; } = 0.25f;

    public float Width { get; init; } = 0.16f;
    public Gradient Color { get; init; } = Glow.Cyan.Soft;

    protected override void OnEnabled() => count = 0;

    protected override void OnUpdate()
    {
        sinceLast += Time.Delta;
        // The first place is known only now: a pooled object wakes where it ended.
        if (count > 0 && sinceLast < Seconds / MaxParts) return;
        sinceLast = 0f;
        Array.Copy(places, 0, places, 1, MaxParts - 1);
        places[0] = Transform.Position;
        count = Math.Min(count + 1, MaxParts);
    }

    protected override void Draw(DrawList list)
    {
        if (count < 2) return;
        var from = Transform.Position;
        var sideFrom = Side(from, places[1], 0);
        var tintFrom = Material.Tint(Color.At(0f));
        var v = (Ribbon.UvMin.Y + Ribbon.UvMax.Y) / 2f;
        for (var i = 1; i < count; i++)
        {
            var to = places[i];
            var sideTo = Side(places[i - 1], to, i);
            var tintTo = Material.Tint(Color.At(i / (MaxParts - 1f)));
            var quad = list.Add(Ribbon.Texture, Material);
            quad[0] = new Vertex { Position = from - sideFrom, Uv = new Vector2(Ribbon.UvMin.X, v), Tint = tintFrom };
            quad[1] = new Vertex { Position = to - sideTo, Uv = new Vector2(Ribbon.UvMin.X, v), Tint = tintTo };
            quad[2] = new Vertex { Position = to + sideTo, Uv = new Vector2(Ribbon.UvMax.X, v), Tint = tintTo };
            quad[3] = new Vertex { Position = from + sideFrom, Uv = new Vector2(Ribbon.UvMax.X, v), Tint = tintFrom };
            (from, sideFrom, tintFrom) = (to, sideTo, tintTo);
        }
    }

    /// <summary>From the middle to the edge; the ribbon ends in a point.</summary>
    private Vector2 Side(Vector2 from, Vector2 to, int index)
    {
        var along = from - to;
        var length = along.Length();
        if (length < 1e-4f) return Vector2.Zero;
        var half = Width * Transform.WorldScale.X * 0.5f * (1f - index / (MaxParts - 1f));
        return new Vector2(-along.Y, along.X) * (half / length);
    }
}
