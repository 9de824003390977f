using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A collider hit by a cast, with the first point touched and the distance travelled.</summary>
public readonly record struct CastHit(Collider Collider, Vector2 Point, float Distance);

/// <summary>Finds enabled colliders. A layer mask contains the bit <c>1 &lt;&lt; layer</c> for each layer to search.</summary>
public static partial class Contacts
{
    public static void FindInCircle(Vector2 center, float radius, int layerMask, List<Collider> found) =>
        Overlap(Shape.Circle(center, radius), layerMask, found);

    public static void FindInBox(Vector2 center, Vector2 size, float angle, int layerMask, List<Collider> found) =>
        Overlap(Shape.Box(center, size, angle), layerMask, found);

    /// <summary>Moves a circle along a line and finds the nearest collider that it hits.</summary>
    public static bool CastCircle(Vector2 origin, float radius, Vector2 direction, float distance, int layerMask, out CastHit hit)
    {
        hit = default;
        var ray = Ray(origin, radius, direction, distance);
        for (var layers = (uint)layerMask; layers != 0; layers &= layers - 1)
        {
            foreach (var collider in ByLayer[BitOperations.TrailingZeroCount(layers)].Items)
                if (IsHit(ray, collider, distance, out var next) && (hit.Collider is null || next.Distance < hit.Distance)) hit = next;
        }
        return hit.Collider is not null;
    }

    /// <summary>Moves a circle along a line and finds all colliders that it hits, nearest first.</summary>
    public static void CastCircleAll(Vector2 origin, float radius, Vector2 direction, float distance, int layerMask, List<CastHit> hits)
    {
        hits.Clear();
        var ray = Ray(origin, radius, direction, distance);
        for (var layers = (uint)layerMask; layers != 0; layers &= layers - 1)
        {
            foreach (var collider in ByLayer[BitOperations.TrailingZeroCount(layers)].Items)
            {
                if (!IsHit(ray, collider, distance, out var hit)) continue;
                var index = hits.Count;
                while (index > 0 && hits[index - 1].Distance > hit.Distance) index--;
                hits.Insert(index, hit);
            }
        }
    }

    private static void Overlap(in Shape shape, int layerMask, List<Collider> found)
    {
        found.Clear();
        for (var layers = (uint)layerMask; layers != 0; layers &= layers - 1)
        {
            foreach (var collider in ByLayer[BitOperations.TrailingZeroCount(layers)].Items)
            {
                collider.GetStaticShape(out var other);
                if (Shape.TouchWhileMoving(shape, other, out _)) found.Add(collider);
            }
        }
    }

    private static Shape Ray(Vector2 origin, float radius, Vector2 direction, float distance)
    {
        var length = direction.Length();
        var ray = Shape.Circle(origin, radius);
        if (length > 0f) ray.Displacement = direction * (distance / length);
        ray.Center += ray.Displacement;
        return ray;
    }

    private static bool IsHit(in Shape ray, Collider collider, float distance, out CastHit hit)
    {
        collider.GetStaticShape(out var other);
        if (!Shape.TouchWhileMoving(ray, other, out var time))
        {
            hit = default;
            return false;
        }
        hit = new CastHit(collider, other.GetClosestPoint(ray.Center - ray.Displacement * (1f - time)), distance * time);
        return true;
    }
}
