using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Nimbrel.Engine;

/// <summary>A behaviour of a scene object. Callbacks that a class does not override cost nothing.</summary>
public abstract class Component : EngineObject
{
    private bool enabled = true;
    private SceneObject? owner;

    internal readonly Callbacks ImplementedCallbacks;
    internal bool WakeBegan;
    internal bool Woken;
    internal bool Started;

    /// <summary>True between the calls of <see cref="OnEnabled"/> and <see cref="OnDisabled"/>.</summary>
    internal bool Running;

    internal int UpdateSlot = -1;
    internal int StepSlot = -1;
    internal List<Routine>? Routines;

    protected Component() => ImplementedCallbacks = CallbackTable.Of(GetType());

    /// <summary>The object that the component belongs to. It can still be read after the component is destroyed.</summary>
    public SceneObject Object
    {
        get => owner ?? throw new InvalidOperationException($"{GetType().Name} has not been added to a scene object yet.");
        internal set => owner = value;
    }

    /// <summary>False until the component is added to an object, for example while a template sets its properties.</summary>
    public bool HasObject => owner is not null;

    public Transform Transform => Object.Transform;

    public string Name => Object.Name;

    /// <summary>True if the component itself is enabled. Disabling it does not stop its routines.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (owner is null || !owner.ActiveInHierarchy || IsDestroyed) return;
            SceneObject.SetRunning(this, on: value);
        }
    }

    public bool IsActiveAndEnabled => enabled && owner is { ActiveInHierarchy: true };

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Destroys only this component, at the end of the frame.</summary>
    public void Destroy() => Destruction.Mark(this);

    /// <summary>Starts a routine and runs it to its first wait. Deactivating the object ends the routine.</summary>
    public Routine StartRoutine(IEnumerator body) => RoutineRunner.Start(this, body);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines() => RoutineRunner.StopAll(this);

    /// <summary>Waits for the given number of seconds in game time. For async methods.</summary>
    public Task WaitSeconds(float seconds) => AsyncRoutine.Wait(this, new WaitSeconds(seconds));

    /// <summary>Waits for the given number of seconds in real time. For async methods.</summary>
    public Task WaitRealSeconds(float seconds) => AsyncRoutine.Wait(this, new WaitRealSeconds(seconds));

    /// <summary>Waits for a task. Throws an OperationCanceledException if the object is deactivated in the meantime.</summary>
    public async Task<T> WaitFor<T>(Task<T> task)
    {
        await AsyncRoutine.Wait(this, new WaitUntil(() => task.IsCompleted));
        return await task;
    }

    protected internal virtual void OnWake() { }
    protected internal virtual void OnEnabled() { }
    protected internal virtual void OnStart() { }
    protected internal virtual void OnUpdate() { }
    protected internal virtual void OnPhysicsStep() { }
    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }

    /// <summary>Called when another collider starts to touch a collider of this object.</summary>
    protected internal virtual void OnTriggerEnter(Collider other) { }

    /// <summary>Called in every physics step while another collider keeps touching a collider of this object.</summary>
    protected internal virtual void OnTriggerStay(Collider other, System.Numerics.Vector2 relativeVelocity) { }

    protected internal virtual void OnApplicationFocus(bool focused) { }
    protected internal virtual void OnApplicationPause(bool paused) { }
    protected internal virtual void OnApplicationQuit() { }
}

[Flags]
internal enum Callbacks
{
    None = 0,
    Wake = 1,
    Enabled = 2,
    Start = 4,
    Update = 8,
    PhysicsStep = 16,
    Disabled = 32,
    Destroyed = 64,
    TriggerEnter = 128,
    TriggerStay = 256,
    Application = 512,
}

/// <summary>Finds the callbacks that a component class overrides, once per class.</summary>
internal static class CallbackTable
{
    private static readonly ConcurrentDictionary<Type, Callbacks> Known = new();

    private static readonly (string Method, Callbacks Flag)[] Methods =
    [
        (nameof(Component.OnWake), Callbacks.Wake),
        (nameof(Component.OnEnabled), Callbacks.Enabled),
        (nameof(Component.OnStart), Callbacks.Start),
        (nameof(Component.OnUpdate), Callbacks.Update),
        (nameof(Component.OnPhysicsStep), Callbacks.PhysicsStep),
        (nameof(Component.OnDisabled), Callbacks.Disabled),
        (nameof(Component.OnDestroyed), Callbacks.Destroyed),
        (nameof(Component.OnTriggerEnter), Callbacks.TriggerEnter),
        (nameof(Component.OnTriggerStay), Callbacks.TriggerStay),
        (nameof(Component.OnApplicationFocus), Callbacks.Application),
        (nameof(Component.OnApplicationPause), Callbacks.Application),
        (nameof(Component.OnApplicationQuit), Callbacks.Application),
    ];

    public static Callbacks Of(Type type) => Known.GetOrAdd(type, Find);

    private static Callbacks Find(Type type)
    {
        var found = Callbacks.None;
        foreach (var method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        {
            if (!method.IsVirtual || method.DeclaringType == typeof(Component)) continue;
            if (method.GetBaseDefinition().DeclaringType != typeof(Component)) continue;
            foreach (var (name, flag) in Methods)
                if (method.Name == name) found |= flag;
        }
        return found;
    }
}
