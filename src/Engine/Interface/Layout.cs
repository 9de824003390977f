using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Free room inside an edge, in reference pixels.</summary>
public record struct Padding(float Left, float Bottom, float Right, float Top)
{
    public Padding(float all) : this(all, all, all, all) { }
    public Padding(float sides, float ends) : this(sides, ends, sides, ends) { }

    public static implicit operator Padding(float all) => new(all);

    internal readonly float Start(int axis) => axis == 0 ? Left : Top;
    internal readonly float Both(int axis) => axis == 0 ? Left + Right : Top + Bottom;
}

/// <summary>How a layout sizes its children on one axis.</summary>
public enum ChildSize
{
    /// <summary>Each child's own size, or what its content needs.</summary>
    Fit,

    /// <summary>Children share all the room there is.</summary>
    Expand,
}

/// <summary>Asks for a new layout when one of its settings changes.</summary>
public abstract class LayoutPart : Component
{
    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (HasObject) Object.Rect?.MarkLayout();
    }
}

/// <summary>Tells the layout above how much room this element wants. What is not set follows the element's own size or content.</summary>
public class LayoutItem : LayoutPart
{
    public float? MinWidth { get; set => Set(ref field, value); }
    public float? MinHeight { get; set => Set(ref field, value); }
    public float? Width { get; set => Set(ref field, value); }
    public float? Height { get; set => Set(ref field, value); }
    public float? MaxWidth { get; set => Set(ref field, value); }
    public float? MaxHeight { get; set => Set(ref field, value); }

    /// <summary>Its share of the width that is left over.</summary>
    public float GrowWidth { get; set => Set(ref field, value); }

    public float GrowHeight { get; set => Set(ref field, value); }

    /// <summary>Keeps the element out of the layout: it stands where its own rectangle says.</summary>
    public bool IgnoresLayout { get; set => Set(ref field, value); }

    protected internal override void OnEnabled()
    {
        Object.RequireRect().Item = this;
        Object.RequireRect().MarkLayout();
    }

    protected internal override void OnDisabled()
    {
        if (Object.Rect is not { } rect || rect.Item != this) return;
        rect.Item = null;
        rect.MarkLayout();
    }
}

/// <summary>Puts the children of its element in order. Inactive ones, and those that fill the element, are passed over.</summary>
public abstract class LayoutGroup : LayoutPart
{
    private protected readonly List<UiRect> Items = [];

    public Padding Padding { get; set => Set(ref field, value); }

    /// <summary>Where the children stand when they don't fill the room.</summary>
    public Align Align { get; set => Set(ref field, value); } = Align.TopLeft;

    protected internal override void OnEnabled()
    {
        Object.RequireRect().Layout = this;
        Object.RequireRect().MarkLayout();
    }

    protected internal override void OnDisabled()
    {
        if (Object.Rect is not { } rect || rect.Layout != this) return;
        rect.MarkLayout();
        rect.Layout = null;
    }

    /// <summary>Finds out how much room the children need; they are measured already.</summary>
    internal abstract Extent Measure(int axis);

    /// <summary>Places the children on one axis.</summary>
    internal abstract void Arrange(int axis);

    internal void MeasureAll(int axis)
    {
        if (axis == 0) Collect();
        foreach (var item in Items) LayoutPass.Measure(item, axis);
    }

    internal void ArrangeAll(int axis)
    {
        Arrange(axis);
        foreach (var item in Items) item.Layout?.ArrangeAll(axis);
    }

    private void Collect()
    {
        Items.Clear();
        if (Object.ChildList is not { } children) return;
        for (var i = 0; i < children.Count; i++)
            if (children[i] is { Active: true, Rect: { IsLaidOut: true } rect }) Items.Add(rect);
    }

    private protected float AlignOn(int axis)
    {
        var place = Align.Fraction();
        return axis == 0 ? place.X : 1f - place.Y;
    }
}

/// <summary>Children in one line.</summary>
public abstract class LineLayout : LayoutGroup
{
    public float Spacing { get; set => Set(ref field, value); }

    public ChildSize ChildWidth { get; set => Set(ref field, value); }

    public ChildSize ChildHeight { get; set => Set(ref field, value); }

    /// <summary>The axis along which the children follow each other.</summary>
    private protected abstract int Line { get; }

    private ChildSize SizeOn(int axis) => axis == 0 ? ChildWidth : ChildHeight;

