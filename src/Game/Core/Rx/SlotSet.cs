namespace Nimbrel.RxSystem;

/// <summary>
/// A set that keeps its members in numbered places and is walked in that order. A new member takes the place freed last;
/// once the set is empty, numbering starts again.
/// </summary>
internal sealed class SlotSet<T> where T : class
{
    private readonly Dictionary<T, int> places = new(ReferenceEqualityComparer.Instance);
    private readonly List<T?> slots = [];
    private readonly Stack<int> free = new();

    public int Count => places.Count;

    /// <summary>How many places a walk has to look at; some may be empty.</summary>
    public int Places => slots.Count;

    public T? this[int place] => slots[place];

    public bool Contains(T member) => places.ContainsKey(member);

    public bool Add(T member)
    {
        var place = free.TryPeek(out var freed) ? freed : slots.Count;
        if (!places.TryAdd(member, place)) return false;
        if (place == slots.Count)
        {
            slots.Add(member);
        }
        else
        {
            free.Pop();
            slots[place] = member;
        }
        return true;
    }

    public bool Remove(T member)
    {
        if (!places.Remove(member, out var place)) return false;
        slots[place] = null;
        if (places.Count == 0) Clear();
        else free.Push(place);
        return true;
    }

    public void Clear()
    {
        places.Clear();
        slots.Clear();
        free.Clear();
    }
}
