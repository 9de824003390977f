using System.Numerics;

namespace Nimbrel.Engine;

public enum CanvasSpace
{
    /// <summary>Fixed on the screen, above everything that cameras show.</summary>
    Screen,

    /// <summary>Fixed before a camera: shakes with it, and is sorted among what it shows.</summary>
    Camera,

    /// <summary>Stands in the world wherever its object is.</summary>
    World,
}

/// <summary>
/// Draws the interface elements below it, parents first, in its sorting order. Its own units are reference pixels; its transform
/// puts them into the world, so that an element's position is also the place in the play area that it covers.
/// A canvas below another one only has a sorting order of its own.
/// One that comes up without a click hears nothing for its first <see cref="InputDelaySeconds"/>; a test runs that long before it taps there.
/// </summary>
public sealed class Canvas : Renderer
{
    private static readonly List<Canvas> Active = [];

    private double deafUntil;

    public CanvasSpace Space { get; set; }

    /// <summary>The camera before which the canvas stands; the main one when none is set.</summary>
    public Camera? Camera { get; set; }

    /// <summary>
    /// So long a player needs to see what has come up before him; until then he means what was there before. Whoever looks elsewhere needs longer.
    /// </summary>
    public double InputDelaySeconds { get; set; } = 0.28;

    /// <summary>True if the player never opens this canvas with a click. It then ignores touches at first even right after a click.</summary>
    public bool OpensAutomatically { get; set; }

    private Canvas? Above => Object.Parent?.GetInParents<Canvas>();

    private Canvas Top => Above?.Top ?? this;

    protected internal override bool IsOnScreen => Top.Space == CanvasSpace.Screen;

    /// <summary>It has just come up by itself, or with the one that it lies in.</summary>
    internal bool IsInputDelayed => Time.ExactUnscaledNow < deafUntil || Above is { IsInputDelayed: true };

    protected internal override void OnEnabled()
    {
        Active.Add(this);
        deafUntil = TouchRouter.HasJustActed && !OpensAutomatically ? 0.0 : Time.ExactUnscaledNow + InputDelaySeconds;
        var rect = Object.RequireRect();
        if (Above is not null) return;
        if (Space != CanvasSpace.World) rect.Size = FrameRenderer.ReferenceSize;
        else if (Transform.LocalScale == Vector2.One) Transform.LocalScale = new Vector2(1f / FrameRenderer.PixelsPerUnit);
        Follow();
    }

    protected internal override void OnDisabled() => Active.Remove(this);

    /// <summary>Puts it above all other canvases of its order, as if it had just been switched on.</summary>
    public void BringToFront()
    {
        if (!IsActiveAndEnabled) return;
        var until = deafUntil;
        Enabled = false;
        Enabled = true;
        // It was there before.
        deafUntil = until;
    }

    /// <summary>Stands before its camera, or on the play area.</summary>
    internal void Follow()
    {
        if (Space == CanvasSpace.World || Above is not null) return;
        var camera = Viewer;
        Transform.SetPositionAndRotation(camera?.Transform.Position ?? Vector2.Zero, camera?.Transform.Rotation ?? 0f);
        var scale = new Vector2((camera?.Height ?? Engine.Camera.PlayHeight) / FrameRenderer.ReferenceSize.Y);
        if (Transform.LocalScale != scale) Transform.LocalScale = scale;
    }

    internal static void FollowAll()
    {
        for (var i = 0; i < Active.Count; i++) Active[i].Follow();
    }

    /// <summary>The camera that shows this canvas, if it is not fixed on the screen.</summary>
    private Camera? Viewer => Top is { Space: not CanvasSpace.Screen } top ? top.Camera ?? Engine.Camera.Main : null;

    /// <summary>The place in the world that this canvas shows at a point of the screen, given in reference pixels.</summary>
    public Vector2 ScreenToWorld(Vector2 point) =>
        Viewer?.ScreenToWorld(point) ?? (point - FrameRenderer.ReferenceSize * 0.5f) / FrameRenderer.PixelsPerUnit;

