using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A finger, or the mouse button, held down on an element.</summary>
public sealed class Press
{
    internal Press(Touch touch) => (Id, Start, Position) = (touch.Id, touch.Position, touch.Position);

    public int Id { get; }

    /// <summary>In reference pixels of the screen, from its lower left corner.</summary>
    public Vector2 Start { get; }

    public Vector2 Position { get; internal set; }

    /// <summary>How far it moved in this frame.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>It is still over the element that it pressed.</summary>
    public bool IsOver { get; internal set; } = true;

    /// <summary>It became a drag, or the element went away: releasing it will be no click.</summary>
    public bool IsCanceled { get; private set; }

    /// <summary>The pressed element, as long as there is one.</summary>
    public SceneObject? Target { get; internal set; }

    internal SceneObject? Under;
    internal IDraggable? Dragged;

    /// <summary>Lets the release be no click.</summary>
    public void Cancel() => IsCanceled = true;

    /// <summary>Where it is in an element's own space.</summary>
    public Vector2 PositionIn(UiRect rect) => rect.FromScreen(Position);
}

/// <summary>A component that hears when its element is pressed and released.</summary>
public interface IPressable
{
    void OnPress(Press press);

    /// <summary>Comes once for each press, also when the press was canceled.</summary>
    void OnRelease(Press press);

    /// <summary>The finger slid off the element, or back onto it, without letting go.</summary>
    void OnSlide(Press press) { }
}

/// <summary>A component that hears when its element was pressed and released in one place.</summary>
public interface IClickable
{
    void OnClick(Press press);
}

/// <summary>A component that is dragged, by itself or by what lies on it.</summary>
public interface IDraggable
{
    /// <summary>Whether a drag in this direction is meant for it; if not, the next one above is asked.</summary>
    bool TakesDrag(Vector2 direction) => true;

    /// <summary>A finger went down on it or on something that it holds.</summary>
    void OnHold(Press press) { }

    void OnDragStart(Press press);
    void OnDrag(Press press);

    /// <summary>Comes once for each start, also when the component was switched off meanwhile.</summary>
    void OnDragEnd(Press press);
}

/// <summary>A component that answers the mouse wheel; false passes it on to the next one above.</summary>
public interface IWheelable
{
    bool OnWheel(float clicks);
}

/// <summary>Leads each touch to the elements under it, before the frame's updates.</summary>
internal static class TouchRouter
{
    /// <summary>A finger that moves less than this clicks; one that moves more drags.</summary>
    private const float DragDistance = 14f;

    /// <summary>
    /// Presses so soon after each other, and so near, are a double click. A slow one takes 0.4 seconds; whoever clicks on and on means
    /// something new soon after that.
    /// </summary>
    private const double DoubleClickSeconds = 0.45;
    private const float DoubleClickDistance = 40f;

    /// <summary>No frame counts for more of <see cref="SeenSeconds"/> than this.</summary>
    private const double MaxSeenFrameSeconds = 0.1;

    private static readonly List<Press> Presses = [];

    /// <summary>The last press that an element heard, unless it became a drag.</summary>
    private static (SceneObject? Target, Vector2 Place, double Moment) heard;

    /// <summary>The last press, unless it became a drag, and the element that received it; null if none did.</summary>
    private static (SceneObject? Target, Vector2 Place, double SeenSeconds) last;

    /// <summary>When the player last pressed an element, let go of it, or went back.</summary>
    private static double acted;

    /// <summary>
    /// Seconds during which the player could see what the screen shows. While a frame hangs, such as one that loads a popup, the player clicks on
    /// what was there before.
    /// </summary>
    internal static double SeenSeconds { get; private set; }

    /// <summary>Whatever comes up now is the player's own doing.</summary>
    internal static bool HasJustActed => Time.ExactUnscaledNow - acted < DoubleClickSeconds;

    public static void Reset()
    {
        Presses.Clear();
        heard = default;
        last = default;
        acted = SeenSeconds = 0.0;
    }

