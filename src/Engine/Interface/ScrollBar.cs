using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>The handle of a list's scroll bar. Hidden if the whole content is visible.</summary>
public sealed class ScrollBar(ScrollView view) : Component, IDraggable
{
    /// <summary>Minimum length in reference pixels, so that the handle of a long list can still be grabbed.</summary>
    private const float MinHandleLength = 48f;

    private float dragStart;
    private float startPosition;

    /// <summary>Distance that the handle can move in its track.</summary>
    private float TravelLength => Track.Height - Rect.Height;

    private UiRect Rect => Object.RequireRect();
    private UiRect Track => Object.Parent!.RequireRect();

    bool IDraggable.TakesDrag(Vector2 direction) => TravelLength > 0f;

    void IDraggable.OnDragStart(Press press)
    {
        (dragStart, startPosition) = (Track.FromScreen(press.Start).Y, view.VerticalPosition);
        ScrollTo(press);
    }

    void IDraggable.OnDrag(Press press) => ScrollTo(press);

    void IDraggable.OnDragEnd(Press press) { }

    protected internal override void OnUpdate()
    {
        var range = view.Range.Y;
        Object.Require<Image>().Enabled = range > 0.5f;
        if (range <= 0.5f || Track.Height <= 0f) return;
        var visibleFraction = Track.Height / (Track.Height + range);
        var length = Math.Clamp(visibleFraction, MathF.Min(1f, MinHandleLength / Track.Height), 1f);
        var bottom = Math.Clamp(view.VerticalPosition, 0f, 1f) * (1f - length);
        Rect.AnchorMin = new(0f, bottom);
        Rect.AnchorMax = new(1f, bottom + length);
    }

    private void ScrollTo(Press press) =>
        view.VerticalPosition = Math.Clamp(startPosition + (press.PositionIn(Track).Y - dragStart) / TravelLength, 0f, 1f);
}
