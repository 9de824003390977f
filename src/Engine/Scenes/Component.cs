using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Nimbrel.Engine;

/// <summary>A piece of behaviour on a scene object. Override only what you need: a component pays for no other callback.</summary>
public abstract class Component : EngineObject
{
    private bool enabled = true;
    private SceneObject? owner;

    internal readonly Callbacks Has;
    internal bool WakeBegan;
    internal bool Woken;
    internal bool Started;

    /// <summary>Between its enabled and its disabled callback.</summary>
    internal bool Running;

    internal int UpdateSlot = -1;
    internal int StepSlot = -1;
    internal List<Routine>? Routines;

    protected Component() => Has = CallbackTable.Of(GetType());

    /// <summary>The object this component sits on. It stays readable after its destruction.</summary>
    public SceneObject Object
    {
        get => owner ?? throw new InvalidOperationException($"{GetType().Name} is on no scene object yet.");
        internal set => owner = value;
    }

    /// <summary>False while a template still fills in the component's members.</summary>
    public bool HasObject => owner is not null;

    public Transform Transform => Object.Transform;

    public string Name => Object.Name;

    /// <summary>The component's own switch, beside the object's active flag. Its routines go on without it.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (owner is null || !owner.ActiveInHierarchy || IsDestroyed) return;
            SceneObject.Switch(this, on: value);
        }
    }

    public bool IsActiveAndEnabled => enabled && owner is { ActiveInHierarchy: true };

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Destroys this component alone when the frame's work is done.</summary>
    public void Destroy() => Destruction.Mark(this);

    /// <summary>Runs a routine up to its first wait, then once a frame; it ends with this component's object.</summary>
    public Routine StartRoutine(IEnumerator body) => RoutineRunner.Start(this, body);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines() => RoutineRunner.StopAll(this);

    /// <summary>To be awaited in a flow: so many seconds of game time.</summary>
    public Task WaitSeconds(float seconds) => AsyncRoutine.Wait(this, new WaitSeconds(seconds));

    /// <summary>To be awaited in a flow: so many seconds of real time, whatever the time scale.</summary>
    public Task WaitRealSeconds(float seconds) => AsyncRoutine.Wait(this, new WaitRealSeconds(seconds));

    /// <summary>To be awaited in a flow that has no business any more when this component is gone; the task itself goes on.</summary>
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

    /// <summary>Another collider entered one on this object.</summary>
    protected internal virtual void OnTriggerEnter(Collider other) { }

    /// <summary>Another collider still overlaps one on this object; called every physics step with the relative velocity.</summary>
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

/// <summary>Which callbacks a component class overrides, found once per class.</summary>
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
