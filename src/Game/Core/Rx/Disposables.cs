namespace Nimbrel.RxSystem;

/// <summary>A subscription or other resource that Dispose releases.</summary>
public interface Disposable
{
    void Dispose();
}

/// <summary>Calls the callback once, on the first call to Dispose.</summary>
public sealed class DisposableAction(Action? action) : Disposable
{
    private Action? action = action;

    public void Dispose()
    {
        // Clear the callback only after it has run, so that it can be called again if it throws.
        action?.Invoke();
        action = null;
    }
}

/// <summary>A collection of subscriptions that are disposed together. It can be reused afterwards.</summary>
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

    /// <summary>Adds an object. Returns false if it is null or already in the collection.</summary>
    public bool Add(Disposable? disposable)
    {
        if (disposable is null) return false;
        lock (objectLock) return listDisposable.Add(disposable);
    }

    /// <summary>Removes an object without disposing it.</summary>
    public bool Remove(Disposable disposable)
    {
        lock (objectLock) return listDisposable.Remove(disposable);
    }

    public bool Contains(Disposable disposable)
    {
        lock (objectLock) return listDisposable.Contains(disposable);
    }

    /// <summary>Disposes all objects in order. If one of them throws, all objects stay in the collection.</summary>
    public void Dispose()
    {
        lock (objectLock)
        {
            for (var i = 0; i < listDisposable.SlotCount; i++) listDisposable[i]?.Dispose();
            listDisposable.Clear();
        }
    }
}

public static class DisposableExtension
{
    /// <summary>Adds the object to the collection and returns it, so that calls can be chained.</summary>
    public static T AddTo<T>(this T disposable, Disposables disposables) where T : Disposable?
    {
        disposables.Add(disposable);
        return disposable;
    }
}
