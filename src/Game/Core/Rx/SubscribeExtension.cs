/// <summary>Subscribes callbacks to event streams: permanently, once, or until an object is destroyed.</summary>
public static class SubscribeExtension
{
    public static Disposable? Subscribe(this Observable observable, Action onEmit) =>
        observable.Subscribe(new ObserverAction(onEmit));

    public static Disposable? Subscribe<T>(this Observable<T> observable, Action<T> onEmit) =>
        observable.Subscribe(new ObserverAction<T>(onEmit));

    public static Disposable? SubscribeOnce(this Observable observable, Action onEmit) =>
        new UnitStream(observable).SubscribeOnce(_ => onEmit());

    public static Disposable? SubscribeOnce<T>(this Observable<T> observable, Action<T> onEmit)
    {
        var subscription = new Subscription();
        return subscription.Bind(observable.Subscribe(value =>
        {
            if (subscription.End()) onEmit(value);
        }));
    }

    /// <summary>Subscribes until the object is destroyed.</summary>
    public static Disposable? SubscribeUntilDestroy(this Observable observable, Action onEmit, EngineObject? engineObject) =>
        new UnitStream(observable).SubscribeUntilDestroy(_ => onEmit(), engineObject);

    /// <inheritdoc cref="SubscribeUntilDestroy(Observable, Action, EngineObject?)"/>
    public static Disposable? SubscribeUntilDestroy<T>(this Observable<T> observable, Action<T> onEmit, EngineObject? engineObject)
    {
        if (IsMissing(engineObject)) return null;
        var subscription = new Subscription();
        return subscription.Bind(observable.Subscribe(value =>
        {
            if (subscription.ContinueWhileAlive(engineObject)) onEmit(value);
        }), engineObject);
    }

    public static Disposable? SubscribeOnceUntilDestroy(this Observable observable, Action onEmit, EngineObject? engineObject) =>
        new UnitStream(observable).SubscribeOnceUntilDestroy(_ => onEmit(), engineObject);

    public static Disposable? SubscribeOnceUntilDestroy<T>(this Observable<T> observable, Action<T> onEmit, EngineObject? engineObject)
    {
        if (IsMissing(engineObject)) return null;
        var subscription = new Subscription();
        return subscription.Bind(observable.Subscribe(value =>
        {
            if (subscription.ContinueWhileAlive(engineObject) && subscription.End()) onEmit(value);
        }), engineObject);
    }

    /// <summary>Returns a token that finishes with the next emission.</summary>
    public static WaitToken WaitEmit(this Observable observable) => WaitNext<WaitToken, Unit>(new UnitStream(observable), () => true);

    /// <summary>Returns a token that finishes when the next value is emitted, with that value as its result.</summary>
    public static WaitToken<T> WaitEmit<T>(this Observable<T> observable) => WaitNext<WaitToken<T>, T>(observable, () => true);

    /// <summary>Like <see cref="WaitEmit(Observable)"/>, but the next emission cancels the token if the object no longer exists.</summary>
    public static WaitToken WaitEmitUntilDestroy(this Observable observable, EngineObject? engineObject) =>
        WaitNext<WaitToken, Unit>(new UnitStream(observable), () => engineObject.IsAlive());

    /// <summary>Like <see cref="WaitEmit{T}(Observable{T})"/>, but the next emission cancels the token if the object no longer exists.</summary>
    public static WaitToken<T> WaitEmitUntilDestroy<T>(this Observable<T> observable, EngineObject? engineObject) =>
        WaitNext<WaitToken<T>, T>(observable, () => engineObject.IsAlive());

    private static TToken WaitNext<TToken, T>(Observable<T> observable, Func<bool> isWanted) where TToken : WaitTokenBase<TToken, T>, new()
    {
        var token = new TToken();
        observable.SubscribeOnce(value =>
        {
            if (isWanted()) token.SetResult(value);
            else token.Cancel();
        });
        return token;
    }

    private static bool IsMissing([System.Diagnostics.CodeAnalysis.NotNullWhen(false)] EngineObject? engineObject)
    {
        if (engineObject.IsAlive()) return false;
        Log.Error("Cannot subscribe with object null!");
        return true;
    }

    /// <summary>Adapts a stream without values to a stream of <see cref="Unit"/>, so that both kinds share one implementation.</summary>
    private sealed class UnitStream(Observable source) : Observable<Unit>
    {
        public Disposable? Subscribe(Observer<Unit> observer) => source.Subscribe(() => observer.Emit(Unit.Default));
    }

    /// <summary>A subscription that can be ended from its own callback, even before Subscribe has returned.</summary>
    private sealed class Subscription
    {
        private Disposable? disposable;
        private int ended;

        public Disposable? Bind(Disposable? created, EngineObject? life = null)
        {
            if (created is null) return null;
            if (life is not null) NimbrelRx.DisposeWhenObjectDestroyed(created, life);
            Interlocked.Exchange(ref disposable, created);
            if (Volatile.Read(ref ended) != 0) created.Dispose();
            return created;
        }

        /// <summary>Ends the subscription. Returns false if it had already ended.</summary>
        public bool End()
        {
            if (Interlocked.Exchange(ref ended, 1) != 0) return false;
            disposable?.Dispose();
            return true;
        }

        /// <summary>Returns true if the object is alive. Otherwise, ends the subscription and returns false.</summary>
        public bool ContinueWhileAlive(EngineObject engineObject)
        {
            if (engineObject.IsAlive()) return true;
            if (disposable is not null) NimbrelRx.CancelDisposeWhenObjectDestroyed(disposable);
            End();
            return false;
        }
    }
}
