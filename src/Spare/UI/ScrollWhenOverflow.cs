namespace Vantoria.UI;

/// <summary>Scrolls text from right to left in a loop if it is wider than its parent.</summary>
public sealed class ScrollWhenOverflow : Component
{
    private Vector2 anchoredPos;

    public required UiRect parent;
    public float scrollSpeed = 100f;

    protected override void OnEnabled() => anchoredPos = new Vector2(0f, Object.Rect!.AnchoredPosition.Y);

    protected override void OnUpdate()
    {
        var rect = Object.Rect!;
        anchoredPos.X = rect.Width <= parent.Width ? 0f
            : rect.AnchoredPosition.X < -rect.Width ? parent.Width
            : anchoredPos.X - scrollSpeed * Time.Delta;
        rect.AnchoredPosition = anchoredPos;
    }
}
