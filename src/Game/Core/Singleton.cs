namespace Vantoria.Core;

/// <summary>
/// A component with at most one instance. A second instance, for example in a newly loaded scene, is destroyed together with its scene object. The
/// first instance survives scene changes unless <see cref="IsPersistent"/> is false.
/// </summary>
public abstract class Singleton<TSelf> : Component where TSelf : Singleton<TSelf>
{
    private static TSelf? instance;

    static Singleton() => Statics.OnReset(static () => instance = null);

    /// <summary>The instance. Null if it has not been created yet or has been destroyed.</summary>
    protected static TSelf? InstanceOrNull => instance.IsAlive() ? instance : null;

    /// <summary>False if the instance is destroyed with its scene.</summary>
    protected virtual bool IsPersistent => true;

    /// <summary>False to exempt this component from the singleton rules: it does not become the instance, and duplicates are allowed.</summary>
    protected virtual bool IsSingleton => true;

    /// <summary>Message that is logged if this component is destroyed because there already is an instance. Null to log nothing.</summary>
    protected virtual string? DuplicateMessage => null;

    protected sealed override void OnWake()
    {
        if (!IsSingleton || TryClaimInstance()) OnSingletonWake();
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    /// <summary>Called when the component wakes, unless it was destroyed as a duplicate.</summary>
    protected virtual void OnSingletonWake() { }

    /// <summary>
    /// Makes the component the singleton's instance, regardless of <see cref="IsSingleton"/>, and returns it. If there already is another instance,
    /// destroys the component instead, but still returns it.
    /// </summary>
    protected static TSelf SetInstance(TSelf component)
    {
        component.TryClaimInstance();
        return component;
    }

    private bool TryClaimInstance()
    {
        if (instance.IsAlive() && instance != this)
        {
            if (DuplicateMessage is not null) Log.Info(DuplicateMessage);
            Object.Destroy();
            return false;
        }
        instance = (TSelf)this;
        if (IsPersistent) Object.KeepAcrossScenes();
        return true;
    }
}
