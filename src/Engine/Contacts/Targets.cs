using System.Numerics;
using System.Runtime.Intrinsics;

namespace Nimbrel.Engine;

/// <summary>
/// The few that many others are held against. Each of the others is compared with eight of them at a time: for up to some hundred
/// targets that beats any clever order, since there is nothing to guess and nothing to keep up to date.
/// </summary>
internal sealed class Targets
{
    /// <summary>As many as <see cref="Near"/> answers at once.</summary>
    public const int Batch = 64;

    private Collider?[] colliders = new Collider?[Batch];
    private Shape[] shapes = new Shape[Batch];

    // The upright box around the way of each; a place without a target is no number and near to nothing.
    private float[] x = NoNumbers(Batch);
    private float[] y = new float[Batch];
    private float[] halfX = new float[Batch];
    private float[] halfY = new float[Batch];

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
        collider.Measure(out shapes[Count]);
        shapes[Count].Way(out var middle, out var half);
        (x[Count], y[Count]) = (middle.X, middle.Y);
        (halfX[Count], halfY[Count]) = (half.X, half.Y);
        Count++;
    }

    /// <summary>A bit for each of the next 64 targets whose box touches this one.</summary>
    public ulong Near(int from, Vector2 middle, Vector2 half)
    {
        var middleX = Vector256.Create(middle.X);
        var middleY = Vector256.Create(middle.Y);
        var ownX = Vector256.Create(half.X);
        var ownY = Vector256.Create(half.Y);
        var near = 0ul;
        var end = Math.Min(from + Batch, Count);
        for (var i = from; i < end; i += 8)
        {
            var apartX = Vector256.Abs(Vector256.LoadUnsafe(ref x[i]) - middleX) - ownX;
            var apartY = Vector256.Abs(Vector256.LoadUnsafe(ref y[i]) - middleY) - ownY;
            var touches = Vector256.LessThanOrEqual(apartX, Vector256.LoadUnsafe(ref halfX[i]))
                & Vector256.LessThanOrEqual(apartY, Vector256.LoadUnsafe(ref halfY[i]));
            near |= (ulong)touches.ExtractMostSignificantBits() << i - from;
        }
        return near;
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

    private static float[] NoNumbers(int count)
    {
        var all = new float[count];
        Array.Fill(all, float.NaN);
        return all;
    }
}
