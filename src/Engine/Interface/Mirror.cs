/*
 * Has the subject's branch append its quads to the mirror's own draw list, then moves only those
 * new vertices to the mirror's place.
 */
using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Shows a live copy of another element, including its descendants.</summary>
public sealed class Mirror : Graphic
{
    public SceneObject? Subject { get; set; }

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        if (Subject is not { ActiveInHierarchy: true } subject || !Matrix3x2.Invert(subject.Transform.World, out var toSubject)) return;
        var first = list.QuadCount;
        Canvas.DrawBranch(list, subject, alpha, null, subject.Get<Canvas>());
        // Row vectors apply the left matrix first: world to subject space, then to the mirror.
        var transform = toSubject * place;
        if (transform.IsIdentity) return;
        foreach (ref var vertex in list.GetVerticesSince(first)) vertex.Position = Vector2.Transform(vertex.Position, transform);
    }
}
