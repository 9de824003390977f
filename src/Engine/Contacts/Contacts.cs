using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>Detects contacts after each physics step. Colliders never push each other apart.</summary>
public static partial class Contacts
{
    private const int LayerCount = 32;

    private static readonly uint[] CollidingLayers = new uint[LayerCount];
    private static readonly SlotList<Collider>[] ByLayer = new SlotList<Collider>[LayerCount];
    private static readonly SlotList<Body> Bodies = new((x, slot) => x.Slot = slot);
    private static readonly Targets Candidates = new();

    private static PairSet touching = new();
    private static PairSet touchedBefore = new();
    private static int lastContactId;

    private static readonly List<Touch> Entering = [];
    private static readonly List<Touch> Staying = [];

    // Sort keys of the new contacts.
    private static ulong[] entryKeys = new ulong[64];

    // Indices into Entering, sorted by entryKeys.
    private static int[] entryOrder = new int[64];

    static Contacts()
    {
        for (var i = 0; i < LayerCount; i++) ByLayer[i] = new((x, slot) => x.Slot = slot);
    }

    /// <summary>Acceleration of dynamic bodies, in units per second squared.</summary>
    public static Vector2 Gravity { get; set; } = new(0f, -9.81f);

    private readonly record struct Touch(Collider A, Collider B, int ContactIdA, int ContactIdB);

    /// <summary>Sets whether colliders on two layers can collide. By default, none can.</summary>
    public static void SetLayersCollide(int layerA, int layerB, bool collide = true)
    {
        if (collide)
        {
            CollidingLayers[layerA] |= 1u << layerB;
            CollidingLayers[layerB] |= 1u << layerA;
            return;
        }
        CollidingLayers[layerA] &= ~(1u << layerB);
        CollidingLayers[layerB] &= ~(1u << layerA);
    }

    internal static void Add(Body body) => Bodies.Add(body);

    internal static void Remove(Body body) => Bodies.RemoveAt(body.Slot);

    internal static void Add(Collider collider)
    {
        collider.ContactId = ++lastContactId;
        collider.ListedLayer = collider.Object.Layer;
        ByLayer[collider.ListedLayer].Add(collider);
    }

