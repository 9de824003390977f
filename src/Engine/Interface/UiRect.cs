using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Alignment of an element, text or a layout's children within a rectangle.</summary>
public enum Align { Center, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight }

/// <summary>Rectangle of a UI element in reference pixels. Without a size, it fits its content.</summary>
public sealed class UiRect : Component
{
    private Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f);
    private Vector2 size;

    // See SizeDelta. NaN on an axis where the element fits its content.
    private Vector2 sizeDelta = new(float.NaN);

    // Last known anchor point in the parent. If this point moves, the element moves with it.
    private Vector2 origin;

    // Anchored position that was set before the rectangle was added to an object.
    private Vector2 pendingPosition;

    // Whether a layout has set the position and size, for each axis.
    private bool placedX, placedY;

    // True if the element was stretched between its anchors before a layout replaced them.
    private bool spannedX, spannedY;

    internal LayoutGroup? Layout;
    internal LayoutItem? Item;
    internal IContent? Content;
    internal Extent ExtentX, ExtentY;
    internal bool IsQueued;

    /// <summary>Creates a rectangle at an offset from the centre, an edge or a corner of its parent. A size of NaN fits the content.</summary>
    public static UiRect At(Align align, float x = 0f, float y = 0f, float width = float.NaN, float height = float.NaN)
    {
        var corner = align.Fraction();
        return new UiRect { Anchor = corner, Pivot = corner, AnchoredPosition = new Vector2(x, y), sizeDelta = new Vector2(width, height) };
    }

    /// <summary>Creates a rectangle at an offset from the centre of its parent.</summary>
    public static UiRect Center(float width = float.NaN, float height = float.NaN, float x = 0f, float y = 0f) =>
        At(Align.Center, x, y, width, height);

    /// <summary>Creates a rectangle that fills its parent except for a margin.</summary>
    public static UiRect Fill(float margin = 0f) => Fill(margin, margin, margin, margin);

    public static UiRect Fill(float left, float bottom, float right, float top) => new()
    {
        AnchorMin = Vector2.Zero,
        AnchorMax = Vector2.One,
        OffsetMin = new Vector2(left, bottom),
        OffsetMax = new Vector2(-right, -top),
    };

    /// <summary>Creates a rectangle along an edge of its parent.</summary>
    /// <param name="inset">Distance from that edge.</param>
    /// <param name="margin">Distance from the two neighbouring edges.</param>
    public static UiRect Along(Align edge, float thickness = float.NaN, float inset = 0f, float margin = 0f)
    {
        var side = edge.Fraction();
        var rect = new UiRect { pivot = side };
        if (edge is Align.Top or Align.Bottom)
        {
            (rect.anchorMin, rect.anchorMax) = (new Vector2(0f, side.Y), new Vector2(1f, side.Y));
            rect.sizeDelta = new Vector2(-2f * margin, thickness);
            rect.AnchoredPosition = new Vector2(0f, edge == Align.Top ? -inset : inset);
            return rect;
        }
        if (edge is not (Align.Left or Align.Right)) throw new ArgumentException($"{edge} is not an edge; expected Top, Bottom, Left or Right.",
            nameof(edge));
        (rect.anchorMin, rect.anchorMax) = (new Vector2(side.X, 0f), new Vector2(side.X, 1f));
        rect.sizeDelta = new Vector2(thickness, -2f * margin);
        rect.AnchoredPosition = new Vector2(edge == Align.Right ? -inset : inset, 0f);
        return rect;
    }

    /// <summary>Lower left anchor, as a fraction of the parent's size from (0, 0) to (1, 1).</summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set
        {
            if (anchorMin == value) return;
            anchorMin = value;
            Refresh();
        }
    }

    /// <summary>Upper right anchor. On an axis where it differs from <see cref="AnchorMin"/>, the element grows with its parent.</summary>
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set
        {
            if (anchorMax == value) return;
            anchorMax = value;
            Refresh();
        }
    }

    /// <summary>Sets both anchors to the same point.</summary>
    public Vector2 Anchor
    {
        set
        {
            anchorMin = anchorMax = value;
            Refresh();
        }
    }

    /// <summary>Point to which <see cref="AnchoredPosition"/> refers, and around which the element rotates and scales.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (pivot == value) return;
            pivot = value;
            Refresh();
            RefreshChildren();
        }
    }

    /// <summary>Position of the pivot relative to the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => HasObject ? Transform.LocalPosition - GetOrigin() : pendingPosition;
        set
        {
            if (!HasObject)
            {
                pendingPosition = value;
                return;
            }
            origin = GetOrigin();
            Transform.LocalPosition = origin + value;
        }
    }

    /// <summary>The current size. Setting it gives the element a fixed size.</summary>
    public Vector2 Size
    {
        get => size;
        set => SizeDelta = value - AnchorSpan;
    }

    public float Width
    {
        get => size.X;
        set => SizeDelta = new Vector2(value - AnchorSpan.X, sizeDelta.Y);
    }

    public float Height
    {
        get => size.Y;
        set => SizeDelta = new Vector2(sizeDelta.X, value - AnchorSpan.Y);
    }

    /// <summary>Size minus the distance between the anchors. Set NaN on an axis to fit the content.</summary>
    public Vector2 SizeDelta
    {
        get => new(float.IsNaN(sizeDelta.X) ? size.X - AnchorSpan.X : sizeDelta.X, float.IsNaN(sizeDelta.Y) ? size.Y - AnchorSpan.Y : sizeDelta.Y);
        set
        {
            var (sameX, sameY) = (sizeDelta.X.Equals(value.X), sizeDelta.Y.Equals(value.Y));
            if (sameX && sameY) return;
            sizeDelta = value;
            placedX &= sameX;
            placedY &= sameY;
            Refresh();
            MarkLayout();
        }
    }

    /// <summary>Lower left corner relative to the lower left anchor.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - SizeDelta * pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>Upper right corner relative to the upper right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + SizeDelta * (Vector2.One - pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>Lower left corner relative to the pivot.</summary>
    public Vector2 Min => -pivot * size;

    public Vector2 Max => (Vector2.One - pivot) * size;

    /// <summary>Centre of the element in local space.</summary>
    public Vector2 Middle => (new Vector2(0.5f) - pivot) * size;

    /// <summary>Axis-aligned bounding box of the element in world space.</summary>
    public Rect WorldBounds
    {
        get
        {
            ref readonly var world = ref Transform.World;
            var middle = Vector2.Transform(Middle, world);
            var half = new Vector2(
                MathF.Abs(world.M11) * size.X + MathF.Abs(world.M21) * size.Y,
                MathF.Abs(world.M12) * size.X + MathF.Abs(world.M22) * size.Y) * 0.5f;
            return new Rect(middle - half, middle + half);
        }
    }

    /// <summary>The canvas that draws this element. Null if it is not on a canvas.</summary>
    public Canvas? Canvas => Object.GetInParents<Canvas>();

    /// <summary>Screen position of the element's centre, in reference pixels from the lower left corner.</summary>
    public Vector2 ScreenPosition => Canvas is { } canvas ? canvas.WorldToScreen(Transform.TransformPoint(Middle)) : Vector2.Zero;

    /// <summary>Converts a screen position to the element's local space.</summary>
    public Vector2 FromScreen(Vector2 point) =>
        Canvas is { } canvas ? Transform.InverseTransformPoint(canvas.ScreenToWorld(point)) : Vector2.Zero;

    /// <summary>True if the element covers a point in world space.</summary>
    public bool Covers(Vector2 worldPoint) =>
        Matrix3x2.Invert(Transform.World, out var inverse) && Contains(Vector2.Transform(worldPoint, inverse));

    /// <summary>True if a point in local space lies inside the rectangle.</summary>
    public bool Contains(Vector2 local)
    {
        var (min, max) = (Min, Max);
        return local.X >= min.X && local.Y >= min.Y && local.X <= max.X && local.Y <= max.Y;
    }

    /// <summary>Updates the layout of this element immediately, together with all ancestors and descendants that depend on it.</summary>
    public void LayoutNow()
    {
        MarkLayout();
        Ui.Layout();
    }

    private Vector2 AnchorSpan => HasObject && Object.Parent?.Rect is { } parent ? (anchorMax - anchorMin) * parent.size : Vector2.Zero;

    private Vector2 GetOrigin() => HasObject && Object.Parent?.Rect is { } parent ? OriginIn(parent) : Vector2.Zero;

    /// <summary>Returns the point in a parent's local space from which the anchored position is measured.</summary>
    internal Vector2 OriginIn(UiRect parent) => (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) * parent.size;

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        AnchoredPosition = min + (max - min) * pivot;
    }

    internal void Attach()
    {
        Transform.LocalPosition += pendingPosition;
        Refresh();
        RefreshChildren();
    }

    internal void OnLeavingParent()
    {
        if (Object is { ActiveInHierarchy: true, Parent.Rect: { Layout: not null } parentRect }) parentRect.MarkLayout();
    }

    internal void OnParentChanged(bool keptWorldPosition)
    {
        placedX = placedY = false;
        if (keptWorldPosition) origin = GetOrigin();
        Refresh();
        MarkLayout();
    }

    /// <summary>Updates position and size after the anchors, the element's own size or the parent's rectangle have changed.</summary>
    internal void Refresh()
    {
        if (!HasObject) return;
        var newOrigin = GetOrigin();
        if (newOrigin != origin)
        {
            Transform.LocalPosition += newOrigin - origin;
            origin = newOrigin;
        }
        var span = AnchorSpan;
        var wanted = new Vector2(
            placedX || FitsContent(0) ? size.X : span.X + (float.IsNaN(sizeDelta.X) ? 0f : sizeDelta.X),
            placedY || FitsContent(1) ? size.Y : span.Y + (float.IsNaN(sizeDelta.Y) ? 0f : sizeDelta.Y));
        Resize(wanted, markLayout: true);
    }

    /// <summary>True if a layout has set the element's position and size.</summary>
    internal bool IsPlaced => placedX && placedY;

    /// <summary>True if the parent's layout includes this element. Elements that fill their parent are skipped.</summary>
    internal bool IsLaidOut => Item is not { IgnoresLayout: true } && (anchorMin.X == anchorMax.X || anchorMin.Y == anchorMax.Y);

    /// <summary><see cref="SizeDelta"/> as it was set. NaN on each axis on which the element fits its content.</summary>
    internal Vector2 GivenSize => sizeDelta;

    internal bool SpansParent(int axis) => anchorMin[axis] != anchorMax[axis] || (axis == 0 ? spannedX : spannedY);

    internal bool FitsContent(int axis) => float.IsNaN(sizeDelta[axis]) && anchorMin[axis] == anchorMax[axis];

    /// <summary>Returns the fixed size on an axis, or NaN if there is none.</summary>
    internal float GetFixedSize(int axis) => anchorMin[axis] == anchorMax[axis] ? sizeDelta[axis] : float.NaN;

    /// <summary>Applies the content's preferred size on an axis, unless a layout has already set the size.</summary>
    internal void FitToContent(int axis)
    {
        if (!FitsContent(axis) || (axis == 0 ? placedX : placedY)) return;
        var newSize = size;
        newSize[axis] = Extent(axis).Preferred;
        Resize(newSize, markLayout: false);
    }

    /// <summary>Sets the element's start and length along one axis, measured from the parent's left or top edge.</summary>
    internal void PlaceOnAxis(int axis, float start, float length)
    {
        // A layout measures from the parent's upper left corner, so anchor the element there.
        if (anchorMin[axis] != anchorMax[axis])
        {
            // The length now comes from the layout, not from the anchors. NaN means that the element has no fixed size.
            sizeDelta[axis] = float.NaN;
            if (axis == 0) spannedX = true;
            else spannedY = true;
        }
        var corner = axis == 0 ? 0f : 1f;
        anchorMin[axis] = anchorMax[axis] = corner;
        if (axis == 0) placedX = true;
        else placedY = true;
        var newSize = size;
        newSize[axis] = length;
        Resize(newSize, markLayout: false);
        origin = GetOrigin();
        var position = Transform.LocalPosition;
        var newPosition = origin[axis] + (axis == 0 ? start + pivot.X * length : -start - (1f - pivot.Y) * length);
        if (position[axis] == newPosition) return;
        position[axis] = newPosition;
        Transform.LocalPosition = position;
    }

    internal ref Extent Extent(int axis)
    {
        if (axis == 0) return ref ExtentX;
        return ref ExtentY;
    }

    private void Resize(Vector2 newSize, bool markLayout)
    {
        if (newSize == size) return;
        var widthChanged = newSize.X != size.X;
        size = newSize;
        if (markLayout && (Layout is not null || widthChanged && Content is { HeightFollowsWidth: true })) MarkLayout();
        RefreshChildren();
    }

    private void RefreshChildren()
    {
        if (!HasObject || Object.ChildList is not { } children) return;
        for (var i = 0; i < children.Count; i++) children[i].Rect?.Refresh();
    }

    /// <summary>Requests a new layout for this element and for the ancestors that it may affect.</summary>
    public void MarkLayout()
    {
        if (!HasObject || !Object.ActiveInHierarchy) return;
        var top = this;
        while (top.IsLaidOut && top.Object.Parent?.Rect is { Layout: not null } parentRect) top = parentRect;
        Ui.Queue(top);
    }

    protected internal override void OnEnabled()
    {
        Refresh();
        MarkLayout();
    }

    protected internal override void OnDisabled()
    {
        if (IsLaidOut && Object.Parent?.Rect is { Layout: not null } parentRect) parentRect.MarkLayout();
    }
}

/// <summary>Sizes that an element requests on one axis, and its share of the leftover space.</summary>
internal record struct Extent(float Min, float Preferred, float Grow, float Max);

/// <summary>Content with an intrinsic size, such as text or a sprite.</summary>
internal interface IContent
{
    /// <summary>Returns the intrinsic size on an axis. The width is final before the height is requested.</summary>
    float NaturalSize(int axis);

    /// <summary>Returns true if the content can shrink below its intrinsic size on an axis.</summary>
    bool CanShrink(int axis) => false;

    bool HeightFollowsWidth => false;
}

public static class AlignExtensions
{
    /// <summary>Returns the alignment as a point, from (0, 0) at the lower left to (1, 1).</summary>
    public static Vector2 Fraction(this Align align) => align switch
    {
        Align.Left => new Vector2(0f, 0.5f),
        Align.Right => new Vector2(1f, 0.5f),
        Align.Top => new Vector2(0.5f, 1f),
        Align.Bottom => new Vector2(0.5f, 0f),
        Align.TopLeft => new Vector2(0f, 1f),
        Align.TopRight => Vector2.One,
        Align.BottomLeft => Vector2.Zero,
        Align.BottomRight => new Vector2(1f, 0f),
        _ => new Vector2(0.5f),
    };
}