    internal override Extent Measure(int axis)
    {
        var room = Padding.Both(axis);
        var sum = new Extent(0f, 0f, 0f, float.PositiveInfinity);
        foreach (var item in Items)
        {
            ref var e = ref item.Extent(axis);
            if (axis == Line) sum = sum with { Min = sum.Min + e.Min, Preferred = sum.Preferred + e.Preferred };
            else sum = sum with { Min = MathF.Max(sum.Min, e.Min), Preferred = MathF.Max(sum.Preferred, e.Preferred) };
        }
        if (axis == Line && Items.Count > 1) room += Spacing * (Items.Count - 1);
        return sum with { Min = sum.Min + room, Preferred = sum.Preferred + room };
    }

    internal override void Arrange(int axis)
    {
        if (Items.Count == 0) return;
        var room = Object.Rect!.Size[axis] - Padding.Both(axis);
        if (axis != Line)
        {
            foreach (var item in Items)
            {
                ref var e = ref item.Extent(axis);
                var fills = SizeOn(axis) == ChildSize.Expand || e.Grow > 0f;
                var length = fills ? Math.Clamp(room, e.Min, MathF.Max(e.Min, e.Max)) : MathF.Min(e.Preferred, MathF.Max(e.Min, room));
                item.Place(axis, Padding.Start(axis) + (room - length) * AlignOn(axis), length);
            }
            return;
        }

        room -= Spacing * (Items.Count - 1);
        float min = 0f, preferred = 0f, grow = 0f;
        var least = SizeOn(axis) == ChildSize.Expand ? 1f : 0f;
        foreach (var item in Items)
        {
            ref var e = ref item.Extent(axis);
            min += e.Min;
            preferred += e.Preferred;
            grow += MathF.Max(e.Grow, least);
        }
        // Too little room squeezes everybody between what he likes and what he needs.
        var squeeze = room >= preferred ? 0f : preferred > min ? MathF.Min(1f, (preferred - room) / (preferred - min)) : 0f;
        var spare = grow > 0f ? MathF.Max(0f, room - preferred) : 0f;
        var used = 0f;
        foreach (var item in Items) used += Length(item);
        var at = Padding.Start(axis) + (room - used) * AlignOn(axis);
        foreach (var item in Items)
        {
            var length = Length(item);
            item.Place(axis, at, length);
            at += length + Spacing;
        }

        float Length(UiRect item)
        {
            ref var e = ref item.Extent(axis);
            var share = grow > 0f ? spare * MathF.Max(e.Grow, least) / grow : 0f;
            return MathF.Min(e.Preferred - (e.Preferred - e.Min) * squeeze + share, e.Max);
        }
    }
}

/// <summary>Children side by side, from left to right.</summary>
public sealed class HorizontalLayout : LineLayout
{
    private protected override int Line => 0;
}

/// <summary>Children below each other, from the top down.</summary>
public sealed class VerticalLayout : LineLayout
{
    private protected override int Line => 1;
}

/// <summary>Children in rows of equal cells, from the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 CellSize { get; set => Set(ref field, value); } = new(100f, 100f);

    public Vector2 Spacing { get; set => Set(ref field, value); }

    /// <summary>Cells in a row; 0 takes as many as fit.</summary>
    public int Columns { get; set => Set(ref field, value); }

    /// <summary>Stretches the cells so that a row fills the width; their height follows.</summary>
    public bool FillWidth { get; set => Set(ref field, value); }

    /// <summary>A last row that is not full stands in the middle.</summary>
    public bool CenterLastRow { get; set => Set(ref field, value); }

    private int ColumnsNow()
    {
        if (Columns > 0) return Columns;
        var room = Object.Rect!.Size.X - Padding.Both(0) + Spacing.X;
        return Math.Max(1, (int)MathF.Floor((room + 0.01f) / MathF.Max(1f, CellSize.X + Spacing.X)));
    }

    private Vector2 CellNow(int columns)
    {
        if (!FillWidth || CellSize.X <= 0f) return CellSize;
        var width = (Object.Rect!.Size.X - Padding.Both(0) - Spacing.X * (columns - 1)) / columns;
        return CellSize * MathF.Max(0f, width / CellSize.X);
    }

    internal override Extent Measure(int axis)
    {
        var count = Items.Count;
        if (axis == 0)
        {
            // Without a number of columns, a free grid would like one long row and lives with a single column.
            var most = Columns > 0 ? Math.Min(Columns, Math.Max(count, 1)) : count;
            var least = Columns > 0 ? most : Math.Min(1, count);
            return new Extent(Row(least), Row(most), 0f, float.PositiveInfinity);
        }
        var columns = ColumnsNow();
        var rows = (count + columns - 1) / columns;
        var height = Padding.Both(1) + rows * CellNow(columns).Y + Math.Max(0, rows - 1) * Spacing.Y;
        return new Extent(height, height, 0f, float.PositiveInfinity);

        float Row(int cells) => Padding.Both(0) + cells * CellSize.X + Math.Max(0, cells - 1) * Spacing.X;
    }

    internal override void Arrange(int axis)
    {
        var count = Items.Count;
        if (count == 0) return;
        var columns = ColumnsNow();
        var cell = CellNow(columns);
        var lines = axis == 0 ? Math.Min(columns, count) : (count + columns - 1) / columns;
        var step = cell[axis] + Spacing[axis];
        var used = lines * step - Spacing[axis];
        var start = Padding.Start(axis) + (Object.Rect!.Size[axis] - Padding.Both(axis) - used) * AlignOn(axis);
        var lastRow = count / columns * columns;
        var inset = CenterLastRow && axis == 0 ? (lines - count % columns) * step / 2f : 0f;
        for (var i = 0; i < count; i++)
            Items[i].Place(axis, start + (axis == 0 ? i % columns : i / columns) * step + (i < lastRow ? 0f : inset), cell[axis]);
    }
}

