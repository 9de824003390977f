using System.Runtime.ExceptionServices;
using System.Text;

#pragma warning disable CA2201 // Callers catch these general exceptions.

namespace Nimbrel.RxSystem;

/// <summary>A promise that finishes once. Any thread may finish it. Callbacks run on the main thread.</summary>
public abstract class WaitTokenBase : FrameWait
{
    // Must not be held while a callback runs or another token is accessed.
    private protected readonly Lock objectLock = new();

    // Write a result or error before its flag, because other threads read both without the lock.
    private volatile bool isStartedWait;
    private volatile bool isCanceled;
    private volatile bool isFaulted;
    private long? errorCode;
    private string? errorMessage;
    private Exception? rawException;
    private Exception? faultStringException;
    private TaskCompletionSource<WaitTokenBase>? waitTaskBase;

    private protected WaitTokenBase(bool startWaitNow) => isStartedWait = startWaitNow;

    public override bool KeepWaiting => !IsFinished;

    public abstract bool IsFinished { get; }

    /// <summary>True if the token finished with a result.</summary>
    public abstract bool HasResulted { get; }

    public bool IsCanceled => isCanceled;
    public bool IsFaulted => isFaulted;
    public bool IsFaultedOrCanceled => isFaulted || isCanceled;
    public bool HasResultedOrUnfinished => HasResulted || !IsFinished;
    public bool IsUnfinished => !IsFinished;

    /// <summary>True once the work behind the token has started.</summary>
    public bool IsStartedWait
    {
        get => isStartedWait;
        internal set => isStartedWait = value;
    }

    public bool IsWaiting => isStartedWait && !IsFinished;

    public long? ErrorCode => errorCode;
    public string? ErrorMessage => errorMessage;

    /// <summary>The fault as an exception. Null unless the token is faulted.</summary>
    public Exception? Exception
    {
        get
        {
            if (!isFaulted) return null;
            if (rawException is not null) return rawException;
            lock (objectLock) return faultStringException ??= new Exception(FaultToString());
        }
    }

    public void StartWait() => isStartedWait = true;

    public void Cancel()
    {
        lock (objectLock)
        {
            if (IsFinished)
            {
                Log.Warning("WaitToken finished, cannot cancel!");
                return;
            }
            isCanceled = true;
        }
        NotifyFinished();
        CancelForListChild();
    }

    public void SetFault(long? errorCode, string? errorMessage, Exception? rawException)
    {
        lock (objectLock)
        {
            if (LogErrorIfFinished("WaitToken finished, cannot set fault!")) return;
            this.errorMessage = errorMessage;
            this.errorCode = errorCode;
            this.rawException = rawException;
            isFaulted = true;
        }
        NotifyFinished();
        SetFaultForListChild(errorCode, errorMessage, rawException);
    }

    public void SetFault(Exception? rawException) => SetFault(null, null, rawException);
    public void SetFault(long? errorCode) => SetFault(errorCode, null, null);
    public void SetFault(string? errorMessage) => SetFault(null, errorMessage, null);
    public void SetFault(long? errorCode, string? errorMessage) => SetFault(errorCode, errorMessage, null);

    public void SetFaultToOther(WaitTokenBase other) => other.SetFault(errorCode, errorMessage, rawException);

    /// <summary>Returns the fault's code, message and exception, one per line. Null without a fault.</summary>
    public virtual string? FaultToString()
    {
        if (!IsFinished)
        {
            Log.Error("Cannot get fault string because wait token is not finished");
            return null;
        }
        if (!isFaulted)
        {
            Log.Error("Cannot get fault string because wait token is not fault");
            return null;
        }
        var text = new StringBuilder();
        if (errorCode is { } code) text.Append("Error Code: ").Append(code).Append('\n');
        if (errorMessage is not null) text.Append("Error Message: ").Append(errorMessage).Append('\n');
        if (rawException is not null) text.Append("Exception: ").Append(rawException).Append('\n');
        return text.ToString();
    }

    /// <summary>Returns a task that completes when this token finishes. The task succeeds even if the token has failed.</summary>
    public Task<WaitTokenBase> WaitTaskBase() => TaskOf(this, ref waitTaskBase);

    private protected abstract void CancelForListChild();

    private protected abstract void SetFaultForListChild(long? errorCode, string? errorMessage, Exception? rawException);

    /// <summary>Runs the completion callbacks on the main thread: immediately if called there, otherwise in the next frame.</summary>
    private protected abstract void InvokeListActionInMainThread();

    /// <summary>Completes the tasks and runs the callbacks. Called without the lock, before the child tokens finish.</summary>
    private protected virtual void NotifyFinished()
    {
        waitTaskBase?.TrySetResult(this);
        InvokeListActionInMainThread();
    }

    private protected Task<T> TaskOf<T>(T self, ref TaskCompletionSource<T>? source)
    {
        lock (objectLock)
        {
            if (source is null)
            {
                // Code that awaits the token must not continue inside the call that finishes the token.
                source = new(TaskCreationOptions.RunContinuationsAsynchronously);
                if (IsFinished) source.TrySetResult(self);
            }
            return source.Task;
        }
    }

    private protected bool LogErrorIfFinished(string message)
    {
        if (IsFinished) Log.Error(message);
        return IsFinished;
    }

    private protected void ThrowIfNoResult()
    {
        if (!IsFinished) throw new NullReferenceException("WaitToken is not finished. Please wait!");
        if (isCanceled) throw new Exception("No result because was canceled");
        if (isFaulted) ExceptionDispatchInfo.Throw(Exception!);
    }
}
