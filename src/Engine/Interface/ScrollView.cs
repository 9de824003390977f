using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>
/// Shows a part of a larger content, which is dragged, flung and turned by the wheel. The content is its first child unless another
/// one is named; it hangs on the upper left corner and fits what it holds.
/// </summary>
public sealed class ScrollView : Component, IDraggable, IWheelable, ITouchable
{
    /// <summary>The part of its speed that a flung content keeps after a second.</summary>
    private const float KeptSpeed = 0.1f;

    private const float SlowestSpeed = 8f;
    private const float WheelStep = 140f;

    private Vector2 speed;
    private Vector2 glide;
    private Vector2 grabbed;
    private Vector2 pulled;
    private bool isHeld;
    private Tween? scrolling;

    public UiRect? Content { get; set; }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>The content can be pulled beyond its ends and springs back.</summary>
    public bool IsElastic { get; set; } = true;

    public bool HasInertia { get; set; } = true;

    /// <summary>Hides what is outside the view.</summary>
    public bool Clips { get; set; } = true;

    /// <summary>Hears of every movement, with the offset.</summary>
    public Listeners<Vector2> Scrolled { get; } = new();

    private UiRect View => Object.RequireRect();

    /// <summary>How far the content can move.</summary>
    public Vector2 Range => Content is { } content
        ? Vector2.Max(Vector2.Zero, content.Size - View.Size) * new Vector2(Horizontal ? 1f : 0f, Vertical ? 1f : 0f)
        : Vector2.Zero;

    /// <summary>How far the content has moved, to the left and up.</summary>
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

    /// <summary>1 at the top, 0 at the bottom. Setting it stops the content there.</summary>
    public float VerticalPosition
    {
        get => Range.Y > 0f ? 1f - Offset.Y / Range.Y : 1f;
        set => Jump(Offset with { Y = (1f - value) * Range.Y });
    }

    bool ITouchable.BlocksTouches => true;

    /// <summary>Brings an element of the content to the middle of the view, as far as the ends allow.</summary>
    public Tween ScrollTo(UiRect element, float seconds = 0.35f)
    {
        View.LayoutNow();
        var middle = Content!.Transform.InverseTransformPoint(element.Transform.TransformPoint(element.Middle))
            - new Vector2(Content.Min.X, Content.Max.Y);
        var goal = Vector2.Clamp(new Vector2(middle.X, -middle.Y) - View.Size * 0.5f, Vector2.Zero, Range);
        Stop();
        return scrolling = Tweens.To(this, static x => x.Offset, static (x, v) => x.Offset = v, goal, seconds).SetUnscaled();
    }

    public void Stop()
    {
        speed = glide = Vector2.Zero;
        scrolling?.Kill();
        scrolling = null;
    }

    bool IDraggable.TakesDrag(Vector2 direction) =>
        Horizontal && Vertical || (MathF.Abs(direction.X) > MathF.Abs(direction.Y) ? Horizontal : Vertical);

    void IDraggable.OnHold(Press press)
    {
        // A finger that stops a flying list does not mean what happens to lie under it.
        if (speed.Length() > 400f) press.Cancel();
        Stop();
    }

    void IDraggable.OnDragStart(Press press)
    {
        isHeld = true;
        speed = Vector2.Zero;
        grabbed = press.PositionIn(View);
        pulled = Offset;
    }

    void IDraggable.OnDrag(Press press)
    {
        if (Content is null) return;
        var moved = press.PositionIn(View) - grabbed;
        var wanted = pulled + new Vector2(Horizontal ? -moved.X : 0f, Vertical ? moved.Y : 0f);
        var next = new Vector2(Yield(wanted.X, Range.X, View.Width), Yield(wanted.Y, Range.Y, View.Height));
        if (Time.UnscaledDelta > 0f)
            speed = Vector2.Lerp(speed, (next - Offset) / Time.UnscaledDelta, 1f - MathF.Exp(-20f * Time.UnscaledDelta));
        Offset = next;
    }

    void IDraggable.OnDragEnd(Press press)
    {
        isHeld = false;
        if (!HasInertia) speed = Vector2.Zero;
    }

    bool IWheelable.OnWheel(float clicks)
    {
        var way = Vertical ? new Vector2(0f, -clicks * WheelStep) : new Vector2(-clicks * WheelStep, 0f);
        var goal = Vector2.Clamp(Offset + glide + way, Vector2.Zero, Range);
        // At its end, the wheel belongs to the list around this one.
        if (Vector2.Distance(goal, Offset + glide) < 0.5f) return false;
        Stop();
        glide = goal - Offset;
        return true;
    }

    protected internal override void OnWake()
    {
        if (Clips && Get<Mask>() is null) Object.Add(new Mask());
        if (Content is null && Object.Children.Count > 0) Content = Object.Children[0].RequireRect();
        if (Content is not { } content) return;
        // Where the content does not scroll, it is as wide or high as the view.
        content.Pivot = new Vector2(0f, 1f);
        content.AnchorMin = new Vector2(0f, Vertical ? 1f : 0f);
        content.AnchorMax = new Vector2(Horizontal ? 0f : 1f, 1f);
        content.SizeDelta = new Vector2(Horizontal ? content.GivenSize.X : 0f, Vertical ? content.GivenSize.Y : 0f);
        content.AnchoredPosition = Vector2.Zero;
    }

    protected internal override void OnDisabled()
    {
        isHeld = false;
        Stop();
        Offset = Vector2.Clamp(Offset, Vector2.Zero, Range);
    }

    protected internal override void OnUpdate()
    {
        if (isHeld || Content is null || scrolling is { IsActive: true }) return;
        var seconds = Time.UnscaledDelta;
        var (at, range) = (Offset, Range);
        if (glide != Vector2.Zero)
        {
            var step = glide.Length() < 1f ? glide : glide * (1f - MathF.Exp(-16f * seconds));
            glide -= step;
            Offset = at + step;
            return;
        }
        var inside = Vector2.Clamp(at, Vector2.Zero, range);
        if (speed == Vector2.Zero && at == inside) return;
        Offset = new Vector2(Coast(at.X, inside.X, ref speed.X, seconds), Coast(at.Y, inside.Y, ref speed.Y, seconds));
    }

    private float Coast(float at, float inside, ref float speed, float seconds)
    {
        if (!IsElastic)
        {
            if (at != inside) speed = 0f;
            at = inside;
        }
        if (at != inside)
        {
            // Beyond the end it loses its speed quickly, then springs back.
            speed *= MathF.Exp(-18f * seconds);
            at += speed * seconds;
            at += (inside - at) * (1f - MathF.Exp(-11f * seconds));
            if (MathF.Abs(at - inside) >= 0.5f) return at;
            speed = 0f;
            return inside;
        }
        speed *= MathF.Pow(KeptSpeed, seconds);
        if (MathF.Abs(speed) < SlowestSpeed) speed = 0f;
        return at + speed * seconds;
    }

    /// <summary>Beyond its ends the content follows the finger less and less.</summary>
    private float Yield(float wanted, float range, float view)
    {
        var beyond = wanted < 0f ? wanted : wanted > range ? wanted - range : 0f;
        if (beyond == 0f) return wanted;
        if (!IsElastic || view <= 0f) return wanted - beyond;
        var given = (1f - 1f / (MathF.Abs(beyond) * 0.55f / view + 1f)) * view;
        return wanted - beyond + MathF.CopySign(given, beyond);
    }

    private void Jump(Vector2 to)
    {
        Stop();
        Offset = to;
    }
}
