using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>
/// Who touches whom. After the bodies of a physics step moved, every pair of colliders whose layers meet is looked at;
/// who touches somebody new hears of it once, nearest first. Nothing is ever pushed apart.
/// </summary>
public static partial class Contacts
{
    private const int LayerCount = 32;

    private static readonly uint[] Meeting = new uint[LayerCount];
    private static readonly SlotList<Collider>[] ByLayer = new SlotList<Collider>[LayerCount];
    private static readonly SlotList<Body> Bodies = new((x, slot) => x.Slot = slot);
    private static readonly TargetGrid Targets = new();

    private static PairSet touching = new();
    private static PairSet touchedBefore = new();
    private static int visits;

    private static Touch[] entering = new Touch[64];
    private static ulong[] entryOrder = new ulong[64];
    private static int enteringCount;
    private static readonly List<Touch> Staying = [];

    static Contacts()
    {
        for (var i = 0; i < LayerCount; i++) ByLayer[i] = new((x, slot) => x.Slot = slot);
    }

    /// <summary>What pulls at dynamic bodies, in units a second squared.</summary>
    public static Vector2 Gravity { get; set; } = new(0f, -9.81f);

    private readonly record struct Touch(Collider A, Collider B, int VisitA, int VisitB);

    /// <summary>Lets the colliders of two layers meet. At first none do.</summary>
    public static void Meet(int layerA, int layerB, bool meet = true)
    {
        if (meet)
        {
            Meeting[layerA] |= 1u << layerB;
            Meeting[layerB] |= 1u << layerA;
            return;
        }
        Meeting[layerA] &= ~(1u << layerB);
        Meeting[layerB] &= ~(1u << layerA);
    }

    public static bool DoMeet(int layerA, int layerB) => (Meeting[layerA] >> layerB & 1) != 0;

    internal static void Add(Body body) => Bodies.Add(body);

    internal static void Remove(Body body) => Bodies.RemoveAt(body.Slot);

    internal static void Add(Collider collider)
    {
        collider.Visit = ++visits;
        collider.ListedLayer = collider.Object.Layer;
        ByLayer[collider.ListedLayer].Add(collider);
    }

    internal static void Remove(Collider collider)
    {
        ByLayer[collider.ListedLayer].RemoveAt(collider.Slot);
        collider.Visit = 0;
    }

    internal static void ChangeLayer(Collider collider)
    {
        ByLayer[collider.ListedLayer].RemoveAt(collider.Slot);
        collider.ListedLayer = collider.Object.Layer;
        ByLayer[collider.ListedLayer].Add(collider);
    }

    internal static void Step(float seconds)
    {
        foreach (var body in Bodies.Items) body.Step(seconds);
        (touching, touchedBefore) = (touchedBefore, touching);
        touching.Clear();
        for (var layer = 0; layer < LayerCount; layer++) FindTouches(layer);
        TellEntries();
        TellStays();
    }

    internal static void Reset()
    {
        Array.Clear(Meeting);
        foreach (var list in ByLayer) list.Clear();
        Bodies.Clear();
        Targets.Clear();
        touching.Clear();
        touchedBefore.Clear();
        Array.Clear(entering);
        Staying.Clear();
        enteringCount = visits = 0;
        Gravity = new Vector2(0f, -9.81f);
    }

    /// <summary>Looks at a layer's colliders against all layers with fewer: thousands of bullets search among a few targets, never the other way.</summary>
    private static void FindTouches(int layer)
    {
        var many = ByLayer[layer].Items;
        if (many.Length == 0 || Meeting[layer] == 0) return;
        Targets.Clear();
        for (var other = 0; other < LayerCount; other++)
        {
            var few = ByLayer[other].Items;
            if (!DoMeet(layer, other) || (few.Length, other).CompareTo((many.Length, layer)) > 0) continue;
            foreach (var collider in few) Targets.Add(collider);
        }
        if (Targets.Count == 0) return;

        foreach (var collider in many)
        {
            collider.Measure(out var shape);
            foreach (var i in Targets.Near(shape))
            {
                ref readonly var target = ref Targets[i];
                // Within one layer each pair comes up twice.
                if (target.Collider.ListedLayer == layer && target.Collider.Visit >= collider.Visit) continue;
                if (Shape.Meet(shape, target.Shape, out var at)) Note(collider, target.Collider, at, Vector2.DistanceSquared(shape.Center, target.Shape.Center));
            }
        }
    }

