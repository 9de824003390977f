namespace Vantoria.Core;

/// <summary>
/// A component of which the game has one, whatever scene brings a second: that one goes with its whole object.
/// It stays for the rest of the game, or ends with its scene.
/// </summary>
public abstract class OnlyOne<TSelf> : Component where TSelf : OnlyOne<TSelf>
{
    private static TSelf? one;

    static OnlyOne() => Statics.OnReset(static () => one = null);

    /// <summary>The one, or none when there is none yet or any more.</summary>
    protected static TSelf? Living => one.IsAlive() ? one : null;

    /// <summary>False for one that a new scene has anew.</summary>
    protected virtual bool OutlivesScenes => true;

    /// <summary>False for one of a kind of which there may be others beside the one.</summary>
    protected virtual bool WantsToBeTheOne => true;

    /// <summary>What the log says about a second one.</summary>
    protected virtual string? Refusal => null;

    protected sealed override void OnWake()
    {
        if (!WantsToBeTheOne || TryBecome()) OnAccepted();
    }

    protected override void OnDestroyed()
    {
        if (one == this) one = null;
    }

    /// <summary>The component woke and stays.</summary>
    protected virtual void OnAccepted() { }

    /// <summary>Takes the newcomer for the one, also when it does not want to be by itself.</summary>
    protected static TSelf Choose(TSelf newcomer)
    {
        newcomer.TryBecome();
        return newcomer;
    }

    private bool TryBecome()
    {
        if (one.IsAlive() && one != this)
        {
            if (Refusal is not null) Log.Info(Refusal);
            Object.Destroy();
            return false;
        }
        one = (TSelf)this;
        if (OutlivesScenes) Object.KeepAcrossScenes();
        return true;
    }
}
