namespace Nimbrel.RxSystem;

/// <summary>An event stream without values.</summary>
/// <param name="onlyEmitOnMainThread">False to call the observers on the emitting thread.</param>
public sealed class Subject(bool onlyEmitOnMainThread) : SubjectCore<Observer>(onlyEmitOnMainThread), ISubject
{
    public Subject() : this(true) { }

    public void Emit() => Emit(Unit.Default, static (observer, _) => observer.Emit());
}

/// <summary>Passes each emitted value to all current observers.</summary>
/// <param name="onlyEmitOnMainThread">False to call the observers on the emitting thread.</param>
public sealed class Subject<T>(bool onlyEmitOnMainThread) : SubjectCore<Observer<T>>(onlyEmitOnMainThread), ISubject<T>
{
    public Subject() : this(true) { }

    public void Emit(T value) => Emit(value, static (observer, v) => observer.Emit(v));
}

/// <summary>Shared code of both Subject classes. Calls to a subject's methods while it emits are deferred until the emission ends.</summary>
public abstract class SubjectCore<TObserver> where TObserver : class
{
    private const string DisposedErrorMessage = "Cannot Emit because disposed";

    private readonly bool onlyEmitOnMainThread;
    private readonly Lock objectLock = new();
    private readonly SlotSet<TObserver> listObserver = new();
    private Queue<Action>? actionWhileEmittingQueue;
    private volatile bool isDisposed;
    private bool isEmitting;
    private bool handingActionWhileEmittingQueue;
    private int lastResetCount = NimbrelRx.ResetCount;

    private protected SubjectCore(bool onlyEmitOnMainThread) => this.onlyEmitOnMainThread = onlyEmitOnMainThread;

    /// <inheritdoc cref="Observable.Subscribe"/>
    public Disposable? Subscribe(TObserver observer)
    {
        lock (objectLock)
        {
            if (isDisposed)
            {
                Log.Error(DisposedErrorMessage);
                return null;
            }
            ClearObserversAfterReset();
            if (isEmitting)
            {
                Defer(() => Subscribe(observer));
            }
            else if (!listObserver.Add(observer))
            {
                Log.Error("Cannot add an observer twice");
                return null;
            }
            return new DisposableAction(() => UnSubscribe(observer));
        }
    }

    public void UnSubscribe(TObserver? observer)
    {
        lock (objectLock)
        {
            if (isEmitting) Defer(() => UnSubscribe(observer));
            else if (observer is not null) listObserver.Remove(observer);
        }
    }

    /// <summary>Removes all observers. Later emissions and subscriptions are rejected and logged as errors.</summary>
    public void Dispose()
    {
        lock (objectLock)
        {
            if (isEmitting)
            {
                Defer(Dispose);
                return;
            }
            isDisposed = true;
            listObserver.Clear();
        }
    }

    private protected void Emit<TValue>(TValue value, Action<TObserver, TValue> call)
    {
        if (isDisposed)
        {
            Log.Error(DisposedErrorMessage);
            return;
        }
        // Do not lock here: the main thread may hold the lock while it waits for this thread.
        if (onlyEmitOnMainThread && !NimbrelRx.IsMainThread)
        {
            NimbrelRx.RunAction(CreateEmitAction(value, call));
            return;
        }
        lock (objectLock)
        {
            ClearObserversAfterReset();
            if (isEmitting) Defer(CreateEmitAction(value, call));
            else InternalEmit(value, call);
        }
    }

    private void ClearObserversAfterReset()
    {
        // Static subjects outlive a reset of the game's state. Their old observers are removed here.
        if (lastResetCount == NimbrelRx.ResetCount) return;
        lastResetCount = NimbrelRx.ResetCount;
        listObserver.Clear();
    }

    // A separate method, so that an ordinary emission does not allocate a closure.
    private Action CreateEmitAction<TValue>(TValue value, Action<TObserver, TValue> call) => () => Emit(value, call);

    private void Defer(Action operation) => (actionWhileEmittingQueue ??= new()).Enqueue(operation);

    private void InternalEmit<TValue>(TValue value, Action<TObserver, TValue> call)
    {
        isEmitting = true;
        for (var i = 0; i < listObserver.SlotCount; i++)
            if (listObserver[i] is { } observer) SafeCall.Run(call, observer, value);
        isEmitting = false;

        if (handingActionWhileEmittingQueue || actionWhileEmittingQueue is null) return;
        handingActionWhileEmittingQueue = true;
        while (actionWhileEmittingQueue.TryDequeue(out var operation)) SafeCall.Run(operation);
        handingActionWhileEmittingQueue = false;
    }
}
