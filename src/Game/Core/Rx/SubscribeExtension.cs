/// <summary>How the game subscribes to streams: for good, once, or for as long as an object lives.</summary>
public static class SubscribeExtension
{
    public static Disposable? Subscribe(this Observable observable, Action onEmit) =>
        observable.Subscribe(new ObserverAction(onEmit));

    public static Disposable? Subscribe<T>(this Observable<T> observable, Action<T> onEmit) =>
        observable.Subscribe(new ObserverAction<T>(onEmit));

    public static Disposable? SubscribeOnce(this Observable observable, Action onEmit) =>
        new Units(observable).SubscribeOnce(_ => onEmit());

    public static Disposable? SubscribeOnce<T>(this Observable<T> observable, Action<T> onEmit)
    {
        var subscription = new Subscription();
        return subscription.Bind(observable.Subscribe(value =>
        {
            if (subscription.End()) onEmit(value);
        }));
    }

    /// <summary>Ends at the first emission or scene load after the object is gone.</summary>
    public static Disposable? SubscribeUntilDestroy(this Observable observable, Action onEmit, EngineObject? engineObject) =>
        new Units(observable).SubscribeUntilDestroy(_ => onEmit(), engineObject);

    /// <inheritdoc cref="SubscribeUntilDestroy(Observable, Action, EngineObject?)"/>
    public static Disposable? SubscribeUntilDestroy<T>(this Observable<T> observable, Action<T> onEmit, EngineObject? engineObject)
    {
        if (IsMissing(engineObject)) return null;
        var subscription = new Subscription();
        return subscription.Bind(observable.Subscribe(value =>
        {
            if (subscription.GoesOnWith(engineObject)) onEmit(value);
        }), engineObject);
    }

    public static Disposable? SubscribeOnceUntilDestroy(this Observable observable, Action onEmit, EngineObject? engineObject) =>
        new Units(observable).SubscribeOnceUntilDestroy(_ => onEmit(), engineObject);

    public static Disposable? SubscribeOnceUntilDestroy<T>(this Observable<T> observable, Action<T> onEmit, EngineObject? engineObject)
    {
        if (IsMissing(engineObject)) return null;
        var subscription = new Subscription();
        return subscription.Bind(observable.Subscribe(value =>
        {
            if (subscription.GoesOnWith(engineObject) && subscription.End()) onEmit(value);
        }), engineObject);
    }

    /// <summary>A token that the next emission finishes.</summary>
    public static WaitToken WaitEmit(this Observable observable) => Next<WaitToken, Unit>(new Units(observable), () => true);

    /// <summary>A token that the next value finishes.</summary>
    public static WaitToken<T> WaitEmit<T>(this Observable<T> observable) => Next<WaitToken<T>, T>(observable, () => true);

    /// <summary>As <see cref="WaitEmit(Observable)"/>; the emission cancels the token when the object is gone by then.</summary>
    public static WaitToken WaitEmitUntilDestroy(this Observable observable, EngineObject? engineObject) =>
        Next<WaitToken, Unit>(new Units(observable), () => engineObject.IsAlive());

    /// <summary>As <see cref="WaitEmit{T}(Observable{T})"/>; the emission cancels the token when the object is gone by then.</summary>
    public static WaitToken<T> WaitEmitUntilDestroy<T>(this Observable<T> observable, EngineObject? engineObject) =>
        Next<WaitToken<T>, T>(observable, () => engineObject.IsAlive());

    private static TToken Next<TToken, T>(Observable<T> observable, Func<bool> isWanted) where TToken : WaitTokenBase<TToken, T>, new()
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

    /// <summary>A stream without values as one of <see cref="Unit"/>, so that the rules stand here once.</summary>
    private sealed class Units(Observable source) : Observable<Unit>
    {
        public Disposable? Subscribe(Observer<Unit> observer) => source.Subscribe(() => observer.Emit(Unit.Default));
    }

    /// <summary>
    /// A subscription that can end itself from inside its own callback. A subject delivers what is already queued before it
    /// takes an observer off, and another thread may emit before the subscribing call has returned: both find it ended.
    /// </summary>
    private sealed class Subscription
    {
        private Disposable? disposable;
        private int ended;

        public Disposable? Bind(Disposable? made, EngineObject? life = null)
        {
            if (made is null) return null;
            if (life is not null) NimbrelRx.DisposeWhenObjectDestroyed(made, life);
            Interlocked.Exchange(ref disposable, made);
            if (Volatile.Read(ref ended) != 0) made.Dispose();
            return made;
        }

        /// <summary>True for the one call that ended it.</summary>
        public bool End()
        {
            if (Interlocked.Exchange(ref ended, 1) != 0) return false;
            disposable?.Dispose();
            return true;
        }

        public bool GoesOnWith(EngineObject engineObject)
        {
            if (engineObject.IsAlive()) return true;
            if (disposable is not null) NimbrelRx.CancelDisposeWhenObjectDestroyed(disposable);
            End();
            return false;
        }
    }
}
