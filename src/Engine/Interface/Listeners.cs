using System.Collections;

namespace Nimbrel.Engine;

/// <summary>Listeners of an event. They can be added and removed during a call.</summary>
public abstract class ListenerList<TCall> : IEnumerable where TCall : Delegate
{
    private TCall[] permanent = [];
    private TCall[] added = [];

    /// <summary>Adds a listener that <see cref="RemoveAllListeners"/> does not remove. Called by collection initialisers.</summary>
    public void Add(TCall listener) => permanent = [.. permanent, listener];

    public void AddListener(TCall listener) => added = [.. added, listener];

    /// <summary>Removes a listener. Ignores permanent ones, which were added with <see cref="Add"/>.</summary>
    public void RemoveListener(TCall listener)
    {
        var at = Array.IndexOf(added, listener);
        if (at >= 0) added = [.. added[..at], .. added[(at + 1)..]];
    }

    /// <summary>Removes all listeners that were added with <see cref="AddListener"/>. Permanent ones remain.</summary>
    public void RemoveAllListeners() => added = [];

    public int Count => permanent.Length + added.Length;

    private protected ReadOnlySpan<TCall> Permanent => permanent;

    private protected ReadOnlySpan<TCall> Added => added;

    IEnumerator IEnumerable.GetEnumerator() => permanent.Concat(added).GetEnumerator();
}

public sealed class Listeners : ListenerList<Action>
{
    /// <summary>Calls all listeners. If one throws an exception, the remaining ones are not called.</summary>
    public void Invoke()
    {
        var addedListeners = Added;
        foreach (var listener in Permanent) listener();
        foreach (var listener in addedListeners) listener();
    }

    /// <summary>Calls all listeners, even if one of them throws an exception.</summary>
    public void InvokeSafely(Component context)
    {
        var addedListeners = Added;
        foreach (var listener in Permanent) SafeCall.Run(listener, context);
        foreach (var listener in addedListeners) SafeCall.Run(listener, context);
    }
}

public sealed class Listeners<T> : ListenerList<Action<T>>
{
    /// <summary>Calls all listeners with a value. If one throws an exception, the remaining ones are not called.</summary>
    public void Invoke(T value)
    {
        var addedListeners = Added;
        foreach (var listener in Permanent) listener(value);
        foreach (var listener in addedListeners) listener(value);
    }

    /// <summary>Calls all listeners with a value, even if one of them throws an exception.</summary>
    public void InvokeSafely(Component context, T value)
    {
        var addedListeners = Added;
        foreach (var listener in Permanent) SafeCall.Run(listener, value, context);
        foreach (var listener in addedListeners) SafeCall.Run(listener, value, context);
    }
}
