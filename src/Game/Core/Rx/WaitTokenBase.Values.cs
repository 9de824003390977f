namespace Nimbrel.RxSystem;

/// <summary>Shared implementation of all wait tokens for operations with one result.</summary>
public abstract class WaitTokenBase<TWaitToken, T> : WaitTokenBase<TWaitToken> where TWaitToken : WaitTokenBase<TWaitToken, T>, new()
{
    private T result = default!;
    private volatile bool hasResult;

    private protected WaitTokenBase(bool startWaitNow) : base(startWaitNow) { }

    public override bool IsFinished => hasResult || IsFaultedOrCanceled;
    public override bool HasResulted => hasResult;

    /// <summary>The result. Throws if the operation is unfinished, has failed or was cancelled.</summary>
    public T Result
    {
        get
        {
            ThrowIfNoResult();
            return result;
        }
    }

    private protected virtual string ResultRejectedMessage => "WaitToken finished, cannot set result!";

    public static TWaitToken CreateHasResulted(T result)
    {
        var token = new TWaitToken();
        token.SetResult(result);
        return token;
    }

    public void SetResult(T result)
    {
        lock (objectLock)
        {
            if (LogErrorIfFinished(ResultRejectedMessage)) return;
            this.result = result;
            hasResult = true;
        }
        NotifyFinished();
        foreach (var child in ListChild) child.SetResult(result);
    }

    public override void SetResultFromThisToOther(TWaitToken other) => other.SetResult(result);
}

/// <summary>Shared implementation of all wait tokens for operations with two results.</summary>
public abstract class WaitTokenBase<TWaitToken, T1, T2> : WaitTokenBase<TWaitToken> where TWaitToken : WaitTokenBase<TWaitToken, T1, T2>, new()
{
    private T1 result1 = default!;
    private T2 result2 = default!;
    private volatile bool hasResult1;
    private volatile bool hasResult2;

    private protected WaitTokenBase(bool startWaitNow) : base(startWaitNow) { }

    public override bool IsFinished => HasResulted || IsFaultedOrCanceled;
    public override bool HasResulted => hasResult1 && hasResult2;

    /// <summary>The first result. Throws if the operation is unfinished, has failed or was cancelled.</summary>
    public T1 Result1
    {
        get
        {
            ThrowIfNoResult();
            return result1;
        }
    }

    /// <summary>The second result. Throws if the operation is unfinished, has failed or was cancelled.</summary>
    public T2 Result2
    {
        get
        {
            ThrowIfNoResult();
            return result2;
        }
    }

    public static TWaitToken CreateHasResulted(T1 result1, T2 result2)
    {
        var token = new TWaitToken();
        token.SetResult1(result1);
        token.SetResult2(result2);
        return token;
    }

    public void SetResult1(T1 result1)
    {
        bool succeeded;
        TWaitToken[] children;
        lock (objectLock)
        {
            if (IsResultRejected(hasResult1, 1)) return;
            this.result1 = result1;
            hasResult1 = true;
            succeeded = hasResult2;
            children = ListChild;
        }
        if (succeeded) NotifyFinished();
        foreach (var child in children) child.SetResult1(result1);
    }

    public void SetResult2(T2 result2)
    {
        bool succeeded;
        TWaitToken[] children;
        lock (objectLock)
        {
            if (IsResultRejected(hasResult2, 2)) return;
            this.result2 = result2;
            hasResult2 = true;
            succeeded = hasResult1;
            children = ListChild;
        }
        if (succeeded) NotifyFinished();
        foreach (var child in children) child.SetResult2(result2);
    }

    public override void SetResultFromThisToOther(TWaitToken other)
    {
        other.SetResult1(result1);
        other.SetResult2(result2);
    }

    private protected override Action? GetPartialResultCopier(TWaitToken child)
    {
        if (hasResult1) return () => child.SetResult1(result1);
        if (hasResult2) return () => child.SetResult2(result2);
        return null;
    }

    private bool IsResultRejected(bool alreadySet, int resultNumber)
    {
        if (LogErrorIfFinished("WaitToken finished, cannot set result!")) return true;
        if (alreadySet) Log.Error($"Result {resultNumber} has been set, cannot set again!");
        return alreadySet;
    }
}
