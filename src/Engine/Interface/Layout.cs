using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Free space inside each edge, in reference pixels.</summary>
public record struct Padding(float Left, float Bottom, float Right, float Top)
{
    public Padding(float all) : this(all, all, all, all) { }
    public Padding(float sides, float ends) : this(sides, ends, sides, ends) { }

    public static implicit operator Padding(float all) => new(all);

    internal readonly float Start(int axis) => axis == 0 ? Left : Top;
    internal readonly float Total(int axis) => axis == 0 ? Left + Right : Top + Bottom;
}

/// <summary>How a layout sizes its children on one axis.</summary>
public enum ChildSize
{
    /// <summary>Each child keeps its own size or, without one, fits its content.</summary>
    Fit,

    /// <summary>The children share all available space.</summary>
    Expand,
}

/// <summary>Base class of layout components. Requests a new layout when a setting changes.</summary>
public abstract class LayoutComponent : Component
{
    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (HasObject) Object.Rect?.MarkLayout();
    }
}

/// <summary>Overrides the space that the parent's layout gives to this element.</summary>
public class LayoutItem : LayoutComponent
{
    public float? MinWidth { get; set => Set(ref field, value); }
    public float? MinHeight { get; set => Set(ref field, value); }
    public float? Width { get; set => Set(ref field, value); }
    public float? Height { get; set => Set(ref field, value); }
    public float? MaxWidth { get; set => Set(ref field, value); }
    public float? MaxHeight { get; set => Set(ref field, value); }

    /// <summary>This element's share of the leftover width, relative to the shares of its siblings.</summary>
    public float GrowWidth { get; set => Set(ref field, value); }

    public float GrowHeight { get; set => Set(ref field, value); }

    /// <summary>True to exclude the element from its parent's layout, so that it keeps its own rectangle.</summary>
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

/// <summary>Arranges its children. Skips inactive children and those that fill the whole element, such as backdrops.</summary>
public abstract class LayoutGroup : LayoutComponent
{
    private protected readonly List<UiRect> Items = [];

    public Padding Padding { get; set => Set(ref field, value); }

    /// <summary>Alignment of the children if they do not fill the available space.</summary>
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

    /// <summary>Returns the space that the children need on one axis. Called after all children have been measured.</summary>
    internal abstract Extent Measure(int axis);

    /// <summary>Sets the position and size of the children on one axis.</summary>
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

    private protected float GetAlignment(int axis)
    {
        var alignment = Align.Fraction();
        return axis == 0 ? alignment.X : 1f - alignment.Y;
    }
}

/// <summary>Arranges its children in one line.</summary>
public abstract class LineLayout : LayoutGroup
{
    public float Spacing { get; set => Set(ref field, value); }

    public ChildSize ChildWidth { get; set => Set(ref field, value); }

    public ChildSize ChildHeight { get; set => Set(ref field, value); }

    private protected abstract int LineAxis { get; }

    private ChildSize SizeOn(int axis) => axis == 0 ? ChildWidth : ChildHeight;

    internal override Extent Measure(int axis)
    {
        var space = Padding.Total(axis);
        var sum = new Extent(0f, 0f, 0f, float.PositiveInfinity);
        foreach (var item in Items)
        {
            ref var e = ref item.Extent(axis);
            if (axis == LineAxis) sum = sum with { Min = sum.Min + e.Min, Preferred = sum.Preferred + e.Preferred };
            else sum = sum with { Min = MathF.Max(sum.Min, e.Min), Preferred = MathF.Max(sum.Preferred, e.Preferred) };
        }
        if (axis == LineAxis && Items.Count > 1) space += Spacing * (Items.Count - 1);
        return sum with { Min = sum.Min + space, Preferred = sum.Preferred + space };
    }

    internal override void Arrange(int axis)
    {
        if (Items.Count == 0) return;
        var space = Object.Rect!.Size[axis] - Padding.Total(axis);
        if (axis != LineAxis)
        {
            foreach (var item in Items)
            {
                ref var e = ref item.Extent(axis);
                var fills = SizeOn(axis) == ChildSize.Expand || e.Grow > 0f;
                var length = fills ? Math.Clamp(space, e.Min, MathF.Max(e.Min, e.Max)) : MathF.Min(e.Preferred, MathF.Max(e.Min, space));
                item.PlaceOnAxis(axis, Padding.Start(axis) + (space - length) * GetAlignment(axis), length);
            }
            return;
        }

        space -= Spacing * (Items.Count - 1);
        float min = 0f, preferred = 0f, grow = 0f;
        var minGrow = SizeOn(axis) == ChildSize.Expand ? 1f : 0f;
        foreach (var item in Items)
        {
            ref var e = ref item.Extent(axis);
            min += e.Min;
            preferred += e.Preferred;
            grow += MathF.Max(e.Grow, minGrow);
        }
        // If space is short, all children shrink towards their minimum size by the same fraction.
        var squeeze = space >= preferred ? 0f : preferred > min ? MathF.Min(1f, (preferred - space) / (preferred - min)) : 0f;
        var extraSpace = grow > 0f ? MathF.Max(0f, space - preferred) : 0f;
        var used = 0f;
        foreach (var item in Items) used += Length(item);
        var position = Padding.Start(axis) + (space - used) * GetAlignment(axis);
        foreach (var item in Items)
        {
            var length = Length(item);
            item.PlaceOnAxis(axis, position, length);
            position += length + Spacing;
        }

        float Length(UiRect item)
        {
            ref var e = ref item.Extent(axis);
            var share = grow > 0f ? extraSpace * MathF.Max(e.Grow, minGrow) / grow : 0f;
            return MathF.Min(e.Preferred - (e.Preferred - e.Min) * squeeze + share, e.Max);
        }
    }
}

/// <summary>Arranges its children from left to right.</summary>
public sealed class HorizontalLayout : LineLayout
{
    private protected override int LineAxis => 0;
}

/// <summary>Arranges its children from top to bottom.</summary>
public sealed class VerticalLayout : LineLayout
{
    private protected override int LineAxis => 1;
}

/// <summary>Arranges its children in rows of equal cells, starting at the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 CellSize { get; set => Set(ref field, value); } = new(100f, 100f);

