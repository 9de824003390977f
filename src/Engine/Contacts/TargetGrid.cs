using System.Numerics;

namespace Nimbrel.Engine;

internal struct Target
{
    public Shape Shape;
    public Collider Collider;

    /// <summary>The first cell that it covers.</summary>
    public int X, Y;
}

/// <summary>
/// Finds the few shapes near any of many others. The plane repeats over a fixed table of cells, so it has no edge;
/// two places that share a cell cost one test too many and nothing else.
/// </summary>
internal sealed class TargetGrid
{
    private const int Side = 64;
    private const float CellsPerUnit = 2f;

    /// <summary>Targets cover this much more than they are, so that a small shape has to look into one cell only.</summary>
    private const float Margin = 0.25f;

    private static readonly Vector2 Farthest = new(1e9f);

    private readonly int[] heads = new int[Side * Side];
    private Link[] links = new Link[1024];
    private Target[] targets = new Target[64];
    private int[] found = new int[64];
    private int linkCount = 1;

    private record struct Link(int Target, int Next);

    public int Count { get; private set; }

    public ref readonly Target this[int i] => ref targets[i];

    public void Clear()
    {
        Array.Clear(targets, 0, Count);
        Array.Clear(heads);
        Count = 0;
        linkCount = 1;
    }

    public void Add(Collider collider)
    {
        if (Count == targets.Length)
        {
            Array.Resize(ref targets, Count * 2);
            Array.Resize(ref found, Count * 2);
        }
        ref var target = ref targets[Count];
        target.Collider = collider;
        collider.Measure(out target.Shape);
        Cover(target.Shape, Margin, out target.X, out target.Y, out var lastX, out var lastY);
        // Once round the table is everywhere.
        lastX = Math.Min(lastX, target.X + Side - 1);
        lastY = Math.Min(lastY, target.Y + Side - 1);
        for (var y = target.Y; y <= lastY; y++)
        for (var x = target.X; x <= lastX; x++)
        {
            if (linkCount == links.Length) Array.Resize(ref links, linkCount * 2);
            ref var head = ref heads[Cell(x, y)];
            links[linkCount] = new Link(Count, head);
            head = linkCount++;
        }
        Count++;
    }

    /// <summary>The numbers of the targets that may touch the shape on its way, each once. Good until the next call.</summary>
    public ReadOnlySpan<int> Near(in Shape shape)
    {
        Cover(shape, -Margin, out var firstX, out var firstY, out var lastX, out var lastY);
        var count = 0;
        if (lastX - firstX >= Side || lastY - firstY >= Side)
        {
            for (; count < Count; count++) found[count] = count;
            return found.AsSpan(0, count);
        }
        for (var y = firstY; y <= lastY; y++)
        for (var x = firstX; x <= lastX; x++)
        {
            for (var at = heads[Cell(x, y)]; at != 0; at = links[at].Next)
            {
                var i = links[at].Target;
                // Of all the cells that both cover, only the first one counts.
                if (x == Math.Max(firstX, targets[i].X) && y == Math.Max(firstY, targets[i].Y)) found[count++] = i;
            }
        }
        return found.AsSpan(0, count);
    }

    private static int Cell(int x, int y) => (y & Side - 1) * Side + (x & Side - 1);

    private static void Cover(in Shape shape, float margin, out int firstX, out int firstY, out int lastX, out int lastY)
    {
        var half = shape.Moved * 0.5f;
        var middle = shape.Center - half;
        var extent = Vector2.Max(shape.Extent + Vector2.Abs(half) + new Vector2(margin), Vector2.Zero);
        var first = Vector2.Clamp((middle - extent) * CellsPerUnit, -Farthest, Farthest);
        var last = Vector2.Clamp((middle + extent) * CellsPerUnit, -Farthest, Farthest);
        firstX = (int)MathF.Floor(first.X);
        firstY = (int)MathF.Floor(first.Y);
        lastX = (int)MathF.Floor(last.X);
        lastY = (int)MathF.Floor(last.Y);
    }
}
