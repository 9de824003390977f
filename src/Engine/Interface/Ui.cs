using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>What the player touches: elements under a point of the screen, given in reference pixels from its lower left corner.</summary>
public static class Ui
{
    private static readonly List<UiRect> Waiting = [];
    private static readonly List<Canvas> Canvases = [];
    private static readonly List<SceneObject> Found = [];

    /// <summary>The middle of the screen.</summary>
    public static Vector2 ScreenCenter => FrameRenderer.ReferenceSize * 0.5f;

    /// <summary>
    /// Collects the active elements that take touches at a point, the topmost first, over all canvases. Fully transparent ones
    /// count; texts and plain containers do not, unless told to.
    /// </summary>
    public static void ElementsAt(Vector2 point, List<SceneObject> into)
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

    /// <summary>The topmost element at a point is this one, or lies on it.</summary>
    internal static bool IsAt(Vector2 point, SceneObject x)
    {
        for (var at = TopmostAt(point); at is not null; at = at.Parent)
            if (at == x) return true;
        return false;
    }

    /// <summary>The first touch, or the mouse when nothing is touched, is over an element that takes touches.</summary>
    public static bool IsTouchOver => TopmostAt(Input.TouchCount > 0 ? Input.Touches[0].Position : Input.Pointer) is not null;

    internal static void Queue(UiRect rect)
    {
        if (rect.IsQueued) return;
        rect.IsQueued = true;
        Waiting.Add(rect);
    }

    /// <summary>Lays out all that changed. One layout may resize what holds another, so this goes on until all are at rest.</summary>
    internal static void Layout()
    {
        const int Rounds = 50;
        Canvas.FollowAll();
        var done = 0;
        for (var round = 0; round < Rounds && done < Waiting.Count; round++)
        {
            for (var end = Waiting.Count; done < end; done++)
            {
                var rect = Waiting[done];
                rect.IsQueued = false;
                if (rect.Object.ActiveInHierarchy) LayoutPass.Run(rect);
            }
        }
        if (done < Waiting.Count)
            Log.Error($"The layout of \"{Waiting[done].Name}\" never comes to rest: something in it changes size whenever it is laid out.",
                Waiting[done]);
        for (; done < Waiting.Count; done++) Waiting[done].IsQueued = false;
        Waiting.Clear();
    }

    internal static void Reset()
    {
        Waiting.Clear();
        Canvases.Clear();
    }

    private static void Collect(Vector2 point, List<SceneObject> into, bool onlyFirst)
    {
        Canvas.Sorted(Canvases);
        foreach (var canvas in Canvases)
        {
            var at = canvas.ScreenToWorld(point);
            if (IsReachable(canvas, at) && Collect(canvas, canvas.Object, at, into, onlyFirst)) break;
        }
        Canvases.Clear();
    }

    /// <summary>A canvas below another one is subject to the groups and masks above it.</summary>
    private static bool IsReachable(Canvas canvas, Vector2 at)
    {
        for (var above = canvas.Object.Parent; above is not null; above = above.Parent)
        {
            if (above.Get<UiGroup>() is { Enabled: true, BlocksTouches: false }) return false;
            if (above.Get<Mask>() is { Enabled: true } mask && !mask.Area.Contains(at)) return false;
        }
        return true;
    }

    /// <summary>The reverse of the drawing order: children from the last to the first, then the element itself.</summary>
    private static bool Collect(Canvas canvas, SceneObject x, Vector2 at, List<SceneObject> into, bool onlyFirst)
    {
        var takes = false;
        var masked = false;
        var components = x.ComponentList;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (!component.Enabled) continue;
            if (component is ITouchable touchable) takes |= touchable.BlocksTouches;
            else if (component is UiGroup { BlocksTouches: false }) return false;
            else if (component is Canvas other && other != canvas) return false;
            else if (component is Mask mask) masked = !mask.Area.Contains(at);
        }
        if (!masked && x.ChildList is { } children)
            for (var i = children.Count - 1; i >= 0; i--)
                if (children[i].Active && Collect(canvas, children[i], at, into, onlyFirst)) return true;
        if (!takes || x.Rect is not { } rect || !rect.Covers(at)) return false;
        into.Add(x);
        return onlyFirst;
    }
}

/// <summary>A component through which its element takes touches.</summary>
internal interface ITouchable
{
    bool BlocksTouches { get; }
}
