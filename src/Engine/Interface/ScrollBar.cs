using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>
/// The handle that shows which part of a list is in view, and moves the list when it is dragged. It lies in a track along the list
/// and takes no room of a layout; where the whole content is in view it is not seen.
/// </summary>
public sealed class ScrollBar(ScrollView view) : Component, IDraggable
{
    /// <summary>In reference pixels: a long list must leave something to take hold of.</summary>
    private const float MinHandleLength = 48f;

    private float grabbed;
    private float pulled;

    /// <summary>The way that the handle has in its track.</summary>
    private float Way => Track.Height - Rect.Height;

    private UiRect Rect => Object.RequireRect();
    private UiRect Track => Object.Parent!.RequireRect();

    bool IDraggable.TakesDrag(Vector2 direction) => Way > 0f;

    void IDraggable.OnDragStart(Press press)
    {
        (grabbed, pulled) = (Track.FromScreen(press.Start).Y, view.VerticalPosition);
        Follow(press);
    }

    void IDraggable.OnDrag(Press press) => Follow(press);

    void IDraggable.OnDragEnd(Press press) { }

    protected internal override void OnUpdate()
    {
        var range = view.Range.Y;
        Object.Require<Image>().Enabled = range > 0.5f;
        if (range <= 0.5f || Track.Height <= 0f) return;
        var seen = Track.Height / (Track.Height + range);
        var length = Math.Clamp(seen, MathF.Min(1f, MinHandleLength / Track.Height), 1f);
        var bottom = Math.Clamp(view.VerticalPosition, 0f, 1f) * (1f - length);
        Rect.AnchorMin = new(0f, bottom);
        Rect.AnchorMax = new(1f, bottom + length);
    }

    private void Follow(Press press) => view.VerticalPosition = Math.Clamp(pulled + (press.PositionIn(Track).Y - grabbed) / Way, 0f, 1f);
}