/// <summary>Children on a circle around the element's middle, evenly spread over an arc.</summary>
public sealed class RadialLayout : LayoutGroup
{
    public float Radius { get; set => Set(ref field, value); } = 100f;

    /// <summary>Where the first child stands: 0 is right, 90 is up.</summary>
    public float StartAngle { get; set => Set(ref field, value); } = 90f;

    /// <summary>The arc that the children share; 360 is the whole circle.</summary>
    public float Arc { get; set => Set(ref field, value); } = 360f;

    public bool Clockwise { get; set => Set(ref field, value); } = true;

    /// <summary>Turns each child so that its top points outwards.</summary>
    public bool RotatesChildren { get; set => Set(ref field, value); }

    internal override Extent Measure(int axis)
    {
        var largest = 0f;
        foreach (var item in Items) largest = MathF.Max(largest, item.Extent(axis).Preferred);
        var length = 2f * Radius + largest + Padding.Both(axis);
        return new Extent(length, length, 0f, float.PositiveInfinity);
    }

    internal override void Arrange(int axis)
    {
        // A whole circle has no end, so the last child must not stand on the first.
        var gaps = MathF.Abs(Arc) >= 360f ? Items.Count : Math.Max(1, Items.Count - 1);
        for (var i = 0; i < Items.Count; i++)
        {
            var angle = StartAngle + (Clockwise ? -1f : 1f) * Arc * i / gaps;
            var way = Vector2.UnitX.Rotated(angle);
            var length = Items[i].Extent(axis).Preferred;
            var middle = Padding.Start(axis) + (Object.Rect!.Size[axis] - Padding.Both(axis)) * 0.5f;
            Items[i].Place(axis, middle + Radius * (axis == 0 ? way.X : -way.Y) - length * 0.5f, length);
            if (RotatesChildren) Items[i].Transform.LocalRotation = angle - 90f;
        }
    }
}

/// <summary>Lays out what changed: first all widths, then all heights, since a text's height follows from its width.</summary>
internal static class LayoutPass
{
    public static void Run(UiRect top)
    {
        for (var axis = 0; axis < 2; axis++)
        {
            Measure(top, axis);
            top.FitNow(axis);
            top.Layout?.ArrangeAll(axis);
        }
    }

    public static void Measure(UiRect rect, int axis)
    {
        var e = new Extent(0f, 0f, 0f, float.PositiveInfinity);
        if (rect.Layout is { } layout)
        {
            layout.MeasureAll(axis);
            e = layout.Measure(axis);
        }
        else if (rect.Content is { } content)
        {
            var natural = content.NaturalSize(axis);
            e = e with { Min = content.CanShrink(axis) ? 0f : natural, Preferred = natural };
        }
        var own = rect.OwnSize(axis);
        if (!float.IsNaN(own)) e = e with { Min = own, Preferred = own };
        if (rect.Spans(axis)) e.Grow = 1f;
        if (rect.Item is { } item)
        {
            if ((axis == 0 ? item.MinWidth : item.MinHeight) is { } min) e = e with { Min = min, Preferred = MathF.Max(min, e.Preferred) };
            if ((axis == 0 ? item.Width : item.Height) is { } wanted) e = e with { Min = MathF.Min(e.Min, wanted), Preferred = wanted };
            if ((axis == 0 ? item.MaxWidth : item.MaxHeight) is { } max)
                e = new Extent(MathF.Min(e.Min, max), MathF.Min(e.Preferred, max), e.Grow, max);
            e.Grow = MathF.Max(e.Grow, axis == 0 ? item.GrowWidth : item.GrowHeight);
        }
        rect.Extent(axis) = e;
    }
}
