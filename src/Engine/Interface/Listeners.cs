using System.Collections;

namespace Nimbrel.Engine;

/// <summary>
/// Who wants to hear of something. Those named in a template's initialiser (<c>Clicked = { Open }</c>) belong to the object for good;
/// those added later can be taken away, one or all. A listener may add and remove others while it is called.
/// </summary>
public abstract class ListenerList<TCall> : IEnumerable where TCall : Delegate
{
    private TCall[] own = [];
    private TCall[] added = [];

    /// <summary>Adds a listener of the template.</summary>
    public void Add(TCall listener) => own = [.. own, listener];

    public void AddListener(TCall listener) => added = [.. added, listener];

    /// <summary>Takes away one listener that was added later.</summary>
    public void RemoveListener(TCall listener)
    {
        var at = Array.IndexOf(added, listener);
        if (at >= 0) added = [.. added[..at], .. added[(at + 1)..]];
    }

    /// <summary>Takes away all that were added later; the template's stay.</summary>
    public void RemoveAllListeners() => added = [];

    public int Count => own.Length + added.Length;

    private protected ReadOnlySpan<TCall> Own => own;

    private protected ReadOnlySpan<TCall> Added => added;

    IEnumerator IEnumerable.GetEnumerator() => own.Concat(added).GetEnumerator();
}

public sealed class Listeners : ListenerList<Action>
{
    /// <summary>Calls everybody, up to the first who throws.</summary>
    public void Invoke()
    {
        var later = Added;
        foreach (var listener in Own) listener();
        foreach (var listener in later) listener();
    }

    /// <summary>Calls everybody; what one of them throws is logged, and the next still hears.</summary>
    public void InvokeSafely(Component teller)
    {
        var later = Added;
        foreach (var listener in Own) SafeCall.Run(listener, teller);
        foreach (var listener in later) SafeCall.Run(listener, teller);
    }
}

public sealed class Listeners<T> : ListenerList<Action<T>>
{
    /// <inheritdoc cref="Listeners.Invoke"/>
    public void Invoke(T value)
    {
        var later = Added;
        foreach (var listener in Own) listener(value);
        foreach (var listener in later) listener(value);
    }

    /// <inheritdoc cref="Listeners.InvokeSafely"/>
    public void InvokeSafely(Component teller, T value)
    {
        var later = Added;
        foreach (var listener in Own) SafeCall.Run(listener, value, teller);
        foreach (var listener in later) SafeCall.Run(listener, value, teller);
    }
}