    internal static void Remove(Collider collider)
    {
        ByLayer[collider.ListedLayer].RemoveAt(collider.Slot);
        collider.ContactId = 0;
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

    /// <summary>Draws bodies at extrapolated positions. Otherwise, they would stutter, because they only move in physics steps.</summary>
    internal static void DrawExtrapolated(Action draw)
    {
        var since = (float)Time.PhysicsDebt;
        foreach (var body in Bodies.Items) body.Extrapolate(since);
        try
        {
            draw();
        }
        finally
        {
            foreach (var body in Bodies.Items) body.RestorePosition();
        }
    }

    internal static void Reset()
    {
        Array.Clear(CollidingLayers);
        foreach (var list in ByLayer) list.Clear();
        Bodies.Clear();
        Candidates.Clear();
        touching.Clear();
        touchedBefore.Clear();
        Entering.Clear();
        Staying.Clear();
        lastContactId = 0;
        Gravity = new Vector2(0f, -9.81f);
    }

    /// <summary>Finds a layer's contacts, but only with layers that have no more colliders. This way, each pair of layers is checked once.</summary>
    private static void FindTouches(int layer)
    {
        var many = ByLayer[layer].Items;
        if (many.Length == 0 || CollidingLayers[layer] == 0) return;
        for (var others = CollidingLayers[layer]; others != 0; others &= others - 1)
        {
            var other = BitOperations.TrailingZeroCount(others);
            var few = ByLayer[other].Items;
            // Each pair of layers comes up twice. Check it from the one with more colliders, which is faster. If equal, from the higher one.
            if ((few.Length, other).CompareTo((many.Length, layer)) > 0) continue;
            foreach (var collider in few) Candidates.Add(collider);
        }
        if (Candidates.Count == 0) return;

        foreach (var collider in many)
        {
            collider.GetShape(out var shape);
            shape.GetPathBounds(out var middle, out var half);
            for (var from = 0; from < Candidates.Count; from += Targets.BatchSize)
            {
                for (var near = Candidates.FindOverlaps(from, middle, half); near != 0; near &= near - 1)
                {
                    var i = from + BitOperations.TrailingZeroCount(near);
                    var target = Candidates.Collider(i);
                    // Within one layer, each pair is found twice. Handle it only once.
                    if (target.ListedLayer == layer && target.ContactId >= collider.ContactId) continue;
                    if (Shape.TouchWhileMoving(shape, Candidates.Shape(i), out var time)) RecordTouch(collider, target, time,
                        Vector2.DistanceSquared(shape.Center, Candidates.Shape(i).Center));
                }
            }
        }
        // Clears the references, so that destroyed colliders can be garbage-collected before the next step.
        Candidates.Clear();
    }

    private static void RecordTouch(Collider a, Collider b, float time, float distance)
    {
        // Which collider comes first depends on the layers' numbers of colliders. Sort the pair, so that callbacks run in a fixed order.
        if ((a.ListedLayer, a.ContactId).CompareTo((b.ListedLayer, b.ContactId)) > 0) (a, b) = (b, a);
        var key = PairSet.Key(a.ContactId, b.ContactId);
        touching.Add(key);
        var touch = new Touch(a, b, a.ContactId, b.ContactId);
        if (touchedBefore.Contains(key))
        {
            if (((a.Object.ImplementedCallbacks | b.Object.ImplementedCallbacks) & Callbacks.TriggerStay) != 0) Staying.Add(touch);
            return;
        }
        var i = Entering.Count;
        if (i == entryKeys.Length)
        {
            Array.Resize(ref entryKeys, i * 2);
            Array.Resize(ref entryOrder, i * 2);
        }
        // The key sorts by time, then by distance. The bits of non-negative floats sort like the floats themselves.
        entryKeys[i] = (ulong)BitConverter.SingleToUInt32Bits(time) << 32 | BitConverter.SingleToUInt32Bits(distance);
        entryOrder[i] = i;
        Entering.Add(touch);
    }

    private static void InvokeEnterCallbacks()
    {
        Array.Sort(entryKeys, entryOrder, 0, Entering.Count);
        for (var i = 0; i < Entering.Count; i++)
        {
            var touch = Entering[entryOrder[i]];
            if (!IsStillActive(touch)) continue;
            InvokeCallback(touch.A, touch.B, Callbacks.TriggerEnter, Vector2.Zero);
            if (touch.B.ContactId == touch.ContactIdB) InvokeCallback(touch.B, touch.A, Callbacks.TriggerEnter, Vector2.Zero);
        }
        Entering.Clear();
    }

    private static void InvokeStayCallbacks()
    {
        foreach (var touch in Staying)
        {
            if (!IsStillActive(touch)) continue;
            var (a, b) = (touch.A, touch.B);
            var velocity = (b.Body?.Velocity ?? Vector2.Zero) - (a.Body?.Velocity ?? Vector2.Zero);
            InvokeCallback(a, b, Callbacks.TriggerStay, velocity);
            if (b.ContactId == touch.ContactIdB) InvokeCallback(b, a, Callbacks.TriggerStay, -velocity);
        }
        Staying.Clear();
    }

    /// <summary>False if an earlier contact of this step disabled or destroyed one of the two colliders.</summary>
    private static bool IsStillActive(Touch touch) =>
        touch.A.ContactId == touch.ContactIdA && touch.B.ContactId == touch.ContactIdB && !IsBeingDestroyed(touch.A) && !IsBeingDestroyed(touch.B);

    private static bool IsBeingDestroyed(Collider collider) => collider.IsMarkedForDestruction || collider.Object.IsBranchMarkedForDestruction;

    private static void InvokeCallback(Collider receiver, Collider other, Callbacks callback, Vector2 relativeVelocity)
    {
        var listener = receiver.Object;
        if ((listener.ImplementedCallbacks & callback) == 0) return;
        for (var i = 0; i < listener.Components.Count; i++)
        {
            var component = listener.Components[i];
            // Do not check whether the object is active: if one callback deactivates it, the others must still run.
            if ((component.ImplementedCallbacks & callback) == 0 || !component.Woken || !component.Enabled || component.IsEnding) continue;
            try
            {
                if (callback == Callbacks.TriggerEnter) component.OnTriggerEnter(other);
                else component.OnTriggerStay(other, relativeVelocity);
            }
            catch (Exception error)
            {
                Log.Exception(error, component);
            }
        }
    }
}

/// <summary>An unordered list whose items store their own index, so that removing an item is fast.</summary>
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
