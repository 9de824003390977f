using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A place in a rectangle: where an element stands in its parent, a text in its frame, a row in its layout.</summary>
public enum Align { Center, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight }

/// <summary>
/// The rectangle of an interface element, in reference pixels with y up. It is tied to its parent's rectangle by anchors, and
/// moves the object's transform; scale and rotation stay free for tweens. Without a size of its own it fits what it holds:
/// a text, a picture, or a layout of children.
/// </summary>
public sealed class UiRect : Component
{
    private Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f);
    private Vector2 size;

    // The size beyond what the anchors span; NaN on an axis that fits its content.
    private Vector2 delta = new(float.NaN);

    // Where an anchored position of zero stands in the parent's space, as last applied to the transform.
    private Vector2 origin;

    // The position given before the rectangle sat on an object.
    private Vector2 early;

    // A layout gave the size on this axis.
    private bool placedX, placedY;

    // It spanned its parent on this axis before a layout placed it, and so takes all the room there.
    private bool spannedX, spannedY;

    internal LayoutGroup? Layout;
    internal LayoutItem? Item;
    internal IContent? Content;
    internal Extent ExtentX, ExtentY;
    internal bool IsQueued;

    /// <summary>
    /// In the middle of the parent, or at one of its edges or corners, with the pivot there too. Without a size it fits its content.
    /// </summary>
    public static UiRect At(Align place, float x = 0f, float y = 0f, float width = float.NaN, float height = float.NaN)
    {
        var corner = place.Fraction();
        return new UiRect { Anchor = corner, Pivot = corner, AnchoredPosition = new Vector2(x, y), delta = new Vector2(width, height) };
    }

    /// <summary>In the middle of the parent.</summary>
    public static UiRect Center(float width = float.NaN, float height = float.NaN, float x = 0f, float y = 0f) =>
        At(Align.Center, x, y, width, height);

    /// <summary>All of the parent, less a margin.</summary>
    public static UiRect Fill(float margin = 0f) => Fill(margin, margin, margin, margin);

    public static UiRect Fill(float left, float bottom, float right, float top) => new()
    {
        AnchorMin = Vector2.Zero,
        AnchorMax = Vector2.One,
        OffsetMin = new Vector2(left, bottom),
        OffsetMax = new Vector2(-right, -top),
    };

    /// <summary>Along one whole edge of the parent, this thick; the inset moves it away from that edge, the margin shortens both ends.</summary>
    public static UiRect Along(Align edge, float thickness = float.NaN, float inset = 0f, float margin = 0f)
    {
        var side = edge.Fraction();
        var rect = new UiRect { pivot = side };
        if (edge is Align.Top or Align.Bottom)
        {
            (rect.anchorMin, rect.anchorMax) = (new Vector2(0f, side.Y), new Vector2(1f, side.Y));
            rect.delta = new Vector2(-2f * margin, thickness);
            rect.AnchoredPosition = new Vector2(0f, edge == Align.Top ? -inset : inset);
            return rect;
        }
        if (edge is not (Align.Left or Align.Right)) throw new ArgumentException($"{edge} is no edge; expected Top, Bottom, Left or Right.",
            nameof(edge));
        (rect.anchorMin, rect.anchorMax) = (new Vector2(side.X, 0f), new Vector2(side.X, 1f));
        rect.delta = new Vector2(thickness, -2f * margin);
        rect.AnchoredPosition = new Vector2(edge == Align.Right ? -inset : inset, 0f);
        return rect;
    }

    /// <summary>The lower left anchor, from (0, 0) to (1, 1) of the parent.</summary>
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

    /// <summary>The upper right anchor; where it differs from the lower left one, the element grows with its parent.</summary>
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

    /// <summary>Sets both anchors to one point.</summary>
    public Vector2 Anchor
    {
        set
        {
            anchorMin = anchorMax = value;
            Refresh();
        }
    }

    /// <summary>The point of the element that its position names, and around which it turns and scales.</summary>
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

    /// <summary>The pivot's place, seen from the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => HasObject ? Transform.LocalPosition - Origin() : early;
        set
        {
            if (!HasObject)
            {
                early = value;
                return;
            }
            origin = Origin();
            Transform.LocalPosition = origin + value;
        }
    }

    /// <summary>The size as it stands. Setting it makes it the element's own size.</summary>
    public Vector2 Size
    {
        get => size;
        set => SizeDelta = value - Span;
    }

    public float Width
    {
        get => size.X;
        set => SizeDelta = new Vector2(value - Span.X, delta.Y);
    }

    public float Height
    {
        get => size.Y;
        set => SizeDelta = new Vector2(delta.X, value - Span.Y);
    }

    /// <summary>The size beyond what the anchors span; the whole size where they are one point. NaN on an axis fits the content.</summary>
    public Vector2 SizeDelta
    {
        get => new(float.IsNaN(delta.X) ? size.X - Span.X : delta.X, float.IsNaN(delta.Y) ? size.Y - Span.Y : delta.Y);
        set
        {
            var (sameX, sameY) = (delta.X.Equals(value.X), delta.Y.Equals(value.Y));
            if (sameX && sameY) return;
            delta = value;
            placedX &= sameX;
            placedY &= sameY;
            Refresh();
            MarkLayout();
        }
    }

    /// <summary>The lower left corner, seen from the lower left anchor.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - SizeDelta * pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>The upper right corner, seen from the upper right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + SizeDelta * (Vector2.One - pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>The lower left corner in the object's own space, whose zero is the pivot.</summary>
    public Vector2 Min => -pivot * size;

    public Vector2 Max => (Vector2.One - pivot) * size;

    /// <summary>The middle of the element in the object's own space.</summary>
    public Vector2 Middle => (new Vector2(0.5f) - pivot) * size;

    /// <summary>The upright rectangle in the world that holds the whole element.</summary>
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

    /// <summary>The nearest canvas above, if the element is on one.</summary>
    public Canvas? Canvas => Object.GetInParents<Canvas>();

    /// <summary>Where the screen shows the element's middle, in reference pixels from the lower left corner.</summary>
    public Vector2 OnScreen => Canvas is { } canvas ? canvas.WorldToScreen(Transform.TransformPoint(Middle)) : Vector2.Zero;

    /// <summary>The point of the object's own space that lies under a point of the screen.</summary>
    public Vector2 FromScreen(Vector2 point) =>
        Canvas is { } canvas ? Transform.InverseTransformPoint(canvas.ScreenToWorld(point)) : Vector2.Zero;

    /// <summary>True when the element covers a point of the world; one that is scaled to nothing covers none.</summary>
    public bool Covers(Vector2 worldPoint) =>
        Matrix3x2.Invert(Transform.World, out var back) && Contains(Vector2.Transform(worldPoint, back));

    /// <summary>True when this point of the object's own space lies inside.</summary>
    public bool Contains(Vector2 local)
    {
        var (min, max) = (Min, Max);
        return local.X >= min.X && local.Y >= min.Y && local.X <= max.X && local.Y <= max.Y;
    }

    /// <summary>Lays out this element, all above that depends on it, and all below, without waiting for the end of the frame.</summary>
    public void LayoutNow()
    {
        MarkLayout();
        Ui.Layout();
    }

    private Vector2 Span => HasObject && Object.Parent?.Rect is { } parent ? (anchorMax - anchorMin) * parent.size : Vector2.Zero;

    private Vector2 Origin() => HasObject && Object.Parent?.Rect is { } parent ? OriginIn(parent) : Vector2.Zero;

    /// <summary>Where an anchored position of zero would stand in a parent's space.</summary>
    internal Vector2 OriginIn(UiRect parent) => (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) * parent.size;

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        AnchoredPosition = min + (max - min) * pivot;
    }

    internal void Attach()
    {
        Transform.LocalPosition += early;
        Refresh();
        RefreshChildren();
    }

    internal void LeaveParent()
    {
        if (Object is { ActiveInHierarchy: true, Parent.Rect: { Layout: not null } above }) above.MarkLayout();
    }

    internal void ParentChanged(bool keptWorldPlace)
    {
        placedX = placedY = false;
        if (keptWorldPlace) origin = Origin();
        Refresh();
        MarkLayout();
    }

    /// <summary>Follows the anchors after a change of them, of the own size or of the parent's rectangle.</summary>
    internal void Refresh()
    {
        if (!HasObject) return;
        var at = Origin();
        if (at != origin)
        {
            Transform.LocalPosition += at - origin;
            origin = at;
        }
        var span = Span;
        var wanted = new Vector2(
            placedX || FitsContent(0) ? size.X : span.X + (float.IsNaN(delta.X) ? 0f : delta.X),
            placedY || FitsContent(1) ? size.Y : span.Y + (float.IsNaN(delta.Y) ? 0f : delta.Y));
        Resize(wanted, markLayout: true);
    }

    /// <summary>A layout gave it its place.</summary>
    internal bool IsPlaced => placedX && placedY;

    /// <summary>Layouts pass over what fills its parent, such as a backdrop, and what asks to be left alone.</summary>
    internal bool IsLaidOut => Item is not { IgnoresLayout: true } && (anchorMin.X == anchorMax.X || anchorMin.Y == anchorMax.Y);

    /// <summary>The size that was asked for; NaN on an axis that fits the content.</summary>
    internal Vector2 GivenSize => delta;

    internal bool Spans(int axis) => anchorMin[axis] != anchorMax[axis] || (axis == 0 ? spannedX : spannedY);

    internal bool FitsContent(int axis) => float.IsNaN(delta[axis]) && anchorMin[axis] == anchorMax[axis];

    /// <summary>The size that the template or the game gave it on this axis, or NaN.</summary>
    internal float OwnSize(int axis) => anchorMin[axis] == anchorMax[axis] ? delta[axis] : float.NaN;

    /// <summary>Takes the size that the content prefers, where the element has no other.</summary>
    internal void FitNow(int axis)
    {
        if (!FitsContent(axis) || (axis == 0 ? placedX : placedY)) return;
        var to = size;
        to[axis] = Extent(axis).Preferred;
        Resize(to, markLayout: false);
    }

    /// <summary>A layout puts the element's near edge here, measured from the parent's left or top edge.</summary>
    internal void Place(int axis, float start, float length)
    {
        // Placed elements hang on the upper left corner, so that their anchored positions count from there.
        if (anchorMin[axis] != anchorMax[axis])
        {
            delta[axis] = float.NaN;
            if (axis == 0) spannedX = true;
            else spannedY = true;
        }
        var corner = axis == 0 ? 0f : 1f;
        anchorMin[axis] = anchorMax[axis] = corner;
        if (axis == 0) placedX = true;
        else placedY = true;
        var to = size;
        to[axis] = length;
        Resize(to, markLayout: false);
        origin = Origin();
        var position = Transform.LocalPosition;
        var moved = origin[axis] + (axis == 0 ? start + pivot.X * length : -start - (1f - pivot.Y) * length);
        if (position[axis] == moved) return;
        position[axis] = moved;
        Transform.LocalPosition = position;
    }

    internal ref Extent Extent(int axis)
    {
        if (axis == 0) return ref ExtentX;
        return ref ExtentY;
    }

    private void Resize(Vector2 to, bool markLayout)
    {
        if (to == size) return;
        var widthChanged = to.X != size.X;
        size = to;
        if (markLayout && (Layout is not null || widthChanged && Content is { HeightFollowsWidth: true })) MarkLayout();
        RefreshChildren();
    }

    private void RefreshChildren()
    {
        if (!HasObject || Object.ChildList is not { } children) return;
        for (var i = 0; i < children.Count; i++) children[i].Rect?.Refresh();
    }

    /// <summary>Asks for a layout of this element and of all layouts above that it may push about.</summary>
    public void MarkLayout()
    {
        if (!HasObject || !Object.ActiveInHierarchy) return;
        var top = this;
        while (top.IsLaidOut && top.Object.Parent?.Rect is { Layout: not null } above) top = above;
        Ui.Queue(top);
    }

    protected internal override void OnEnabled()
    {
        Refresh();
        MarkLayout();
    }

    protected internal override void OnDisabled()
    {
        if (IsLaidOut && Object.Parent?.Rect is { Layout: not null } above) above.MarkLayout();
    }
}

/// <summary>How much room an element asks for on one axis.</summary>
internal record struct Extent(float Min, float Preferred, float Grow, float Max);

/// <summary>What an element shows when that has a size by nature: a text, a picture.</summary>
internal interface IContent
{
    /// <summary>The natural size on an axis; for the height, the element's width is settled already.</summary>
    float NaturalSize(int axis);

    /// <summary>The content can be squeezed below its natural size on this axis.</summary>
    bool CanShrink(int axis) => false;

    bool HeightFollowsWidth => false;
}

public static class AlignExtensions
{
    /// <summary>The place as a fraction of a rectangle, from (0, 0) at the lower left.</summary>
    public static Vector2 Fraction(this Align place) => place switch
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
