using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>
/// Shows things of the world on a canvas: sprites, characters, particles, lines. Below it a unit is as large as in the play area.
/// The things are sorted among themselves and lie where the stage lies among the interface's elements.
/// </summary>
public sealed class WorldView : Graphic
{
    private readonly List<Renderer> renderers = [];

    internal static bool Contains(SceneObject x)
    {
        for (var at = x.Parent; at is not null; at = at.Parent)
            if (at.Rect is not null && at.Get<WorldView>() is not null) return true;
        return false;
    }

    protected internal override void OnWake()
    {
        base.OnWake();
        if (Transform.LocalScale == Vector2.One) Transform.LocalScale = new Vector2(FrameRenderer.PixelsPerUnit);
    }

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        renderers.Clear();
        Collect(Object);
        var first = list.QuadCount;
        foreach (var renderer in renderers) renderer.Draw(list);
        if (alpha >= 1f) return;
        // Their own colours know nothing of the groups above them.
        foreach (ref var vertex in list.Since(first)) vertex.Tint *= alpha;
    }

    private void Collect(SceneObject x)
    {
        foreach (var component in x.ComponentList)
        {
            if (component is not Renderer { Enabled: true } renderer) continue;
            var at = renderers.Count;
            while (at > 0 && IsBefore(renderer, renderers[at - 1])) at--;
            renderers.Insert(at, renderer);
        }
        if (x.ChildList is not { } children) return;
        foreach (var child in children)
            if (child.Active) Collect(child);
    }

    private static bool IsBefore(Renderer a, Renderer b) =>
        a.SortingLayer != b.SortingLayer ? a.SortingLayer < b.SortingLayer : a.Order < b.Order;
}
