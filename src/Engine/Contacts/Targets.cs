using System.Numerics;
using System.Runtime.Intrinsics;

namespace Nimbrel.Engine;

/// <summary>The few colliders that many others are tested against. For so few, testing them all is faster than a spatial index.</summary>
internal sealed class Targets
{
    /// <summary>Number of targets that <see cref="FindOverlaps"/> tests per call.</summary>
    public const int BatchSize = 64;

    private Collider?[] colliders = new Collider?[BatchSize];
    private Shape[] shapes = new Shape[BatchSize];

    // Bounding boxes. Unused slots have an x of NaN, so that they overlap nothing.
    private float[] x = CreateNaNs(BatchSize);
    private float[] y = new float[BatchSize];
    private float[] halfX = new float[BatchSize];
    private float[] halfY = new float[BatchSize];

    public int Count { get; private set; }

    public Collider Collider(int i) => colliders[i]!;

    public ref readonly Shape Shape(int i) => ref shapes[i];

    public void Clear()
    {
        Array.Clear(colliders, 0, Count);
        Array.Fill(x, float.NaN, 0, Count);
        Count = 0;
    }

    public void Add(Collider collider)
    {
        if (Count == colliders.Length) Grow();
        colliders[Count] = collider;
        collider.GetShape(out shapes[Count]);
        shapes[Count].GetPathBounds(out var middle, out var half);
        (x[Count], y[Count]) = (middle.X, middle.Y);
        (halfX[Count], halfY[Count]) = (half.X, half.Y);
        Count++;
    }

    /// <summary>Tests 64 targets, starting at index <paramref name="from"/>. Returns a bit mask of those that overlap the given box.</summary>
    public ulong FindOverlaps(int from, Vector2 middle, Vector2 half)
    {
        var middleX = Vector256.Create(middle.X);
        var middleY = Vector256.Create(middle.Y);
        var ownX = Vector256.Create(half.X);
        var ownY = Vector256.Create(half.Y);
        var overlaps = 0ul;
        var end = Math.Min(from + BatchSize, Count);
        for (var i = from; i < end; i += 8)
        {
            var apartX = Vector256.Abs(Vector256.LoadUnsafe(ref x[i]) - middleX) - ownX;
            var apartY = Vector256.Abs(Vector256.LoadUnsafe(ref y[i]) - middleY) - ownY;
            var touches = Vector256.LessThanOrEqual(apartX, Vector256.LoadUnsafe(ref halfX[i]))
                & Vector256.LessThanOrEqual(apartY, Vector256.LoadUnsafe(ref halfY[i]));
            overlaps |= (ulong)touches.ExtractMostSignificantBits() << i - from;
        }
        return overlaps;
    }

    private void Grow()
    {
        var size = Count * 2;
        Array.Resize(ref colliders, size);
        Array.Resize(ref shapes, size);
        Array.Resize(ref x, size);
        Array.Resize(ref y, size);
        Array.Resize(ref halfX, size);
        Array.Resize(ref halfY, size);
        Array.Fill(x, float.NaN, Count, Count);
    }

    private static float[] CreateNaNs(int count)
    {
        var all = new float[count];
        Array.Fill(all, float.NaN);
        return all;
    }
}
