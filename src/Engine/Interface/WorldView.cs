/*
 * Draws world renderers as part of a canvas element. Each draw walks the active objects below the
 * view, collects their enabled renderers back to front, and lets them append to the shared draw
 * list before fading what they added.
 */
using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Shows world objects, such as skeletons, on a canvas. Its children use world units.</summary>
public sealed class WorldView : Graphic
{
    private readonly List<Renderer> renderers = [];

    /// <summary>
    /// The search starts at the parent, so a view's own object does not count as inside it.
    /// </summary>
    internal static bool Contains(SceneObject x)
    {
        for (var ancestor = x.Parent; ancestor is not null; ancestor = ancestor.Parent)
            if (ancestor.Rect is not null && ancestor.Get<WorldView>() is not null) return true;
        return false;
    }

    protected internal override void OnWake()
    {
        base.OnWake();
        // A scale of exactly one counts as unset; any other scale is kept.
        if (Transform.LocalScale == Vector2.One) Transform.LocalScale = new Vector2(FrameRenderer.PixelsPerUnit);
    }

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        renderers.Clear();
        Collect(Object);
        // Marks where this view's vertices begin, so that the fade leaves earlier ones alone.
        var first = list.QuadCount;
        foreach (var renderer in renderers) renderer.Draw(list);
        if (alpha >= 1f) return;
        // The renderers' own colours do not include the alpha of the groups around this view.
        foreach (ref var vertex in list.GetVerticesSince(first)) vertex.Tint *= alpha;
    }

    private void Collect(SceneObject x)
    {
        foreach (var component in x.ComponentList)
        {
            if (component is not Renderer { Enabled: true } renderer) continue;
            // Searching from the back keeps ties in hierarchy order: in one layer, order 1 goes
            // between 0 and 2, and a second 2 after the first.
            var index = renderers.Count;
            while (index > 0 && IsBefore(renderer, renderers[index - 1])) index--;
            renderers.Insert(index, renderer);
        }
        if (x.ChildList is not { } children) return;
        foreach (var child in children)
            if (child.Active) Collect(child);
    }

    private static bool IsBefore(Renderer a, Renderer b) =>
        a.SortingLayer != b.SortingLayer ? a.SortingLayer < b.SortingLayer : a.Order < b.Order;
}
