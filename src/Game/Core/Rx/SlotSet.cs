namespace Nimbrel.RxSystem;

/// <summary>A set whose members keep their slot numbers when others are removed.</summary>
internal sealed class SlotSet<T> where T : class
{
    private readonly Dictionary<T, int> slotByMember = new(ReferenceEqualityComparer.Instance);
    private readonly List<T?> slots = [];
    private readonly Stack<int> freeSlots = new();

    public int Count => slotByMember.Count;

    /// <summary>Number of slots to iterate over. Some may be empty.</summary>
    public int SlotCount => slots.Count;

    public T? this[int slot] => slots[slot];

    public bool Contains(T member) => slotByMember.ContainsKey(member);

    public bool Add(T member)
    {
        var slot = freeSlots.TryPeek(out var freeSlot) ? freeSlot : slots.Count;
        if (!slotByMember.TryAdd(member, slot)) return false;
        if (slot == slots.Count)
        {
            slots.Add(member);
        }
        else
        {
            freeSlots.Pop();
            slots[slot] = member;
        }
        return true;
    }

    public bool Remove(T member)
    {
        if (!slotByMember.Remove(member, out var slot)) return false;
        slots[slot] = null;
        if (slotByMember.Count == 0) Clear();
        else freeSlots.Push(slot);
        return true;
    }

    public void Clear()
    {
        slotByMember.Clear();
        slots.Clear();
        freeSlots.Clear();
    }
}