    /// <summary>Where the screen shows a point of this canvas's world, in reference pixels.</summary>
    public Vector2 WorldToScreen(Vector2 point) =>
        Viewer?.WorldToScreen(point) ?? point * FrameRenderer.PixelsPerUnit + FrameRenderer.ReferenceSize * 0.5f;

    /// <summary>The canvases from the topmost down.</summary>
    internal static void Sorted(List<Canvas> into)
    {
        into.Clear();
        foreach (var canvas in Active)
        {
            var at = into.Count;
            while (at > 0 && IsOver(canvas, into[at - 1])) at--;
            into.Insert(at, canvas);
        }

        // Among equals the one switched on later lies above.
        static bool IsOver(Canvas a, Canvas b)
        {
            if (a.IsOnScreen != b.IsOnScreen) return a.IsOnScreen;
            return a.SortingLayer != b.SortingLayer ? a.SortingLayer > b.SortingLayer : a.Order >= b.Order;
        }
    }

    protected internal override void Draw(DrawList list)
    {
        var alpha = 1f;
        var masks = 0;
        for (var above = Object.Parent; above is not null; above = above.Parent)
        {
            if (above.Get<UiGroup>() is { IsActiveAndEnabled: true } group) alpha *= group.Alpha;
            if (above.Get<Mask>() is not { IsActiveAndEnabled: true } mask) continue;
            list.PushClip(mask.Area);
            masks++;
        }
        DrawBranch(list, Object, alpha, null, this);
        for (; masks > 0; masks--) list.PopClip();
    }

    /// <summary>Draws an object and what is below it, but no canvas except <paramref name="own"/>.</summary>
    internal static void DrawBranch(DrawList list, SceneObject x, float alpha, Mask? within, Canvas? own = null)
    {
        var components = x.ComponentList;
        Mask? mask = null;
        var isStage = false;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is Graphic) continue;
            if (components[i] is UiGroup { Enabled: true } group) alpha *= group.Alpha;
            else if (components[i] is Mask { Enabled: true } found) mask = found;
            else if (components[i] is Canvas canvas && canvas != own) return;
        }
        if (alpha <= 0f) return;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not Graphic { Enabled: true } graphic) continue;
            // A picture that was never in sight need not even be loaded.
            if (graphic is Image && within?.Area.Overlaps(graphic.Rect.WorldBounds) == false) continue;
            isStage |= graphic is WorldView;
            try
            {
                graphic.Draw(list, x.Transform.World, alpha);
            }
            catch (Exception error)
            {
                Log.Exception(error, graphic);
            }
        }

        if (isStage || x.ChildList is not { Count: > 0 } children) return;
        if (mask is not null) list.PushClip(mask.Area);
        within = mask ?? within;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Active && (within is null || !within.HidesAll(children[i]))) DrawBranch(list, children[i], alpha, within);
        if (mask is not null) list.PopClip();
    }
}

/// <summary>Fades all below it, and can take it out of the player's reach.</summary>
public sealed class UiGroup : Component, IFadable
{
    public float Alpha { get; set; } = 1f;

    /// <summary>Buttons and other controls below answer; when not, they still take touches away from what lies behind.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>What is below takes touches at all.</summary>
    public bool BlocksTouches { get; set; } = true;
}

/// <summary>Shows what is below it only inside its own rectangle.</summary>
public sealed class Mask : Component
{
    protected internal override void OnWake() => Object.RequireRect();

    /// <summary>The rectangle in the world.</summary>
    internal Rect Area => Object.Rect!.WorldBounds;

    /// <summary>
    /// True for an item of a layout that is out of sight, as most of a long list is. What an item shows may hang over
    /// its edge, so it counts as half as large again on every side.
    /// </summary>
    internal bool HidesAll(SceneObject x)
    {
        if (x.Rect is not { IsPlaced: true } rect) return false;
        var bounds = rect.WorldBounds;
        var over = bounds.Size * 0.5f;
        return !Area.Overlaps(new Rect(bounds.Min - over, bounds.Max + over));
    }
}
