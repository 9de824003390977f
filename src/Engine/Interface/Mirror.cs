using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>
/// Shows another element with all that it holds, alive as it is, in its own place: the pivots lie on each other, and what moves or scales
/// this element moves and scales what it shows. Groups above the other one do not fade it here.
/// </summary>
public sealed class Mirror : Graphic
{
    public SceneObject? Subject { get; set; }

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        if (Subject is not { ActiveInHierarchy: true } subject || !Matrix3x2.Invert(subject.Transform.World, out var away)) return;
        var first = list.QuadCount;
        Canvas.DrawBranch(list, subject, alpha, null, subject.Get<Canvas>());
        var way = away * place;
        if (way.IsIdentity) return;
        foreach (ref var vertex in list.Since(first)) vertex.Position = Vector2.Transform(vertex.Position, way);
    }
}
