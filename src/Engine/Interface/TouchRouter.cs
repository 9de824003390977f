using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A finger, or the mouse button, that is held down on an element.</summary>
public sealed class Press
{
    internal Press(Touch touch) => (Id, Start, Position) = (touch.Id, touch.Position, touch.Position);

    public int Id { get; }

    /// <summary>Position where the press began, in reference pixels from the lower left corner of the screen.</summary>
    public Vector2 Start { get; }

    public Vector2 Position { get; internal set; }

    /// <summary>Movement in this frame.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>True while the finger is over the element that it pressed.</summary>
    public bool IsOver { get; internal set; } = true;

    /// <summary>True if the release does not count as a click, for example after a drag.</summary>
    public bool IsCanceled { get; private set; }

    /// <summary>The pressed element. Null if the press hit none, or once the element has been released.</summary>
    public SceneObject? Target { get; internal set; }

    internal SceneObject? Under;
    internal IDraggable? Dragged;

    /// <summary>Cancels the press, so that its release does not count as a click.</summary>
    public void Cancel() => IsCanceled = true;

    /// <summary>Returns the finger's current position in an element's local space.</summary>
    public Vector2 PositionIn(UiRect rect) => rect.FromScreen(Position);
}

/// <summary>A component that is notified when its element is pressed and released.</summary>
public interface IPressable
{
    void OnPress(Press press);

    /// <summary>Called when the press ends, even if it was cancelled.</summary>
    void OnRelease(Press press);

    /// <summary>Called when a finger that is held down slides off the element or back onto it.</summary>
    void OnSlide(Press press) { }
}

/// <summary>A component that is notified when its element is clicked.</summary>
public interface IClickable
{
    void OnClick(Press press);
}

/// <summary>A component that handles drags which start on its own element or on a descendant.</summary>
public interface IDraggable
{
    /// <summary>True if the component handles drags in this direction. Otherwise they are offered to its ancestors.</summary>
    bool TakesDrag(Vector2 direction) => true;

    /// <summary>Called when a press on the element or a descendant begins, even if no drag follows.</summary>
    void OnHold(Press press) { }

    void OnDragStart(Press press);
    void OnDrag(Press press);

    /// <summary>Called once for each <see cref="OnDragStart"/>, even if the component has been disabled.</summary>
    void OnDragEnd(Press press);
}

/// <summary>Handles the mouse wheel. If OnWheel returns false, the event reaches the next ancestor.</summary>
public interface IWheelable
{
    bool OnWheel(float clicks);
}

/// <summary>Passes each touch on to the elements under it, before the frame's updates.</summary>
internal static class TouchRouter
{
    /// <summary>Distance in reference pixels at which a press becomes a drag.</summary>
    private const float DragDistance = 14f;

    /// <summary>Maximum number of seconds between two presses of a double click or burst. Slow players need 0.4, plus a small margin.</summary>
    private const double DoubleClickSeconds = 0.45;
    private const float DoubleClickDistance = 40f;

    /// <summary>Maximum number of seconds that a frame adds to <see cref="SeenSeconds"/>.</summary>
    private const double MaxSeenFrameSeconds = 0.1;

    private static readonly List<Press> Presses = [];

    /// <summary>The last press that an element received, with the time of the latest press in its burst. Reset if it becomes a drag.</summary>
    private static (SceneObject? Target, Vector2 Position, double SeenSeconds) lastReceivedPress;

    /// <summary>The last press, even if no element received it. Target is then null.</summary>
    private static (SceneObject? Target, Vector2 Position, double SeenSeconds) lastPress;

    /// <summary>Time at which the player last pressed or released an element, or pressed the back key.</summary>
    private static double lastActionTime;

    /// <summary>Total time for which the player has seen the screen, for the input delay of buttons. Long frames count only in part.</summary>
    internal static double SeenSeconds { get; private set; }

    /// <summary>True for a short time after the player has used a UI element or the back key.</summary>
    internal static bool HasJustActed => Time.ExactUnscaledNow - lastActionTime < DoubleClickSeconds;

    public static void Reset()
    {
        Presses.Clear();
        lastReceivedPress = default;
        lastPress = default;
        lastActionTime = SeenSeconds = 0.0;
    }

    public static void Route()
    {
        // Limit the time added by a long frame, because popups loaded during that frame only became visible at its end.
        SeenSeconds += Math.Min(Time.UnscaledDelta, MaxSeenFrameSeconds);
        if (Input.IsKeyDown(Input.BackKey)) lastActionTime = Time.ExactUnscaledNow;
        for (var i = Presses.Count - 1; i >= 0; i--) CancelIfLost(Presses[i]);
        for (var i = 0; i < Input.Touches.Count; i++)
        {
            var touch = Input.Touches[i];
            var press = Find(touch.Id);
            if (touch.Phase == TouchPhase.Began && press is null) Begin(touch);
            else if (press is not null) UpdatePress(press, touch);
        }
        for (var i = Presses.Count - 1; i >= 0; i--)
            if (!IsDown(Presses[i].Id)) End(Presses[i], canceled: true);
        if (Input.Wheel != 0f) RouteWheel(Input.Wheel);
    }