    public Vector2 Spacing { get; set => Set(ref field, value); }

    /// <summary>Number of cells in a row. 0 for as many as fit.</summary>
    public int Columns { get; set => Set(ref field, value); }

    /// <summary>True to scale the cells, without distorting them, so that a row fills the width.</summary>
    public bool FillWidth { get; set => Set(ref field, value); }

    /// <summary>True to centre the last row if it is not full.</summary>
    public bool CenterLastRow { get; set => Set(ref field, value); }

    private int GetColumnCount()
    {
        if (Columns > 0) return Columns;
        var space = Object.Rect!.Size.X - Padding.Total(0) + Spacing.X;
        return Math.Max(1, (int)MathF.Floor((space + 0.01f) / MathF.Max(1f, CellSize.X + Spacing.X)));
    }

    private Vector2 GetCellSize(int columns)
    {
        if (!FillWidth || CellSize.X <= 0f) return CellSize;
        var width = (Object.Rect!.Size.X - Padding.Total(0) - Spacing.X * (columns - 1)) / columns;
        return CellSize * MathF.Max(0f, width / CellSize.X);
    }

    internal override Extent Measure(int axis)
    {
        var count = Items.Count;
        if (axis == 0)
        {
            // Without fixed columns, the grid prefers one row but can shrink to one column.
            var most = Columns > 0 ? Math.Min(Columns, Math.Max(count, 1)) : count;
            var least = Columns > 0 ? most : Math.Min(1, count);
            return new Extent(Row(least), Row(most), 0f, float.PositiveInfinity);
        }
        var columns = GetColumnCount();
        var rows = (count + columns - 1) / columns;
        var height = Padding.Total(1) + rows * GetCellSize(columns).Y + Math.Max(0, rows - 1) * Spacing.Y;
        return new Extent(height, height, 0f, float.PositiveInfinity);

        float Row(int cells) => Padding.Total(0) + cells * CellSize.X + Math.Max(0, cells - 1) * Spacing.X;
    }

    internal override void Arrange(int axis)
    {
        var count = Items.Count;
        if (count == 0) return;
        var columns = GetColumnCount();
        var cell = GetCellSize(columns);
        var lines = axis == 0 ? Math.Min(columns, count) : (count + columns - 1) / columns;
        var step = cell[axis] + Spacing[axis];
        var used = lines * step - Spacing[axis];
        var start = Padding.Start(axis) + (Object.Rect!.Size[axis] - Padding.Total(axis) - used) * GetAlignment(axis);
        var lastRow = count / columns * columns;
        var inset = CenterLastRow && axis == 0 ? (lines - count % columns) * step / 2f : 0f;
        for (var i = 0; i < count; i++)
            Items[i].PlaceOnAxis(axis, start + (axis == 0 ? i % columns : i / columns) * step + (i < lastRow ? 0f : inset), cell[axis]);
    }
}

/// <summary>Arranges its children evenly on an arc around the element's centre.</summary>
public sealed class RadialLayout : LayoutGroup
{
    public float Radius { get; set => Set(ref field, value); } = 100f;

    /// <summary>Angle of the first child in degrees: 0 is right, 90 is up.</summary>
    public float StartAngle { get; set => Set(ref field, value); } = 90f;

    /// <summary>Angle over which the children are spread, in degrees. 360 is the full circle.</summary>
    public float Arc { get; set => Set(ref field, value); } = 360f;

    public bool Clockwise { get; set => Set(ref field, value); } = true;

    /// <summary>True to rotate each child so that its top points outwards.</summary>
    public bool RotatesChildren { get; set => Set(ref field, value); }

    internal override Extent Measure(int axis)
    {
        var largest = 0f;
        foreach (var item in Items) largest = MathF.Max(largest, item.Extent(axis).Preferred);
        var length = 2f * Radius + largest + Padding.Total(axis);
        return new Extent(length, length, 0f, float.PositiveInfinity);
    }

    internal override void Arrange(int axis)
    {
        // A full circle has one more gap, between the last child and the first.
        var gaps = MathF.Abs(Arc) >= 360f ? Items.Count : Math.Max(1, Items.Count - 1);
        for (var i = 0; i < Items.Count; i++)
        {
            var angle = StartAngle + (Clockwise ? -1f : 1f) * Arc * i / gaps;
            var direction = Vector2.UnitX.Rotated(angle);
            var length = Items[i].Extent(axis).Preferred;
            var middle = Padding.Start(axis) + (Object.Rect!.Size[axis] - Padding.Total(axis)) * 0.5f;
            Items[i].PlaceOnAxis(axis, middle + Radius * (axis == 0 ? direction.X : -direction.Y) - length * 0.5f, length);
            if (RotatesChildren) Items[i].Transform.LocalRotation = angle - 90f;
        }
    }
}

/// <summary>Updates a layout. Widths come first, since a label's height depends on its width.</summary>
internal static class LayoutPass
{
    public static void Run(UiRect top)
    {
        for (var axis = 0; axis < 2; axis++)
        {
            Measure(top, axis);
            top.FitToContent(axis);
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
        var own = rect.GetFixedSize(axis);
        if (!float.IsNaN(own)) e = e with { Min = own, Preferred = own };
        if (rect.SpansParent(axis)) e.Grow = 1f;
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
