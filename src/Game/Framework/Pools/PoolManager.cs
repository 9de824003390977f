/*
 * Maps each id or template to one pool and returns instances to their pools after a delay.
 * Creation and lookup both go through the same key conversion, so an id finds the pool it was
 * registered under. A pool calls back into this manager to schedule a delayed return, and to
 * cancel it when the instance is reused or returned early. OnUpdate then hands due instances back
 * through IPool.PutIn.
 */
namespace Vantoria.Framework;

/// <summary>Holds the pools of the current scene, by template or id.</summary>
public sealed class PoolManager : Singleton<PoolManager>
{
    private readonly Dictionary<object, object> dictPool = [];
    private readonly DelayedReturns gameTime = new(static () => Time.ExactNow);
    private readonly DelayedReturns realTime = new(static () => Time.ExactUnscaledNow);

    public static PoolManager Instance => InstanceOrNull ?? Scenes.Current.Add(new SceneObject("Pool Manager")).Add<PoolManager>();

    protected override bool IsPersistent => false;

    /// <summary>Returns the template's pool. Creates the pool on first use.</summary>
    public Pool<T> GetOrCreatePool<T>(Template<T> model) where T : Component => GetOrCreatePool(model, model);

    /// <summary>
    /// If the id already has a pool, that pool is returned and the model argument is ignored.
    /// </summary>
    public Pool<T> GetOrCreatePool<T>(object id, Template<T> model) where T : Component => GetPool<T>(id) ?? CreatePool(id, model);

    public Pool<T> CreatePool<T>(object id, Template<T> model) where T : Component => Register(id, model, key => new Pool<T>(this, key, model));

    public Pool<T>? GetPool<T>(object id) where T : Component => Find<Pool<T>>(id);

    public Pool GetOrCreatePool(object id, Template model) => GetPool(id) ?? CreatePool(id, model);

    public Pool CreatePool(object id, Template model) => Register(id, model, key => new Pool(this, key, model));

    public Pool? GetPool(object id) => Find<Pool>(id);

    internal void AddActionDelay(EngineObject instance, IPool pool, float delay, bool timeScale) =>
        (timeScale ? gameTime : realTime).Add(instance, pool, delay);

    /// <summary>
    /// Clears both clocks, because the pool doesn't record which one holds the entry. Without this,
    /// an old timer could take back an instance that has since been handed out again.
    /// </summary>
    internal void RemoveActionDelay(EngineObject instance)
    {
        gameTime.Remove(instance);
        realTime.Remove(instance);
    }

    protected override void OnUpdate()
    {
        gameTime.RunDue();
        realTime.RunDue();
    }

    /// <summary>
    /// The pool receives the converted key, so a pool created with "Laser" has the id "laser".
    /// </summary>
    private T Register<T>(object id, Template model, Func<object, T> create) where T : class
    {
        var key = Key(id);
        if (model is null) throw new ArgumentNullException(nameof(model), "Pool model cannot null");
        if (dictPool.ContainsKey(key)) throw new InvalidOperationException($"Storage already exists! ({key})");
        var pool = create(key);
        dictPool.Add(key, pool);
        return pool;
    }

    /// <summary>
    /// Returns null for an unknown id, but throws if the id belongs to another kind of pool, such
    /// as a Pool&lt;T&gt; with a different T.
    /// </summary>
    private T? Find<T>(object id) where T : class
    {
        if (!dictPool.TryGetValue(Key(id), out var pool)) return null;
        return pool as T ?? throw new InvalidOperationException($"PoolStorage type not correct: \"{id}\" is a {pool.GetType().Name}");
    }

    private static object Key(object id) => id switch
    {
        null => throw new ArgumentNullException(nameof(id), "Pool id cannot null"),
        string text => text.ToLowerInvariant(),
        _ => id,
    };

    /// <summary>Instances that return to their pools after a delay, either in game time or in real time.</summary>
    private sealed class DelayedReturns(Func<double> now)
    {
        private readonly Dictionary<EngineObject, (IPool Pool, double Due)> pending = [];
        private readonly List<(EngineObject Instance, double Due)> due = [];

        public void Add(EngineObject instance, IPool pool, float delay)
        {
            if (!pending.TryAdd(instance, (pool, now() + delay)))
                throw new ArgumentException($"{instance} is already scheduled to return to its pool.");
        }

        public void Remove(EngineObject instance) => pending.Remove(instance);

        /// <summary>
        /// An entry added at time 10 with delay 2 is due at 12. If an earlier return in the same
        /// pass reschedules that instance for 17, the due times differ and it stays pending.
        /// </summary>
        public void RunDue()
        {
            if (pending.Count == 0) return;
            var time = now();
            foreach (var (instance, (_, dueTime)) in pending)
                if (Time.HasReached(time, dueTime)) due.Add((instance, dueTime));
            // Returning an instance can run callbacks that change the pending list, so use a copy.
            for (var i = 0; i < due.Count; i++)
            {
                var (instance, dueTime) = due[i];
                // Skip this entry if the instance's return was cancelled or rescheduled meanwhile.
                if (!pending.TryGetValue(instance, out var entry) || entry.Due != dueTime) continue;
                // Remove the entry here, because PutIn returns early for an instance that is
                // destroyed or not in use, and the entry would otherwise come due again in every
                // update.
                pending.Remove(instance);
                entry.Pool.PutIn(instance);
            }
            due.Clear();
        }
    }
}
