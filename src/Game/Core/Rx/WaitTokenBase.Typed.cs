using System.Collections;

namespace Nimbrel.RxSystem;

/// <summary>The part of a wait token that knows its own class: callbacks, children and factories.</summary>
public abstract class WaitTokenBase<TWaitToken> : WaitTokenBase where TWaitToken : WaitTokenBase<TWaitToken>, new()
{
    // Changes only while the token is unfinished, so the finishing call walks it without the lock.
    private List<Action<TWaitToken>>? listOnFinish;
    private TWaitToken? parent;
    private TaskCompletionSource<TWaitToken>? waitTask;

    private protected WaitTokenBase(bool startWaitNow) : base(startWaitNow) { }

    private TWaitToken Self => (TWaitToken)this;

    /// <summary>Who finishes with this token. The array is replaced, never changed, so it can be walked without the lock.</summary>
    private protected TWaitToken[] ListChild { get; private set; } = [];

    public static TWaitToken CreateCanceled()
    {
        var token = new TWaitToken();
        token.Cancel();
        return token;
    }

    public static TWaitToken CreateFaulted(long? errorCode, string? errorMessage, Exception? rawException)
    {
        var token = new TWaitToken();
        token.SetFault(errorCode, errorMessage, rawException);
        return token;
    }

    public static TWaitToken CreateFaulted(Exception? rawException) => CreateFaulted(null, null, rawException);
    public static TWaitToken CreateFaulted(long? errorCode) => CreateFaulted(errorCode, null, null);
    public static TWaitToken CreateFaulted(string? errorMessage) => CreateFaulted(null, errorMessage, null);
    public static TWaitToken CreateFaulted(long? errorCode, string? errorMessage) => CreateFaulted(errorCode, errorMessage, null);

    /// <summary>Runs the callback on the main thread when the token finishes, or now when it has.</summary>
    public TWaitToken OnFinish(Action<TWaitToken> callback)
    {
        lock (objectLock)
        {
            if (!IsFinished)
            {
                (listOnFinish ??= []).Add(callback);
                return Self;
            }
        }
        InvokeActionInMainThread(callback);
        return Self;
    }

    /// <summary>Runs the callback once: when the token has finished or the time is over, whichever comes first. The token itself goes on.</summary>
    public TWaitToken OnFinishTimeOut(Action<TWaitToken> callback, float timeOut, bool useUnscaledTime)
    {
        if (IsFinished) InvokeActionInMainThread(callback);
        else NimbrelRx.RunRoutineAsync(WaitOrTimeOut(callback, timeOut, useUnscaledTime));
        return Self;
    }

    public TWaitToken OnFinishTimeOutScaledTime(Action<TWaitToken> callback, float timeOut) =>
        OnFinishTimeOut(callback, timeOut, useUnscaledTime: false);

    public TWaitToken OnFinishTimeOutUnscaledTime(Action<TWaitToken> callback, float timeOut) =>
        OnFinishTimeOut(callback, timeOut, useUnscaledTime: true);

    /// <summary>Ends with the token as its result, however the token finishes. Always the same task.</summary>
    public Task<TWaitToken> WaitTask() => TaskOf(Self, ref waitTask);

    /// <summary>The child finishes as this token does.</summary>
    public void AddChild(TWaitToken child)
    {
        if (child == this)
        {
            Log.Error("Cannot add self is child");
            return;
        }
        if (child.parent == this) return;
        if (child.parent is not null)
        {
            Log.Error("This child already has parent");
            return;
        }
        child.parent = Self;
        Attach(child);
    }

    public TWaitToken CreateChild()
    {
        var child = new TWaitToken();
        AddChild(child);
        return child;
    }

    public void SetParent(TWaitToken parent) => parent.AddChild(Self);

    public abstract void SetResultFromThisToOther(TWaitToken other);

    internal void Attach(TWaitToken child)
    {
        Action? handOver;
        lock (objectLock)
        {
            if (!IsFinished)
            {
                if (ListChild.Contains(child)) return;
                ListChild = [.. ListChild, child];
                handOver = HandOverArrived(child);
            }
            else if (IsCanceled) handOver = child.Cancel;
            else if (IsFaulted) handOver = () => SetFaultToOther(child);
            else handOver = () => SetResultFromThisToOther(child);
        }
        handOver?.Invoke();
    }

    /// <summary>What tells a child that joins an unfinished token which values have come already. Asked under the lock, run without it.</summary>
    private protected virtual Action? HandOverArrived(TWaitToken child) => null;

    private protected override void CancelForListChild()
    {
        foreach (var child in ListChild) child.Cancel();
    }

    private protected override void SetFaultForListChild(long? errorCode, string? errorMessage, Exception? rawException)
    {
        foreach (var child in ListChild) child.SetFault(errorCode, errorMessage, rawException);
    }

    private protected override void Announce()
    {
        waitTask?.TrySetResult(Self);
        base.Announce();
    }

    private protected override void InvokeListActionInMainThread()
    {
        if (listOnFinish is not { } callbacks) return;
        // Some tokens stay for the whole game; who heard of the end must not stay with them.
        listOnFinish = null;
        NimbrelRx.RunAction(() =>
        {
            foreach (var callback in callbacks) SafeCall.Run(callback, Self);
        });
    }

    private void InvokeActionInMainThread(Action<TWaitToken> callback) => NimbrelRx.RunAction(() => SafeCall.Run(callback, Self));

    private IEnumerator WaitOrTimeOut(Action<TWaitToken> callback, float timeOut, bool useUnscaledTime)
    {
        var startTime = Now();
        do yield return null;
        while (!IsFinished && Now() - startTime <= timeOut);
        InvokeActionInMainThread(callback);

        double Now() => useUnscaledTime ? Time.ExactUnscaledNow : Time.ExactNow;
    }
}
