using System.Numerics;

namespace Nimbrel.Engine;

public enum CanvasSpace
{
    /// <summary>Fixed on the screen, in front of everything that cameras show.</summary>
    Screen,

    /// <summary>Moves with a camera and is sorted among the camera's renderers.</summary>
    Camera,

    /// <summary>Placed in the world at its object's position.</summary>
    World,
}

/// <summary>Draws its UI elements, parents first. Sizes are in reference pixels; see <see cref="FrameRenderer.ReferenceSize"/>.</summary>
public sealed class Canvas : Renderer
{
    private static readonly List<Canvas> Active = [];

    /// <summary>Value of <see cref="TouchRouter.SeenSeconds"/> until which the canvas ignores touches.</summary>
    private double inputBlockedUntil;

    public CanvasSpace Space { get; set; }

    /// <summary>Camera that shows the canvas. Null for the main camera.</summary>
    public Camera? Camera { get; set; }

    /// <summary>Seconds for which a canvas ignores touches if it appears without a click by the player.</summary>
    public double InputDelaySeconds { get; set; } = 0.28;

    /// <summary>Seconds for which the canvas ignores touches after each press that it ignored because of <see cref="InputDelaySeconds"/>.</summary>
    public double PauseSeconds { get; set; }

    /// <summary>True if the game opens the canvas by itself. <see cref="InputDelaySeconds"/> then applies even right after a click.</summary>
    public bool OpensAutomatically { get; set; }

    private Canvas? ParentCanvas => Object.Parent?.GetInParents<Canvas>();

    /// <summary>Outermost canvas. Its space and camera also apply to nested canvases.</summary>
    private Canvas RootCanvas => ParentCanvas?.RootCanvas ?? this;

    protected internal override bool IsOnScreen => RootCanvas.Space == CanvasSpace.Screen;

    protected internal override void OnEnabled()
    {
        Active.Add(this);
        // If the player has just clicked, they probably opened this canvas, so it needs no delay.
        inputBlockedUntil = TouchRouter.HasJustActed && !OpensAutomatically ? 0.0 : TouchRouter.SeenSeconds + InputDelaySeconds;
        var rect = Object.RequireRect();
        if (ParentCanvas is not null) return;
        if (Space != CanvasSpace.World) rect.Size = FrameRenderer.ReferenceSize;
        else if (Transform.LocalScale == Vector2.One) Transform.LocalScale = new Vector2(1f / FrameRenderer.PixelsPerUnit);
        AlignWithCamera();
    }

    protected internal override void OnDisabled() => Active.Remove(this);

    /// <summary>Returns true if this canvas or a parent canvas ignores a new press because of <see cref="InputDelaySeconds"/>.</summary>
    internal bool IgnoresPress()
    {
        var isIgnoredByParent = ParentCanvas?.IgnoresPress() ?? false;
        if (TouchRouter.SeenSeconds >= inputBlockedUntil) return isIgnoredByParent;
        inputBlockedUntil = Math.Max(inputBlockedUntil, TouchRouter.SeenSeconds + PauseSeconds);
        return true;
    }

    /// <summary>Moves the canvas in front of all others with the same sorting layer and order.</summary>
    public void BringToFront()
    {
        if (!IsActiveAndEnabled) return;
        var until = inputBlockedUntil;
        Enabled = false;
        Enabled = true;
        // Restore the end of the input delay, because the canvas was already visible.
        inputBlockedUntil = until;
    }

    /// <summary>Aligns the canvas with its camera, or with the play area if there is no camera.</summary>
    internal void AlignWithCamera()
    {
        if (Space == CanvasSpace.World || ParentCanvas is not null) return;
        var camera = ViewingCamera;
        Transform.SetPositionAndRotation(camera?.Transform.Position ?? Vector2.Zero, camera?.Transform.Rotation ?? 0f);
        var scale = new Vector2((camera?.Height ?? Engine.Camera.PlayHeight) / FrameRenderer.ReferenceSize.Y);
        if (Transform.LocalScale != scale) Transform.LocalScale = scale;
    }

    internal static void AlignAllWithCameras()
    {
        for (var i = 0; i < Active.Count; i++) Active[i].AlignWithCamera();
    }

    /// <summary>The camera that shows this canvas. Null if the canvas is fixed to the screen.</summary>
    private Camera? ViewingCamera => RootCanvas is { Space: not CanvasSpace.Screen } top ? top.Camera ?? Engine.Camera.Main : null;

