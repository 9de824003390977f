namespace Vantoria.Framework;

internal interface IPool
{
    bool PutIn(EngineObject instance);
}

/// <summary>Creates and reuses instances of one template.</summary>
public abstract class Pool<T, TTemplate> : IPool where T : EngineObject where TTemplate : Template
{
    private readonly Dictionary<T, LinkedListNode<T>> listAll = [];
    private readonly LinkedList<T> listNotUsing = [];
    private readonly LinkedList<T> listUsing = [];
    private SceneObject? parentWhenInstantiate;

    private protected Pool(PoolManager manager, object id, TTemplate model)
    {
        this.manager = manager;
        this.id = id;
        this.model = model;
    }

    public PoolManager manager { get; }
    public object id { get; }
    public TTemplate model { get; }

    public int CountAll => CountUsing + CountNotUsing;
    public int CountUsing => listUsing.Count;
    public int CountNotUsing => listNotUsing.Count;

    private protected abstract T Create(SceneObject? parent);

    private protected abstract SceneObject ObjectOf(T instance);

    /// <summary>Returns a free instance, or a new one if none is free.</summary>
    public T GetOut(bool active = true)
    {
        while (listNotUsing.First is { } free)
        {
            listNotUsing.RemoveFirst();
            if (!IsAlive(free.Value))
            {
                listAll.Remove(free.Value);
                continue;
            }
            listUsing.AddLast(free);
            manager.RemoveActionDelay(free.Value);
            ObjectOf(free.Value).Active = active;
            return free.Value;
        }
        var created = Create(parentWhenInstantiate);
        listAll.Add(created, listUsing.AddLast(created));
        ObjectOf(created).Active = active;
        return created;
    }

    public T GetOut(Vector2 position)
    {
        var instance = GetOut();
        ObjectOf(instance).Transform.Position = position;
        return instance;
    }

    public T GetOut(Vector2 position, float rotation)
    {
        var instance = GetOut();
        ObjectOf(instance).Transform.SetPositionAndRotation(position, rotation);
        return instance;
    }

    /// <summary>Takes an instance from the pool and makes it a child of the parent. The instance keeps its world position.</summary>
    public T GetOut(SceneObject parent)
    {
        var instance = GetOut();
        ObjectOf(instance).SetParent(parent);
        return instance;
    }

    public T GetOut(Vector2 position, float rotation, SceneObject parent)
    {
        var instance = GetOut(position, rotation);
        ObjectOf(instance).SetParent(parent);
        return instance;
    }

    /// <summary>Puts an instance back. Returns false if it is destroyed or not in use.</summary>
    public bool PutIn(T instance)
    {
        if (!listAll.TryGetValue(instance, out var node) || node.List != listUsing) return false;
        listUsing.Remove(node);
        if (!IsAlive(instance))
        {
            listAll.Remove(instance);
            return false;
        }
        manager.RemoveActionDelay(instance);
        // Deactivate the instance before it counts as free. Otherwise, OnDisabled could request an instance and get this one.
        ObjectOf(instance).Active = false;
        listNotUsing.AddLast(node);
        return true;
    }

    /// <summary>Puts an instance back after a delay, in game time unless <paramref name="timeScale"/> is false.</summary>
    public void PutIn(T instance, float delay, bool timeScale) => manager.AddActionDelay(instance, this, delay, timeScale);

    /// <summary>Puts all instances in use back into the pool, and returns their number.</summary>
    public int PutInAll()
    {
        var count = listUsing.Count;
        for (var i = 0; i < count && listUsing.First is { } first; i++) PutIn(first.Value);
        return count;
    }

    /// <summary>Creates instances until the pool has the given number, including instances in use.</summary>
    public void Prewarm(int number)
    {
        for (var missing = number - listAll.Count; missing > 0; missing--)
        {
            var created = Create(parentWhenInstantiate);
            ObjectOf(created).Active = false;
            listAll.Add(created, listNotUsing.AddLast(created));
        }
    }

    public void SetParentWhenInstantiate(SceneObject? parent) => parentWhenInstantiate = parent;

    bool IPool.PutIn(EngineObject instance) => PutIn((T)instance);

    private bool IsAlive(T instance) => instance.IsAlive() && ObjectOf(instance).IsAlive();
}

/// <summary>A pool of objects such as bullets and effects, each accessed through its component of type <typeparamref name="T"/>.</summary>
public sealed class Pool<T> : Pool<T, Template<T>> where T : Component
{
    internal Pool(PoolManager manager, object id, Template<T> model) : base(manager, id, model) { }

    private protected override T Create(SceneObject? parent) => model.Create(parent: parent);

    private protected override SceneObject ObjectOf(T instance) => instance.Object;
}

/// <summary>A pool of plain scene objects.</summary>
public sealed class Pool : Pool<SceneObject, Template>
{
    internal Pool(PoolManager manager, object id, Template model) : base(manager, id, model) { }

    private protected override SceneObject Create(SceneObject? parent) => model.CreateObject(parent: parent);

    private protected override SceneObject ObjectOf(SceneObject instance) => instance;
}
