using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>What a cast met: the point on the collider that was touched first, and how far the cast had come.</summary>
public readonly record struct CastHit(Collider Collider, Vector2 Point, float Distance);

/// <summary>
/// Questions about all colliders that are switched on, as they stand now. A layer mask has the bit <c>1 &lt;&lt; layer</c> for each layer
/// that counts. Lists are emptied first.
/// </summary>
public static partial class Contacts
{
    public static void FindInCircle(Vector2 center, float radius, int layerMask, List<Collider> found) =>
        Overlap(Shape.Circle(center, radius), layerMask, found);

    public static void FindInBox(Vector2 center, Vector2 size, float angle, int layerMask, List<Collider> found) =>
        Overlap(Shape.Box(center, size, angle), layerMask, found);

    /// <summary>Sends a circle along a line; true with the first that it meets.</summary>
    public static bool CastCircle(Vector2 origin, float radius, Vector2 direction, float distance, int layerMask, out CastHit hit)
    {
        hit = default;
        var ray = Ray(origin, radius, direction, distance);
        for (var layers = (uint)layerMask; layers != 0; layers &= layers - 1)
        {
            foreach (var collider in ByLayer[BitOperations.TrailingZeroCount(layers)].Items)
                if (Meets(ray, collider, distance, out var next) && (hit.Collider is null || next.Distance < hit.Distance)) hit = next;
        }
        return hit.Collider is not null;
    }

    /// <summary>Sends a circle along a line through everything; the nearest hit comes first.</summary>
    public static void CastCircleAll(Vector2 origin, float radius, Vector2 direction, float distance, int layerMask, List<CastHit> hits)
    {
        hits.Clear();
        var ray = Ray(origin, radius, direction, distance);
        for (var layers = (uint)layerMask; layers != 0; layers &= layers - 1)
        {
            foreach (var collider in ByLayer[BitOperations.TrailingZeroCount(layers)].Items)
            {
                if (!Meets(ray, collider, distance, out var hit)) continue;
                var place = hits.Count;
                while (place > 0 && hits[place - 1].Distance > hit.Distance) place--;
                hits.Insert(place, hit);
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
                collider.MeasureStanding(out var other);
                if (Shape.Meet(shape, other, out _)) found.Add(collider);
            }
        }
    }

    private static Shape Ray(Vector2 origin, float radius, Vector2 direction, float distance)
    {
        var length = direction.Length();
        var ray = Shape.Circle(origin, radius);
        if (length > 0f) ray.Moved = direction * (distance / length);
        ray.Center += ray.Moved;
        return ray;
    }

    private static bool Meets(in Shape ray, Collider collider, float distance, out CastHit hit)
    {
        collider.MeasureStanding(out var other);
        if (!Shape.Meet(ray, other, out var at))
        {
            hit = default;
            return false;
        }
        hit = new CastHit(collider, other.Nearest(ray.Center - ray.Moved * (1f - at)), distance * at);
        return true;
    }
}
