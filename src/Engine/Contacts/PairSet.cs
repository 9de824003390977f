using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A set of unordered pairs of numbers, fast enough for thousands of lookups per physics step.</summary>
internal sealed class PairSet
{
    private ulong[] slots = new ulong[1024];
    private int shift = 64 - 10;
    private int count;

    /// <summary>Returns the same key for (a, b) and (b, a). The numbers must be positive, because key 0 marks an empty slot.</summary>
    public static ulong Key(int a, int b) => a < b ? (ulong)(uint)a << 32 | (uint)b : (ulong)(uint)b << 32 | (uint)a;

    public bool Contains(ulong key) => count > 0 && slots[Find(key)] == key;

    public void Add(ulong key)
    {
        if (count * 2 >= slots.Length) Grow();
        ref var slot = ref slots[Find(key)];
        if (slot == key) return;
        slot = key;
        count++;
    }

    public void Clear()
    {
        if (count == 0) return;
        Array.Clear(slots);
        count = 0;
    }

    private int Find(ulong key)
    {
        var index = (int)(key * 0x9E3779B97F4A7C15 >> shift);
        while (slots[index] != 0 && slots[index] != key) index = index + 1 & slots.Length - 1;
        return index;
    }

    private void Grow()
    {
        var old = slots;
        slots = new ulong[old.Length * 2];
        shift = 64 - BitOperations.Log2((uint)slots.Length);
        foreach (var key in old)
            if (key != 0) slots[Find(key)] = key;
    }
}