    private static void Begin(Touch touch)
    {
        var previous = lastPress;
        lastPress = (null, touch.Position, SeenSeconds);
        // A burst of presses counts as one click, so even an ignored press extends it.
        if (IsInBurst(touch.Position)) lastReceivedPress.SeenSeconds = SeenSeconds;
        if (Ui.TopmostAt(touch.Position) is not { } under || under.Rect!.Canvas!.IgnoresPress()) return;
        var press = new Press(touch) { Under = under };
        Presses.Add(press);
        for (var ancestor = under; ancestor is not null; ancestor = ancestor.Parent)
        {
            if (press.Target is null && ReceivesEvents(ancestor)) press.Target = ancestor;
            foreach (var draggable in GetEnabled<IDraggable>(ancestor))
                SafeCall.Run(static (d, p) => d.OnHold(p), draggable, press, (Component)draggable);
        }
        if (press.Target is null) return;
        var button = press.Target.Get<Button>();
        if (IsLocked(press.Target) || IsPressedByOtherFinger(press)
            // Ignore the press if this element has only just appeared, because the player may have meant the one before.
            || IsSecondClick(press, button) || (button is { InputDelaySeconds: > 0.0 } && IgnoresPress(button, previous)))
        {
            press.Target = null;
            return;
        }
        lastPress.Target = press.Target;
        lastActionTime = Time.ExactUnscaledNow;
        lastReceivedPress = (press.Target, press.Start, SeenSeconds);
        InvokePressHandlers(press, static (x, p) => x.OnPress(p));
    }

    /// <summary>True if a press on the button should be ignored, because it was probably meant for what was there before.</summary>
    private static bool IgnoresPress(Button button, (SceneObject? Target, Vector2 Position, double SeenSeconds) previous) =>
        SeenSeconds < button.SeenSince + button.InputDelaySeconds
        // Also ignore the press if the player is still clicking rapidly on another element that was here before the button.
        || (previous.Target != button.Object && SeenSeconds < previous.SeenSeconds + button.InputDelaySeconds
            && Ui.IsAt(previous.Position, button.Object));

    /// <summary>True if a press continues the burst of presses that the last received press started.</summary>
    private static bool IsInBurst(Vector2 position) =>
        SeenSeconds < lastReceivedPress.SeenSeconds + DoubleClickSeconds
        && Vector2.Distance(lastReceivedPress.Position, position) < DoubleClickDistance;

    /// <summary>True for the later clicks of a burst if another element has replaced the one that received the first click.</summary>
    private static bool IsSecondClick(Press press, Button? button) =>
        lastReceivedPress.Target is { } first && first != press.Target
        // Buttons with an input delay also ignore slower clicks, and clicks on another part of the button.
        && (IsInBurst(press.Start) || (button is { InputDelaySeconds: > 0.0 }
            && SeenSeconds < lastReceivedPress.SeenSeconds + DoubleClickSeconds + button.InputDelaySeconds))
        && Ui.IsAt(lastReceivedPress.Position, press.Target!)
        && !(button is { AcceptsSecondClick: true } && first.Get<Button>() is { AcceptsSecondClick: true });

    private static void UpdatePress(Press press, Touch touch)
    {
        press.Delta = touch.Position - press.Position;
        press.Position = touch.Position;
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
        {
            // The finger may have moved in the same frame in which it was released.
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
            InvokeDragHandler(press, static (x, p) => x.OnDrag(p));
            return;
        }
        var movement = press.Position - press.Start;
        if (movement.Length() >= DragDistance && FindDraggable(press, movement) is { } draggable)
        {
            press.Dragged = draggable;
            press.Cancel();
            lastReceivedPress = default;
            lastPress = default;
            // Dragging a list releases the button under the finger. An element that is itself dragged stays pressed.
            if (press.Target is not null && ((Component)draggable).Object != press.Target) Release(press);
            InvokeDragHandler(press, static (x, p) => x.OnDragStart(p));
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
        else if (press.Target is not null || press.Dragged is not null) lastActionTime = Time.ExactUnscaledNow;
        if (press.Dragged is not null) EndDrag(press);
        if (press.Target is not { } target) return;
        Release(press);
        if (press.IsCanceled || !target.ActiveInHierarchy || IsLocked(target) || !Ui.IsAt(press.Position, target)) return;
        foreach (var clickable in GetEnabled<IClickable>(target)) SafeCall.Run(static (c, p) => c.OnClick(p), clickable, press, (Component)clickable);
    }

    /// <summary>Cancels the press or drag if its element has been destroyed, hidden or disabled in the meantime.</summary>
    private static void CancelIfLost(Press press)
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
        InvokeDragHandler(press, static (x, p) => x.OnDragEnd(p));
        press.Dragged = null;
    }

    private static IDraggable? FindDraggable(Press press, Vector2 movement)
    {
        for (var ancestor = press.Under; ancestor is { IsDestroyed: false }; ancestor = ancestor.Parent)
            foreach (var draggable in GetEnabled<IDraggable>(ancestor))
                if (draggable.TakesDrag(movement)) return IsLocked(ancestor) ? null : draggable;
        return null;
    }

    private static void RouteWheel(float clicks)
    {
        for (var ancestor = Ui.TopmostAt(Input.Pointer); ancestor is not null; ancestor = ancestor.Parent)
            foreach (var wheelable in GetEnabled<IWheelable>(ancestor))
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
        for (var ancestor = x; ancestor is not null; ancestor = ancestor.Parent)
            if (ancestor.Get<UiGroup>() is { Enabled: true, Interactable: false }) return true;
        return false;
    }

    private static bool IsPressedByOtherFinger(Press press)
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
        foreach (var pressable in GetEnabled<IPressable>(press.Target!)) SafeCall.Run(call, pressable, press, (Component)pressable);
    }

    private static void InvokeDragHandler(Press press, Action<IDraggable, Press> call) =>
        SafeCall.Run(call, press.Dragged!, press, (Component)press.Dragged!);

    /// <summary>Returns the object's enabled components of a type, copied because callbacks may change the list.</summary>
    private static T[] GetEnabled<T>(SceneObject x) where T : class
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
