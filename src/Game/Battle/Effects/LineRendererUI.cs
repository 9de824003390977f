namespace Nimbrel.UI;

/// <summary>Draws a line, such as lightning, on a canvas.</summary>
public sealed class LineRendererUI : Graphic
{
    /// <summary>Settings of the line. Its points are in reference pixels from the element's pivot.</summary>
    public LineRenderer lineConfig { get; } = new();

    /// <summary>Returns the opacity at a position in world space. Null if the whole line is equally opaque.</summary>
    public Func<Vector2, float>? GetOpacity { get; init; }

    protected override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        var first = list.QuadCount;
        lineConfig.Draw(list, lineConfig.UsesWorldSpace ? Matrix3x2.Identity : place);
        var color = Color * Shade;
        var tint = new Vector4(color.R, color.G, color.B, 1f) * (color.A * alpha);
        if (tint == Vector4.One && GetOpacity is null) return;
        foreach (ref var vertex in list.GetVerticesSince(first)) vertex.Tint *= tint * (GetOpacity?.Invoke(vertex.Position) ?? 1f);
    }
}