    private static void Note(Collider a, Collider b, float at, float distance)
    {
        // The same two always hear in the same order, however many others there are.
        if ((a.ListedLayer, a.Visit).CompareTo((b.ListedLayer, b.Visit)) > 0) (a, b) = (b, a);
        var key = PairSet.Key(a.Visit, b.Visit);
        touching.Add(key);
        var touch = new Touch(a, b, a.Visit, b.Visit);
        if (touchedBefore.Contains(key))
        {
            if (((a.Object.Hears | b.Object.Hears) & Callbacks.TriggerStay) != 0) Staying.Add(touch);
            return;
        }
        if (enteringCount == entering.Length)
        {
            Array.Resize(ref entering, enteringCount * 2);
            Array.Resize(ref entryOrder, enteringCount * 2);
        }
        // Numbers from 0 up sort like their bits: first by time, then by distance.
        entryOrder[enteringCount] = (ulong)BitConverter.SingleToUInt32Bits(at) << 32 | BitConverter.SingleToUInt32Bits(distance);
        entering[enteringCount++] = touch;
    }

    private static void TellEntries()
    {
        Array.Sort(entryOrder, entering, 0, enteringCount);
        for (var i = 0; i < enteringCount; i++)
        {
            var (a, b, _, _) = entering[i];
            if (!IsStillOn(entering[i])) continue;
            Tell(a, b, Callbacks.TriggerEnter, Vector2.Zero);
            if (b.Visit == entering[i].VisitB) Tell(b, a, Callbacks.TriggerEnter, Vector2.Zero);
        }
        Array.Clear(entering, 0, enteringCount);
        enteringCount = 0;
    }

    private static void TellStays()
    {
        for (var i = 0; i < Staying.Count; i++)
        {
            var (a, b, _, visitB) = Staying[i];
            if (!IsStillOn(Staying[i])) continue;
            var velocity = (b.Body?.Velocity ?? Vector2.Zero) - (a.Body?.Velocity ?? Vector2.Zero);
            Tell(a, b, Callbacks.TriggerStay, velocity);
            if (b.Visit == visitB) Tell(b, a, Callbacks.TriggerStay, -velocity);
        }
        Staying.Clear();
    }

    /// <summary>False once an earlier contact of this step switched one of them off, or marked it to be destroyed.</summary>
    private static bool IsStillOn(Touch touch) =>
        touch.A.Visit == touch.VisitA && touch.B.Visit == touch.VisitB && !IsDoomed(touch.A) && !IsDoomed(touch.B);

    private static bool IsDoomed(Collider collider)
    {
        if (collider.IsDoomed) return true;
        for (var at = collider.Object; at is not null; at = at.Parent)
            if (at.IsDoomed) return true;
        return false;
    }

    private static void Tell(Collider whom, Collider about, Callbacks what, Vector2 relativeVelocity)
    {
        var listener = whom.Object;
        if ((listener.Hears & what) == 0) return;
        for (var i = 0; i < listener.Components.Count; i++)
        {
            var component = listener.Components[i];
            if ((component.Has & what) == 0 || !component.Running) continue;
            try
            {
                if (what == Callbacks.TriggerEnter) component.OnTriggerEnter(about);
                else component.OnTriggerStay(about, relativeVelocity);
            }
            catch (Exception error)
            {
                Log.Exception(error, component);
            }
        }
    }
}

/// <summary>Things in any order, each of which knows its place: in and out thousands of times a second.</summary>
internal sealed class SlotList<T>(Action<T, int> setSlot) where T : class
{
    private T[] items = new T[64];
    private int count;

    public ReadOnlySpan<T> Items => items.AsSpan(0, count);

    public void Add(T item)
    {
        if (count == items.Length) Array.Resize(ref items, count * 2);
        setSlot(item, count);
        items[count++] = item;
    }

    public void RemoveAt(int slot)
    {
        var last = items[--count];
        items[slot] = last;
        setSlot(last, slot);
        items[count] = null!;
    }

    public void Clear()
    {
        Array.Clear(items, 0, count);
        count = 0;
    }
}
