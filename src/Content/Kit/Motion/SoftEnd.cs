namespace Vantoria.Content;

/// <summary>Shows an image at an edge of a list while more can be scrolled into view there.</summary>
/// <param name="edge">The left, right or lower edge.</param>
internal sealed class SoftEnd(ScrollView list, Image image, Align edge) : Component
{
    /// <summary>Distance in pixels from the end of the list at which the image starts to disappear.</summary>
    private const float FadeDistance = 48f;

    private readonly Color color = image.Color;

    protected override void OnUpdate() => image.Color = color.WithAlpha(Math.Clamp(HiddenLength / FadeDistance, 0f, 1f));

    /// <summary>Length in pixels of the list's content beyond the edge.</summary>
    private float HiddenLength => edge switch
    {
        Align.Left => list.Offset.X,
        Align.Right => list.Range.X - list.Offset.X,
        _ => list.Range.Y - list.Offset.Y,
    };
}
