namespace Nimbrel.RxSystem;

/// <summary>Anything that one call ends: a subscription, a collection of them, a subject.</summary>
public interface Disposable
{
    void Dispose();
}

/// <summary>Runs its callback at the first successful <see cref="Dispose"/> and never again.</summary>
public sealed class DisposableAction(Action? action) : Disposable
{
    private Action? action = action;

    public void Dispose()
    {
        // Forgotten only afterwards: a callback that failed may be tried again.
        action?.Invoke();
        action = null;
    }
}

/// <summary>Gathers what a component has subscribed to, to end it all together. It can be filled again afterwards.</summary>
public sealed class Disposables : Disposable
{
    private readonly SlotSet<Disposable> listDisposable = new();
    private readonly Lock objectLock = new();

    public static Disposables Of(params ReadOnlySpan<Disposable?> all)
    {
        var disposables = new Disposables();
        foreach (var disposable in all) disposables.Add(disposable);
        return disposables;
    }

    public int Count
    {
        get
        {
            lock (objectLock) return listDisposable.Count;
        }
    }

    /// <summary>False when there is nothing to add or it is already here.</summary>
    public bool Add(Disposable? disposable)
    {
        if (disposable is null) return false;
        lock (objectLock) return listDisposable.Add(disposable);
    }

    /// <summary>Takes the member out without disposing it.</summary>
    public bool Remove(Disposable disposable)
    {
        lock (objectLock) return listDisposable.Remove(disposable);
    }

    public bool Contains(Disposable disposable)
    {
        lock (objectLock) return listDisposable.Contains(disposable);
    }

    /// <summary>Ends every member in order. When one of them throws, all stay in the collection.</summary>
    public void Dispose()
    {
        lock (objectLock)
        {
            for (var i = 0; i < listDisposable.Places; i++) listDisposable[i]?.Dispose();
            listDisposable.Clear();
        }
    }
}

public static class DisposableExtension
{
    /// <summary>Collects a subscription in the expression that makes it.</summary>
    public static T AddTo<T>(this T disposable, Disposables disposables) where T : Disposable?
    {
        disposables.Add(disposable);
        return disposable;
    }
}