    /// <summary>Returns the world position that this canvas shows at a screen position in reference pixels.</summary>
    public Vector2 ScreenToWorld(Vector2 point) =>
        ViewingCamera?.ScreenToWorld(point) ?? (point - FrameRenderer.ReferenceSize * 0.5f) / FrameRenderer.PixelsPerUnit;

    /// <summary>Returns the screen position, in reference pixels, at which this canvas shows a world position.</summary>
    public Vector2 WorldToScreen(Vector2 point) =>
        ViewingCamera?.WorldToScreen(point) ?? point * FrameRenderer.PixelsPerUnit + FrameRenderer.ReferenceSize * 0.5f;

    /// <summary>Fills a list with the active canvases, frontmost first.</summary>
    internal static void GetSorted(List<Canvas> into)
    {
        into.Clear();
        foreach (var canvas in Active)
        {
            var index = into.Count;
            while (index > 0 && IsInFrontOf(canvas, into[index - 1])) index--;
            into.Insert(index, canvas);
        }

        static bool IsInFrontOf(Canvas a, Canvas b)
        {
            if (a.IsOnScreen != b.IsOnScreen) return a.IsOnScreen;
            // If two canvases have the same order, the one enabled last is in front.
            return a.SortingLayer != b.SortingLayer ? a.SortingLayer > b.SortingLayer : a.Order >= b.Order;
        }
    }

    protected internal override void Draw(DrawList list)
    {
        var alpha = 1f;
        var masks = 0;
        for (var ancestor = Object.Parent; ancestor is not null; ancestor = ancestor.Parent)
        {
            if (ancestor.Get<UiGroup>() is { IsActiveAndEnabled: true } group) alpha *= group.Alpha;
            if (ancestor.Get<Mask>() is not { IsActiveAndEnabled: true } mask) continue;
            list.PushClip(mask.Area);
            masks++;
        }
        DrawBranch(list, Object, alpha, null, this);
        for (; masks > 0; masks--) list.PopClip();
    }

    /// <summary>Draws an object and its descendants. Canvases other than <paramref name="own"/> are skipped, since they draw themselves.</summary>
    internal static void DrawBranch(DrawList list, SceneObject x, float alpha, Mask? within, Canvas? own = null)
    {
        var components = x.ComponentList;
        Mask? mask = null;
        var isWorldView = false;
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
            // An image outside the mask is skipped, so that its texture is not even loaded.
            if (graphic is Image && within?.Area.Overlaps(graphic.Rect.WorldBounds) == false) continue;
            isWorldView |= graphic is WorldView;
            try
            {
                graphic.Draw(list, x.Transform.World, alpha);
            }
            catch (Exception error)
            {
                Log.Exception(error, graphic);
            }
        }

        if (isWorldView || x.ChildList is not { Count: > 0 } children) return;
        if (mask is not null) list.PushClip(mask.Area);
        within = mask ?? within;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Active && (within is null || !within.HidesAll(children[i]))) DrawBranch(list, children[i], alpha, within);
        if (mask is not null) list.PopClip();
    }
}

/// <summary>Controls the alpha of all its descendants, and whether they react to touches.</summary>
public sealed class UiGroup : Component, IFadable
{
    public float Alpha { get; set; } = 1f;

    /// <summary>True if the controls react to touches. If not, they still cover the elements behind them.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>True if the elements receive touches. Otherwise, touches pass through to the elements behind them.</summary>
    public bool BlocksTouches { get; set; } = true;
}

/// <summary>Clips its descendants to its own rectangle.</summary>
public sealed class Mask : Component
{
    protected internal override void OnWake() => Object.RequireRect();

    /// <summary>Rectangle in world space to which the mask clips its descendants.</summary>
    internal Rect Area => Object.Rect!.WorldBounds;

    /// <summary>True if a layout item is completely outside the mask.</summary>
    internal bool HidesAll(SceneObject x)
    {
        if (x.Rect is not { IsPlaced: true } rect) return false;
        var bounds = rect.WorldBounds;
        // The item's content may extend beyond its edges.
        var margin = bounds.Size * 0.5f;
        return !Area.Overlaps(new Rect(bounds.Min - margin, bounds.Max + margin));
    }
}