    public static void Route()
    {
        SeenSeconds += Math.Min(Time.UnscaledDelta, MaxSeenFrameSeconds);
        if (Input.IsKeyDown(Input.BackKey)) acted = Time.ExactUnscaledNow;
        for (var i = Presses.Count - 1; i >= 0; i--) DropLost(Presses[i]);
        for (var i = 0; i < Input.Touches.Count; i++)
        {
            var touch = Input.Touches[i];
            var press = Find(touch.Id);
            if (touch.Phase == TouchPhase.Began && press is null) Begin(touch);
            else if (press is not null) Go(press, touch);
        }
        for (var i = Presses.Count - 1; i >= 0; i--)
            if (!IsDown(Presses[i].Id)) End(Presses[i], canceled: true);
        if (Input.Wheel != 0f) TurnWheel(Input.Wheel);
    }

    private static void Begin(Touch touch)
    {
        var before = last;
        last = (null, touch.Position, SeenSeconds);
        if (Ui.TopmostAt(touch.Position) is not { } under || under.Rect!.Canvas!.IsInputDelayed) return;
        var press = new Press(touch) { Under = under };
        Presses.Add(press);
        for (var at = under; at is not null; at = at.Parent)
        {
            if (press.Target is null && ReceivesEvents(at)) press.Target = at;
            foreach (var draggable in Active<IDraggable>(at)) SafeCall.Run(static (d, p) => d.OnHold(p), draggable, press, (Component)draggable);
        }
        if (press.Target is null) return;
        var button = press.Target.Get<Button>();
        // A second finger on the same button must not click it twice, and a locked group answers nothing.
        if (IsLocked(press.Target) || IsPressedBesides(press) || IsSecondClick(press, button)
            || (button is { InputDelaySeconds: > 0.0 } && IsDeaf(button, before)))
        {
            press.Target = null;
            return;
        }
        last.Target = press.Target;
        acted = Time.ExactUnscaledNow;
        heard = (press.Target, press.Start, acted);
        InvokePressHandlers(press, static (x, p) => x.OnPress(p));
    }

    /// <summary>
    /// Whether the button has just appeared, or the press continues a row of clicks that the button did not receive: it may have ignored the last
    /// one, or was covered or still growing then.
    /// </summary>
    private static bool IsDeaf(Button button, (SceneObject? Target, Vector2 Place, double SeenSeconds) before) =>
        SeenSeconds < button.SeenSince + button.InputDelaySeconds
        || (before.Target != button.Object && SeenSeconds < before.SeenSeconds + button.InputDelaySeconds && Ui.IsAt(before.Place, button.Object));

    /// <summary>
    /// Many people double-click everything. Their second click must not press what the first one has brought there; whoever lay beside it all
    /// the time may be pressed at once.
    /// </summary>
    private static bool IsSecondClick(Press press, Button? button) =>
        heard.Target is { } first && first != press.Target
        && Time.ExactUnscaledNow - heard.Moment < DoubleClickSeconds + (button?.InputDelaySeconds ?? 0.0)
        && (Vector2.Distance(heard.Place, press.Start) < DoubleClickDistance || button is { InputDelaySeconds: > 0.0 })
        && Ui.IsAt(heard.Place, press.Target!)
        && !(button is { AcceptsSecondClick: true } && first.Get<Button>() is { AcceptsSecondClick: true });

    private static void Go(Press press, Touch touch)
    {
        press.Delta = touch.Position - press.Position;
        press.Position = touch.Position;
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
        {
            // The way to the last place still counts.
            if (touch.Phase == TouchPhase.Ended && press.Delta != Vector2.Zero) Move(press);
            End(press, touch.Phase == TouchPhase.Canceled);
        }
        else if (press.Delta != Vector2.Zero || press.Dragged is not null)
        {
            Move(press);
        }
    }

    private static void Move(Press press)
    {
        if (press.Dragged is not null)
        {
            Drag(press, static (x, p) => x.OnDrag(p));
            return;
        }
        var way = press.Position - press.Start;
        if (way.Length() >= DragDistance && FindDraggable(press, way) is { } draggable)
        {
            press.Dragged = draggable;
            press.Cancel();
            heard = default;
            last = default;
            // What is dragged with its own handle stays pressed; a button on a list lets go.
            if (press.Target is not null && ((Component)draggable).Object != press.Target) Release(press);
            Drag(press, static (x, p) => x.OnDragStart(p));
            return;
        }
        if (press.Target is not { } target) return;
        var isOver = Ui.IsAt(press.Position, target);
        if (isOver == press.IsOver) return;
        press.IsOver = isOver;
        InvokePressHandlers(press, static (x, p) => x.OnSlide(p));
    }

