namespace Vantoria.Core;

/// <summary>
/// A component of which the game has one, whatever scene brings a second: that one goes with its whole object.
/// It stays for the rest of the game, or ends with its scene.
/// </summary>
public abstract class Singleton<TSelf> : Component where TSelf : Singleton<TSelf>
{
    private static TSelf? instance;

    static Singleton() => Statics.OnReset(static () => instance = null);

    /// <summary>The one, or none when there is none yet or any more.</summary>
    protected static TSelf? InstanceOrNull => instance.IsAlive() ? instance : null;

    /// <summary>False for one that a new scene has anew.</summary>
    protected virtual bool IsPersistent => true;

    /// <summary>False for one of a kind of which there may be others beside the one.</summary>
    protected virtual bool IsSingleton => true;

    /// <summary>What the log says about a second one.</summary>
    protected virtual string? DuplicateMessage => null;

    protected sealed override void OnWake()
    {
        if (!IsSingleton || TryClaimInstance()) OnSingletonWake();
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    /// <summary>The component woke and stays.</summary>
    protected virtual void OnSingletonWake() { }

    /// <summary>Takes the newcomer for the one, also when it does not want to be by itself.</summary>
    protected static TSelf SetInstance(TSelf newcomer)
    {
        newcomer.TryClaimInstance();
        return newcomer;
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
