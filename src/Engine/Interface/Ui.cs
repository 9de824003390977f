using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Finds UI elements at a screen position in reference pixels, measured from the lower left corner.</summary>
public static class Ui
{
    private static readonly List<UiRect> QueuedRects = [];
    private static readonly List<Canvas> Canvases = [];
    private static readonly List<SceneObject> Found = [];

    /// <summary>Centre of the screen in reference pixels.</summary>
    public static Vector2 ScreenCenter => FrameRenderer.ReferenceSize * 0.5f;

    /// <summary>Finds all elements that receive touches at a point, even transparent ones. The frontmost comes first.</summary>
    public static void FindElementsAt(Vector2 point, List<SceneObject> into)
    {
        into.Clear();
        Collect(point, into, onlyFirst: false);
    }

    public static SceneObject? TopmostAt(Vector2 point)
    {
        Found.Clear();
        Collect(point, Found, onlyFirst: true);
        var top = Found.Count > 0 ? Found[0] : null;
        Found.Clear();
        return top;
    }

    /// <summary>True if the frontmost element at a point is <paramref name="x"/> or one of its descendants.</summary>
    internal static bool IsAt(Vector2 point, SceneObject x)
    {
        for (var ancestor = TopmostAt(point); ancestor is not null; ancestor = ancestor.Parent)
            if (ancestor == x) return true;
        return false;
    }

    /// <summary>True if the first touch or the mouse is over an element that receives touches.</summary>
    public static bool IsTouchOver => TopmostAt(Input.TouchCount > 0 ? Input.Touches[0].Position : Input.Pointer) is not null;

    internal static void Queue(UiRect rect)
    {
        if (rect.IsQueued) return;
        rect.IsQueued = true;
        QueuedRects.Add(rect);
    }

    /// <summary>Updates changed layouts until none is left, since one layout may change another.</summary>
    internal static void Layout()
    {
        const int Rounds = 50;
        Canvas.AlignAllWithCameras();
        var done = 0;
        for (var round = 0; round < Rounds && done < QueuedRects.Count; round++)
        {
            for (var end = QueuedRects.Count; done < end; done++)
            {
                var rect = QueuedRects[done];
                rect.IsQueued = false;
                if (rect.Object.ActiveInHierarchy) LayoutPass.Run(rect);
            }
        }
        if (done < QueuedRects.Count)
            Log.Error($"The layout of \"{QueuedRects[done].Name}\" never settles, because an element in it changes its size at every update.",
                QueuedRects[done]);
        for (; done < QueuedRects.Count; done++) QueuedRects[done].IsQueued = false;
        QueuedRects.Clear();
    }

    internal static void Reset()
    {
        QueuedRects.Clear();
        Canvases.Clear();
    }

    private static void Collect(Vector2 point, List<SceneObject> into, bool onlyFirst)
    {
        Canvas.GetSorted(Canvases);
        foreach (var canvas in Canvases)
        {
            var position = canvas.ScreenToWorld(point);
            if (IsReachable(canvas, position) && Collect(canvas, canvas.Object, position, into, onlyFirst)) break;
        }
        Canvases.Clear();
    }

    /// <summary>False if a <see cref="UiGroup"/> or <see cref="Mask"/> that contains the canvas prevents touches at this position.</summary>
    private static bool IsReachable(Canvas canvas, Vector2 position)
    {
        for (var ancestor = canvas.Object.Parent; ancestor is not null; ancestor = ancestor.Parent)
        {
            if (ancestor.Get<UiGroup>() is { Enabled: true, BlocksTouches: false }) return false;
            if (ancestor.Get<Mask>() is { Enabled: true } mask && !mask.Area.Contains(position)) return false;
        }
        return true;
    }

    /// <summary>Adds the elements that receive touches at a position, frontmost first. Returns true to stop searching.</summary>
    private static bool Collect(Canvas canvas, SceneObject x, Vector2 position, List<SceneObject> into, bool onlyFirst)
    {
        var receivesTouches = false;
        var isMaskedOut = false;
        var components = x.ComponentList;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (!component.Enabled) continue;
            if (component is ITouchable touchable) receivesTouches |= touchable.BlocksTouches;
            else if (component is UiGroup { BlocksTouches: false }) return false;
            else if (component is Canvas other && other != canvas) return false;
            else if (component is Mask mask) isMaskedOut = !mask.Area.Contains(position);
        }
        if (!isMaskedOut && x.ChildList is { } children)
            for (var i = children.Count - 1; i >= 0; i--)
                if (children[i].Active && Collect(canvas, children[i], position, into, onlyFirst)) return true;
        if (!receivesTouches || x.Rect is not { } rect || !rect.Covers(position)) return false;
        into.Add(x);
        return onlyFirst;
    }
}

/// <summary>A component that decides whether its element receives touches.</summary>
internal interface ITouchable
{
    /// <summary>True if the element receives touches, so that they do not reach the elements behind it.</summary>
    bool BlocksTouches { get; }
}
