namespace Vantoria.Core;

/// <summary>A component with at most one instance. Duplicates are destroyed together with their scene objects.</summary>
public abstract class Singleton<TSelf> : Component where TSelf : Singleton<TSelf>
{
    private static TSelf? instance;

    static Singleton() => Statics.OnReset(static () => instance = null);

    /// <summary>The instance. Null if it has not been created yet or has been destroyed.</summary>
    protected static TSelf? InstanceOrNull => instance.IsAlive() ? instance : null;

    /// <summary>False if the instance is destroyed with its scene.</summary>
    protected virtual bool IsPersistent => true;

    /// <summary>If true, this component becomes the instance when it wakes, and duplicates are destroyed.</summary>
    protected virtual bool IsSingleton => true;

    /// <summary>Message to log when this component is destroyed as a duplicate. Null to log nothing.</summary>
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

    /// <summary>Registers and returns a component. If there already is another instance, the component is destroyed, but still returned.</summary>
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
