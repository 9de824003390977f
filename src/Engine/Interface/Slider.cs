using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A value that is set by sliding a finger from left to right.</summary>
public sealed class Slider : Component, IPressable, IDraggable, ITouchable
{
    // What a press changed, until it proves to be meant for the slider.
    private float? before;

    public Listeners<float> Changed { get; } = new();

    public float Min { get; set => Change(ref field, value); }

    public float Max { get; set => Change(ref field, value); } = 1f;

    public bool WholeNumbers { get; set => Change(ref field, value); }

    public bool Interactable { get; set; } = true;

    public float Value
    {
        get => Math.Clamp(WholeNumbers ? MathF.Round(field) : field, Min, MathF.Max(Min, Max));
        set
        {
            var before = Value;
            field = value;
            Show();
            if (Value != before && HasObject) Changed.InvokeSafely(this, Value);
        }
    }

    /// <summary>Stretched from the left end of its parent to the value.</summary>
    public UiRect? Fill { get; set; }

    /// <summary>Stands at the value, between the ends of its parent.</summary>
    public UiRect? Handle { get; set; }

    public float Progress => Max > Min ? (Value - Min) / (Max - Min) : 0f;

    bool ITouchable.BlocksTouches => true;

    bool IDraggable.TakesDrag(Vector2 direction) => Interactable && MathF.Abs(direction.X) >= MathF.Abs(direction.Y);

    void IPressable.OnPress(Press press)
    {
        before = Value;
        Follow(press);
    }

    void IPressable.OnRelease(Press press)
    {
        // The finger only began on the slider to scroll the list that holds it.
        if (press.IsCanceled && before is { } old) Value = old;
        before = null;
    }

    void IDraggable.OnDragStart(Press press)
    {
        before = null;
        Follow(press);
    }

    void IDraggable.OnDrag(Press press) => Follow(press);

    void IDraggable.OnDragEnd(Press press) => Follow(press);

    protected internal override void OnEnabled()
    {
        Object.RequireRect();
        Show();
    }

    private void Follow(Press press)
    {
        if (!Interactable) return;
        // The handle's own parent is the track, which may be shorter than the element.
        var track = (Handle ?? Fill)?.Object.Parent?.Rect ?? Object.RequireRect();
        if (track.Width <= 0f) return;
        var part = (press.PositionIn(track).X - track.Min.X) / track.Width;
        Value = Min + (Max - Min) * Math.Clamp(part, 0f, 1f);
    }

    private void Show()
    {
        if (Fill is not null) Fill.AnchorMax = Fill.AnchorMax with { X = Progress };
        if (Handle is null) return;
        Handle.AnchorMin = Handle.AnchorMin with { X = Progress };
        Handle.AnchorMax = Handle.AnchorMax with { X = Progress };
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        Show();
    }
}