    private static void End(Press press, bool canceled)
    {
        Presses.Remove(press);
        if (canceled) press.Cancel();
        else if (press.Target is not null || press.Dragged is not null) acted = Time.ExactUnscaledNow;
        if (press.Dragged is not null) EndDrag(press);
        if (press.Target is not { } target) return;
        Release(press);
        if (press.IsCanceled || !target.ActiveInHierarchy || IsLocked(target) || !Ui.IsAt(press.Position, target)) return;
        foreach (var clickable in Active<IClickable>(target)) SafeCall.Run(static (c, p) => c.OnClick(p), clickable, press, (Component)clickable);
    }

    /// <summary>What was pressed or dragged may be gone, hidden or switched off by now.</summary>
    private static void DropLost(Press press)
    {
        if (press.Dragged is Component { IsDestroyed: true }) press.Dragged = null;
        if (press.Dragged is Component { IsActiveAndEnabled: false }) EndDrag(press);
        if (press.Target is { } target && (!target.ActiveInHierarchy || !ReceivesEvents(target)))
        {
            press.Cancel();
            Release(press);
        }
    }

    private static void Release(Press press)
    {
        InvokePressHandlers(press, static (x, p) => x.OnRelease(p));
        press.Target = null;
    }

    private static void EndDrag(Press press)
    {
        Drag(press, static (x, p) => x.OnDragEnd(p));
        press.Dragged = null;
    }

    private static IDraggable? FindDraggable(Press press, Vector2 way)
    {
        for (var at = press.Under; at is { IsDestroyed: false }; at = at.Parent)
            foreach (var draggable in Active<IDraggable>(at))
                if (draggable.TakesDrag(way)) return IsLocked(at) ? null : draggable;
        return null;
    }

    private static void TurnWheel(float clicks)
    {
        for (var at = Ui.TopmostAt(Input.Pointer); at is not null; at = at.Parent)
            foreach (var wheelable in Active<IWheelable>(at))
                if (wheelable.OnWheel(clicks)) return;
    }

    private static bool ReceivesEvents(SceneObject x)
    {
        foreach (var component in x.ComponentList)
            if (component is IPressable or IClickable && component.Enabled && !component.IsDestroyed) return true;
        return false;
    }

    internal static bool IsLocked(SceneObject x)
    {
        for (var at = x; at is not null; at = at.Parent)
            if (at.Get<UiGroup>() is { Enabled: true, Interactable: false }) return true;
        return false;
    }

    private static bool IsPressedBesides(Press press)
    {
        foreach (var other in Presses)
            if (other != press && other.Target == press.Target) return true;
        return false;
    }

    private static Press? Find(int id)
    {
        foreach (var press in Presses)
            if (press.Id == id) return press;
        return null;
    }

    private static bool IsDown(int id)
    {
        for (var i = 0; i < Input.Touches.Count; i++)
            if (Input.Touches[i].Id == id && Input.Touches[i].Phase is not (TouchPhase.Ended or TouchPhase.Canceled)) return true;
        return false;
    }

    private static void InvokePressHandlers(Press press, Action<IPressable, Press> call)
    {
        foreach (var pressable in Active<IPressable>(press.Target!)) SafeCall.Run(call, pressable, press, (Component)pressable);
    }

    private static void Drag(Press press, Action<IDraggable, Press> call) => SafeCall.Run(call, press.Dragged!, press, (Component)press.Dragged!);

    /// <summary>The switched-on components of a kind; a callback may change the object's components meanwhile.</summary>
    private static T[] Active<T>(SceneObject x) where T : class
    {
        var count = 0;
        foreach (var component in x.ComponentList)
            if (component is T && component is { Enabled: true, IsDestroyed: false }) count++;
        if (count == 0) return [];
        var found = new T[count];
        foreach (var component in x.ComponentList)
            if (component is T listener && component is { Enabled: true, IsDestroyed: false }) found[^count--] = listener;
        return found;
    }
}
