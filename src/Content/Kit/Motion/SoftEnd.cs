namespace Vantoria.Content;

/// <summary>Shows an image at a list's lower edge until the list has been scrolled to its end.</summary>
internal sealed class SoftEnd(ScrollView list, Image image) : Component
{
    /// <summary>Distance in pixels from the end of the list at which the image starts to disappear.</summary>
    private const float FadeDistance = 48f;

    private readonly Color color = image.Color;

    protected override void OnUpdate() =>
        image.Color = color.WithAlpha(Math.Clamp((list.Range.Y - list.Offset.Y) / FadeDistance, 0f, 1f));
}
