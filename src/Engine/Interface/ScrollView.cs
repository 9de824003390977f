using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Shows a part of larger content that can be scrolled by dragging or with the wheel.</summary>
public sealed class ScrollView : Component, IDraggable, IWheelable, ITouchable
{
    /// <summary>Fraction of the scrolling speed that remains one second after the player has flung the content.</summary>
    private const float SpeedKeptPerSecond = 0.1f;

    private const float MinSpeed = 8f;
    private const float WheelStep = 140f;

    private Vector2 speed;
    private Vector2 wheelOffset;
    private Vector2 dragStart;
    private Vector2 dragStartOffset;
    private bool isDragged;
    private Tween? scrollTween;

    /// <summary>The scrolled element. By default, the first child.</summary>
    public UiRect? Content { get; set; }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>True if the content can be dragged beyond its ends and springs back.</summary>
    public bool IsElastic { get; set; } = true;

    public bool HasInertia { get; set; } = true;

    /// <summary>True to clip the content to the view.</summary>
    public bool Clips { get; set; } = true;

    /// <summary>Raised with the new offset whenever the content moves.</summary>
    public Listeners<Vector2> Scrolled { get; } = new();

    private UiRect View => Object.RequireRect();

    /// <summary>Maximum <see cref="Offset"/> on each axis.</summary>
    public Vector2 Range => Content is { } content
        ? Vector2.Max(Vector2.Zero, content.Size - View.Size) * new Vector2(Horizontal ? 1f : 0f, Vertical ? 1f : 0f)
        : Vector2.Zero;

    /// <summary>Distance by which the content has been scrolled to the left and up.</summary>
    public Vector2 Offset
    {
        get => Content is { } content ? new Vector2(-content.AnchoredPosition.X, content.AnchoredPosition.Y) : Vector2.Zero;
        set
        {
            if (Content is null || value == Offset) return;
            Content.AnchoredPosition = new Vector2(-value.X, value.Y);
            Scrolled.InvokeSafely(this, value);
        }
    }

    /// <summary>Scroll position, from 1 at the top to 0 at the bottom. Setting it stops any movement.</summary>
    public float VerticalPosition
    {
        get => Range.Y > 0f ? 1f - Offset.Y / Range.Y : 1f;
        set => JumpTo(Offset with { Y = (1f - value) * Range.Y });
    }

    bool ITouchable.BlocksTouches => true;

    /// <summary>Scrolls an element as close to the centre of the view as possible.</summary>
    public Tween ScrollTo(UiRect element, float seconds = 0.35f)
    {
        View.LayoutNow();
        var middle = Content!.Transform.InverseTransformPoint(element.Transform.TransformPoint(element.Middle))
            - new Vector2(Content.Min.X, Content.Max.Y);
        var goal = Vector2.Clamp(new Vector2(middle.X, -middle.Y) - View.Size * 0.5f, Vector2.Zero, Range);
        Stop();
        return scrollTween = Tweens.To(this, static x => x.Offset, static (x, v) => x.Offset = v, goal, seconds).SetUnscaled();
    }

    public void Stop()
    {
        speed = wheelOffset = Vector2.Zero;
        scrollTween?.Kill();
        scrollTween = null;
    }

    bool IDraggable.TakesDrag(Vector2 direction) =>
        Horizontal && Vertical || (MathF.Abs(direction.X) > MathF.Abs(direction.Y) ? Horizontal : Vertical);

    void IDraggable.OnHold(Press press)
    {
        // A touch that stops a fast list is not meant as a click.
        if (speed.Length() > 400f) press.Cancel();
        Stop();
    }

    void IDraggable.OnDragStart(Press press)
    {
        isDragged = true;
        speed = Vector2.Zero;
        dragStart = press.PositionIn(View);
        dragStartOffset = Offset;
    }

    void IDraggable.OnDrag(Press press)
    {
        if (Content is null) return;
        var moved = press.PositionIn(View) - dragStart;
        var wanted = dragStartOffset + new Vector2(Horizontal ? -moved.X : 0f, Vertical ? moved.Y : 0f);
        var next = new Vector2(ApplyResistance(wanted.X, Range.X, View.Width), ApplyResistance(wanted.Y, Range.Y, View.Height));
        if (Time.UnscaledDelta > 0f)
            speed = Vector2.Lerp(speed, (next - Offset) / Time.UnscaledDelta, 1f - MathF.Exp(-20f * Time.UnscaledDelta));
        Offset = next;
    }

