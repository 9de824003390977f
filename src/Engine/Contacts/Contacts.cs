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
    private static readonly Targets Few = new();

    private static PairSet touching = new();
    private static PairSet touchedBefore = new();
    private static int visits;

    private static readonly List<Touch> Entering = [];
    private static readonly List<Touch> Staying = [];

    // When each entry happened, and which one it is: to be sorted together.
    private static ulong[] entryTimes = new ulong[64];
    private static int[] entryOrder = new int[64];

    static Contacts()
    {
        for (var i = 0; i < LayerCount; i++) ByLayer[i] = new((x, slot) => x.Slot = slot);
    }

    /// <summary>What pulls at dynamic bodies, in units a second squared.</summary>
    public static Vector2 Gravity { get; set; } = new(0f, -9.81f);

    private readonly record struct Touch(Collider A, Collider B, int VisitA, int VisitB);

    /// <summary>Lets the colliders of two layers meet. At first none do.</summary>
    public static void SetLayersCollide(int layerA, int layerB, bool meet = true)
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
        InvokeEnterCallbacks();
        InvokeStayCallbacks();
    }

    /// <summary>
    /// Draws what flies where it is by now, not where the last physics step left it: steps and pictures keep different time,
    /// and a bullet that stood still in every sixth picture would stutter.
    /// </summary>
    internal static void DrawBetweenSteps(Action draw)
    {
        var since = (float)Time.PhysicsDebt;
        foreach (var body in Bodies.Items) body.RunAhead(since);
        try
        {
            draw();
        }
        finally
        {
            foreach (var body in Bodies.Items) body.ComeBack();
        }
    }

    internal static void Reset()
    {
        Array.Clear(Meeting);
        foreach (var list in ByLayer) list.Clear();
        Bodies.Clear();
        Few.Clear();
        touching.Clear();
        touchedBefore.Clear();
        Entering.Clear();
        Staying.Clear();
        visits = 0;
        Gravity = new Vector2(0f, -9.81f);
    }

    /// <summary>
    /// Looks at a layer's colliders against all layers with fewer: thousands of bullets search among a few targets, never the other way.
    /// </summary>
    private static void FindTouches(int layer)
    {
        var many = ByLayer[layer].Items;
        if (many.Length == 0 || Meeting[layer] == 0) return;
        for (var others = Meeting[layer]; others != 0; others &= others - 1)
        {
            var other = BitOperations.TrailingZeroCount(others);
            var few = ByLayer[other].Items;
            if ((few.Length, other).CompareTo((many.Length, layer)) > 0) continue;
            foreach (var collider in few) Few.Add(collider);
        }
        if (Few.Count == 0) return;

        foreach (var collider in many)
        {
            collider.Measure(out var shape);
            shape.Way(out var middle, out var half);
            for (var from = 0; from < Few.Count; from += Targets.Batch)
            {
                for (var near = Few.Near(from, middle, half); near != 0; near &= near - 1)
                {
                    var i = from + BitOperations.TrailingZeroCount(near);
                    var target = Few.Collider(i);
                    // Within one layer each pair comes up twice.
                    if (target.ListedLayer == layer && target.Visit >= collider.Visit) continue;
                    if (Shape.Meet(shape, Few.Shape(i), out var at)) RecordTouch(collider, target, at,
                        Vector2.DistanceSquared(shape.Center, Few.Shape(i).Center));
                }
            }
        }
        // What is destroyed must not be held here until the next step.
        Few.Clear();
    }

    private static void RecordTouch(Collider a, Collider b, float at, float distance)
    {
        // The same two always hear in the same order, however many others there are.
        if ((a.ListedLayer, a.Visit).CompareTo((b.ListedLayer, b.Visit)) > 0) (a, b) = (b, a);
        var key = PairSet.Key(a.Visit, b.Visit);
        touching.Add(key);
        var touch = new Touch(a, b, a.Visit, b.Visit);
        if (touchedBefore.Contains(key))
        {
            if (((a.Object.ImplementedCallbacks | b.Object.ImplementedCallbacks) & Callbacks.TriggerStay) != 0) Staying.Add(touch);
            return;
        }
        var i = Entering.Count;
        if (i == entryTimes.Length)
        {
            Array.Resize(ref entryTimes, i * 2);
            Array.Resize(ref entryOrder, i * 2);
        }
        // Numbers from 0 up sort like their bits: first by time, then by distance.
        entryTimes[i] = (ulong)BitConverter.SingleToUInt32Bits(at) << 32 | BitConverter.SingleToUInt32Bits(distance);
        entryOrder[i] = i;
        Entering.Add(touch);
    }

    private static void InvokeEnterCallbacks()
    {
        Array.Sort(entryTimes, entryOrder, 0, Entering.Count);
        for (var i = 0; i < Entering.Count; i++)
        {
            var touch = Entering[entryOrder[i]];
            if (!IsStillOn(touch)) continue;
            InvokeCallback(touch.A, touch.B, Callbacks.TriggerEnter, Vector2.Zero);
            if (touch.B.Visit == touch.VisitB) InvokeCallback(touch.B, touch.A, Callbacks.TriggerEnter, Vector2.Zero);
        }
        Entering.Clear();
    }

    private static void InvokeStayCallbacks()
    {
        foreach (var touch in Staying)
        {
            if (!IsStillOn(touch)) continue;
            var (a, b) = (touch.A, touch.B);
            var velocity = (b.Body?.Velocity ?? Vector2.Zero) - (a.Body?.Velocity ?? Vector2.Zero);
            InvokeCallback(a, b, Callbacks.TriggerStay, velocity);
            if (b.Visit == touch.VisitB) InvokeCallback(b, a, Callbacks.TriggerStay, -velocity);
        }
        Staying.Clear();
    }

    /// <summary>False once an earlier contact of this step switched one of them off, or marked it to be destroyed.</summary>
    private static bool IsStillOn(Touch touch) =>
        touch.A.Visit == touch.VisitA && touch.B.Visit == touch.VisitB && !IsDoomed(touch.A) && !IsDoomed(touch.B);

    private static bool IsDoomed(Collider collider) => collider.IsDoomed || collider.Object.IsDoomedFromAbove;

    private static void InvokeCallback(Collider whom, Collider about, Callbacks what, Vector2 relativeVelocity)
    {
        var listener = whom.Object;
        if ((listener.ImplementedCallbacks & what) == 0) return;
        for (var i = 0; i < listener.Components.Count; i++)
        {
            var component = listener.Components[i];
            // Whoever was on when the contact began hears of it, also when a component before it switched the object off.
            if ((component.Has & what) == 0 || !component.Woken || !component.Enabled || component.IsEnding) continue;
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
