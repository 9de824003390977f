namespace Vantoria.UI;

/// <summary>Bends text along a curve.</summary>
public sealed class WarpText : Component
{
    private const float Step = 0.0001f;

    /// <summary>Vertical offsets across the width of the text.</summary>
    public Curve VertexCurve = new(0f, 2f, 0f, 2f, 0f);

    public float CurveScale = 1f;

    private (Curve Curve, float Scale) appliedCurve;

    protected override void OnEnabled() => Object.Require<Label>().LaidOut = Bend;

    protected override void OnDisabled() => Object.Require<Label>().LaidOut = null;

    protected override void OnUpdate()
    {
        if (appliedCurve != (VertexCurve, CurveScale)) Object.Require<Label>().RequestLayout();
    }

    private void Bend(Label text)
    {
        appliedCurve = (VertexCurve, CurveScale);
        var glyphs = text.Glyphs;
        var (min, max) = (float.MaxValue, float.MinValue);
        foreach (ref var glyph in glyphs) (min, max) = (MathF.Min(min, glyph.Pen.X), MathF.Max(max, glyph.Pen.X + glyph.Width));
        var width = max - min;
        if (width <= 0f) return;
        foreach (ref var glyph in glyphs)
        {
            var position = (glyph.Pen.X + glyph.Width / 2f - min) / width;
            var (height, next) = (VertexCurve.At(position) * CurveScale, VertexCurve.At(position + Step) * CurveScale);
            glyph.Offset = new Vector2(0f, height);
            glyph.Angle = MathF.Atan2(next - height, Step * width) * (180f / MathF.PI);
        }
    }
}