    void IDraggable.OnDragEnd(Press press)
    {
        isDragged = false;
        if (!HasInertia) speed = Vector2.Zero;
    }

    bool IWheelable.OnWheel(float clicks)
    {
        var wheelDelta = Vertical ? new Vector2(0f, -clicks * WheelStep) : new Vector2(-clicks * WheelStep, 0f);
        var goal = Vector2.Clamp(Offset + wheelOffset + wheelDelta, Vector2.Zero, Range);
        // When the content has reached its end, the wheel scrolls the outer scroll view instead.
        if (Vector2.Distance(goal, Offset + wheelOffset) < 0.5f) return false;
        Stop();
        wheelOffset = goal - Offset;
        return true;
    }

    protected internal override void OnWake()
    {
        if (Clips && Get<Mask>() is null) Object.Add(new Mask());
        if (Content is null && Object.Children.Count > 0) Content = Object.Children[0].RequireRect();
        if (Content is not { } content) return;
        // On an axis that does not scroll, the content is stretched to the size of the view.
        content.Pivot = new Vector2(0f, 1f);
        content.AnchorMin = new Vector2(0f, Vertical ? 1f : 0f);
        content.AnchorMax = new Vector2(Horizontal ? 0f : 1f, 1f);
        content.SizeDelta = new Vector2(Horizontal ? content.GivenSize.X : 0f, Vertical ? content.GivenSize.Y : 0f);
        content.AnchoredPosition = Vector2.Zero;
    }

    protected internal override void OnDisabled()
    {
        isDragged = false;
        Stop();
        Offset = Vector2.Clamp(Offset, Vector2.Zero, Range);
    }

    protected internal override void OnUpdate()
    {
        if (isDragged || Content is null || scrollTween is { IsActive: true }) return;
        var seconds = Time.UnscaledDelta;
        var (offset, range) = (Offset, Range);
        if (wheelOffset != Vector2.Zero)
        {
            var step = wheelOffset.Length() < 1f ? wheelOffset : wheelOffset * (1f - MathF.Exp(-16f * seconds));
            wheelOffset -= step;
            Offset = offset + step;
            return;
        }
        var inside = Vector2.Clamp(offset, Vector2.Zero, range);
        if (speed == Vector2.Zero && offset == inside) return;
        Offset = new Vector2(MoveFreely(offset.X, inside.X, ref speed.X, seconds), MoveFreely(offset.Y, inside.Y, ref speed.Y, seconds));
    }

    private float MoveFreely(float offset, float inside, ref float speed, float seconds)
    {
        if (!IsElastic)
        {
            if (offset != inside) speed = 0f;
            offset = inside;
        }
        if (offset != inside)
        {
            // Content that has scrolled past its end slows down quickly and springs back.
            speed *= MathF.Exp(-18f * seconds);
            offset += speed * seconds;
            offset += (inside - offset) * (1f - MathF.Exp(-11f * seconds));
            if (MathF.Abs(offset - inside) >= 0.5f) return offset;
            speed = 0f;
            return inside;
        }
        speed *= MathF.Pow(SpeedKeptPerSecond, seconds);
        if (MathF.Abs(speed) < MinSpeed) speed = 0f;
        return offset + speed * seconds;
    }

    /// <summary>Returns the offset during a drag. Past the content's end, it lags behind the finger.</summary>
    private float ApplyResistance(float wanted, float range, float view)
    {
        var beyond = wanted < 0f ? wanted : wanted > range ? wanted - range : 0f;
        if (beyond == 0f) return wanted;
        if (!IsElastic || view <= 0f) return wanted - beyond;
        var resisted = (1f - 1f / (MathF.Abs(beyond) * 0.55f / view + 1f)) * view;
        return wanted - beyond + MathF.CopySign(resisted, beyond);
    }

    private void JumpTo(Vector2 to)
    {
        Stop();
        Offset = to;
    }
}
