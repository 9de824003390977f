using System.Collections;

namespace Nimbrel.RxSystem;

/// <summary>Base class for wait tokens, with the members that need the token's concrete type, such as callbacks.</summary>
public abstract class WaitTokenBase<TWaitToken> : WaitTokenBase where TWaitToken : WaitTokenBase<TWaitToken>, new()
{
    // This list never changes once the token has finished, so it can then be read without the lock.
    private List<Action<TWaitToken>>? listOnFinish;
    private TWaitToken? parent;
    private TaskCompletionSource<TWaitToken>? waitTask;

    private protected WaitTokenBase(bool startWaitNow) : base(startWaitNow) { }

    private TWaitToken Self => (TWaitToken)this;

    /// <summary>Tokens that finish when this one does. Replace the array instead of modifying it, because it is read without the lock.</summary>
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

    /// <summary>Calls the callback on the main thread once the token has finished.</summary>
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

    /// <summary>Calls the callback when the token finishes, or after a timeout in seconds.</summary>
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

    /// <summary>Returns a task that completes when this token finishes. The task succeeds even if the token has failed.</summary>
    public Task<TWaitToken> WaitTask() => TaskOf(Self, ref waitTask);

    /// <summary>Adds a child token that finishes together with this one and with the same outcome.</summary>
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
        Action? updateChild;
        lock (objectLock)
        {
            if (!IsFinished)
            {
                if (ListChild.Contains(child)) return;
                ListChild = [.. ListChild, child];
                updateChild = GetPartialResultCopier(child);
            }
            else if (IsCanceled) updateChild = child.Cancel;
            else if (IsFaulted) updateChild = () => SetFaultToOther(child);
            else updateChild = () => SetResultFromThisToOther(child);
        }
        updateChild?.Invoke();
    }

    /// <summary>Returns an action that copies the results set so far to a child token. Null if there are none.</summary>
    private protected virtual Action? GetPartialResultCopier(TWaitToken child) => null;

    private protected override void CancelForListChild()
    {
        foreach (var child in ListChild) child.Cancel();
    }

    private protected override void SetFaultForListChild(long? errorCode, string? errorMessage, Exception? rawException)
    {
        foreach (var child in ListChild) child.SetFault(errorCode, errorMessage, rawException);
    }

    private protected override void NotifyFinished()
    {
        waitTask?.TrySetResult(Self);
        base.NotifyFinished();
    }

    private protected override void InvokeListActionInMainThread()
    {
        if (listOnFinish is not { } callbacks) return;
        // Long-lived tokens would otherwise keep the objects captured by their callbacks in memory.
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
