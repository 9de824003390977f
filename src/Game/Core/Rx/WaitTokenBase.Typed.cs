using System.Collections;

namespace Nimbrel.RxSystem;

/// <summary>The part of a wait token that depends on its type: callbacks, child tokens and factory methods.</summary>
public abstract class WaitTokenBase<TWaitToken> : WaitTokenBase where TWaitToken : WaitTokenBase<TWaitToken>, new()
{
    // The list only changes while the token is unfinished. The call that finishes the token can therefore iterate over it without the lock.
    private List<Action<TWaitToken>>? listOnFinish;
    private TWaitToken? parent;
    private TaskCompletionSource<TWaitToken>? waitTask;

    private protected WaitTokenBase(bool startWaitNow) : base(startWaitNow) { }

    private TWaitToken Self => (TWaitToken)this;

    /// <summary>Tokens that finish together with this one. The array is replaced, never modified, so it can be iterated without the lock.</summary>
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

    /// <summary>Calls the callback on the main thread when the token finishes, or immediately if it already has.</summary>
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

    /// <summary>
    /// Calls the callback once, when the token finishes or when the timeout in seconds expires. The token can still finish after the timeout.
    /// </summary>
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

    /// <summary>
    /// Returns a task that completes when this token finishes, even if the token is cancelled or faulted. Every call returns the same task.
    /// </summary>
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

    /// <summary>
    /// Returns an action that copies the values set so far to a new child token. Null if no values have been set. The caller holds this token's lock
    /// while it calls this method, but not while it runs the returned action.
    /// </summary>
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
        // Some tokens live as long as the game, so they must release the objects that their callbacks reference.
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
