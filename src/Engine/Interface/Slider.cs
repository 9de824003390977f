using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A control for choosing a value by dragging horizontally.</summary>
public sealed class Slider : Component, IPressable, IDraggable, ITouchable
{
    // Value to restore if the player turns out to be dragging another element, such as a list.
    private float? valueBeforePress;

    public Listeners<float> Changed { get; } = new();

    public float Min { get; set => SetAndShow(ref field, value); }

    public float Max { get; set => SetAndShow(ref field, value); } = 1f;

    public bool WholeNumbers { get; set => SetAndShow(ref field, value); }

    public bool Interactable { get; set; } = true;

    public float Value
    {
        get => Math.Clamp(WholeNumbers ? MathF.Round(field) : field, Min, MathF.Max(Min, Max));
        set
        {
            var oldValue = Value;
            field = value;
            Show();
            if (Value != oldValue && HasObject) Changed.InvokeSafely(this, Value);
        }
    }

    /// <summary>Element that is stretched from the left end of its parent to the current value.</summary>
    public UiRect? Fill { get; set; }

    /// <summary>Thumb that marks the current value. It moves between the ends of its parent.</summary>
    public UiRect? Handle { get; set; }

    public float Progress => Max > Min ? (Value - Min) / (Max - Min) : 0f;

    bool ITouchable.BlocksTouches => true;

    bool IDraggable.TakesDrag(Vector2 direction) => Interactable && MathF.Abs(direction.X) >= MathF.Abs(direction.Y);

    void IPressable.OnPress(Press press)
    {
        valueBeforePress = Value;
        SetFromPress(press);
    }

    void IPressable.OnRelease(Press press)
    {
        if (press.IsCanceled && valueBeforePress is { } old) Value = old;
        valueBeforePress = null;
    }

    void IDraggable.OnDragStart(Press press)
    {
        valueBeforePress = null;
        SetFromPress(press);
    }

    void IDraggable.OnDrag(Press press) => SetFromPress(press);

    void IDraggable.OnDragEnd(Press press) => SetFromPress(press);

    protected internal override void OnEnabled()
    {
        Object.RequireRect();
        Show();
    }

    private void SetFromPress(Press press)
    {
        if (!Interactable) return;
        // The handle's parent is the track. It may be shorter than the slider.
        var track = (Handle ?? Fill)?.Object.Parent?.Rect ?? Object.RequireRect();
        if (track.Width <= 0f) return;
        var fraction = (press.PositionIn(track).X - track.Min.X) / track.Width;
        Value = Min + (Max - Min) * Math.Clamp(fraction, 0f, 1f);
    }

    private void Show()
    {
        if (Fill is not null) Fill.AnchorMax = Fill.AnchorMax with { X = Progress };
        if (Handle is null) return;
        Handle.AnchorMin = Handle.AnchorMin with { X = Progress };
        Handle.AnchorMax = Handle.AnchorMax with { X = Progress };
    }

    private void SetAndShow<T>(ref T field, T value)
    {
        field = value;
        Show();
    }
}
