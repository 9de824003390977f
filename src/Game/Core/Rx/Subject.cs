namespace Nimbrel.RxSystem;

/// <summary>An event stream without values: what is emitted reaches everybody who is subscribed at that moment.</summary>
/// <param name="onlyEmitOnMainThread">False delivers on whatever thread emits.</param>
public sealed class Subject(bool onlyEmitOnMainThread) : SubjectCore<Observer>(onlyEmitOnMainThread), ISubject
{
    public Subject() : this(true) { }

    public void Emit() => Emit(Unit.Default, static (observer, _) => observer.Emit());
}

/// <summary>An event stream: each value reaches everybody who is subscribed at that moment.</summary>
/// <param name="onlyEmitOnMainThread">False delivers on whatever thread emits.</param>
public sealed class Subject<T>(bool onlyEmitOnMainThread) : SubjectCore<Observer<T>>(onlyEmitOnMainThread), ISubject<T>
{
    public Subject() : this(true) { }

    public void Emit(T value) => Emit(value, static (observer, v) => observer.Emit(v));
}

/// <summary>
/// What both kinds of subject share. Whatever is asked of a subject while it delivers (emit, subscribe, unsubscribe, dispose)
/// waits until everybody has the current value, and is then done in the order it was asked for.
/// </summary>
/// <remarks>A subject in a static field stays for good: when the game's static state is put back, it forgets its observers by itself.</remarks>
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
    private int runNumber = NimbrelRx.RunNumber;

    private protected SubjectCore(bool onlyEmitOnMainThread) => this.onlyEmitOnMainThread = onlyEmitOnMainThread;

    /// <summary>None when the subject is disposed or the observer is already subscribed.</summary>
    public Disposable? Subscribe(TObserver observer)
    {
        lock (objectLock)
        {
            if (isDisposed)
            {
                Log.Error(DisposedErrorMessage);
                return null;
            }
            ForgetLastRun();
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

    /// <summary>Forgets all observers and refuses what comes later.</summary>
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
        // Before the lock: the main thread may hold it and wait for something that this thread holds.
        if (onlyEmitOnMainThread && !NimbrelRx.IsMainThread)
        {
            NimbrelRx.RunAction(Later(value, call));
            return;
        }
        lock (objectLock)
        {
            ForgetLastRun();
            if (isEmitting) Defer(Later(value, call));
            else InternalEmit(value, call);
        }
    }

    private void ForgetLastRun()
    {
        if (runNumber == NimbrelRx.RunNumber) return;
        runNumber = NimbrelRx.RunNumber;
        listObserver.Clear();
    }

    // A method of its own, so that an ordinary emission allocates no closure.
    private Action Later<TValue>(TValue value, Action<TObserver, TValue> call) => () => Emit(value, call);

    private void Defer(Action operation) => (actionWhileEmittingQueue ??= new()).Enqueue(operation);

    private void InternalEmit<TValue>(TValue value, Action<TObserver, TValue> call)
    {
        isEmitting = true;
        for (var i = 0; i < listObserver.Places; i++)
            if (listObserver[i] is { } observer) SafeCall.Run(call, observer, value);
        isEmitting = false;

        if (handingActionWhileEmittingQueue || actionWhileEmittingQueue is null) return;
        handingActionWhileEmittingQueue = true;
        while (actionWhileEmittingQueue.TryDequeue(out var operation)) SafeCall.Run(operation);
        handingActionWhileEmittingQueue = false;
    }
}
