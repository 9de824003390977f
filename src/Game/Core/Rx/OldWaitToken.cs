namespace Nimbrel.RxSystem.OldWaitToken;

/// <summary>
/// What the earlier generation of wait tokens has besides the current one. Nothing new should use it; its classes repeat
/// the current ones rather than share with them, so that this file can go as a whole.
/// </summary>
public abstract class OldWaitTokenBase<TWaitToken> : WaitTokenBase<TWaitToken> where TWaitToken : OldWaitTokenBase<TWaitToken>, new()
{
    private protected OldWaitTokenBase(bool startWaitNow) : base(startWaitNow) { }

    public bool IsSucceeded => HasResulted;

    public new bool IsStartedWait
    {
        get => base.IsStartedWait;
        set => base.IsStartedWait = value;
    }

    /// <summary>The other token finishes as this one does. Unlike a child, it may listen to several.</summary>
    public void NotifyOtherWhenFinished(TWaitToken other) => Attach(other);

    public void WaitOtherFinished(TWaitToken other) => other.NotifyOtherWhenFinished((TWaitToken)this);
}

/// <inheritdoc cref="RxSystem.WaitToken"/>
public sealed class WaitToken(bool startWaitNow) : OldWaitTokenBase<WaitToken>(startWaitNow)
{
    private volatile bool isSucceeded;

    public WaitToken() : this(true) { }

    public override bool IsFinished => isSucceeded || IsFaultedOrCanceled;
    public override bool HasResulted => isSucceeded;

    public static WaitToken CreateSucceeded()
    {
        var token = new WaitToken();
        token.SetSuccess();
        return token;
    }

    public void SetSuccess()
    {
        lock (objectLock)
        {
            if (IsRefused("WaitToken finished, cannot set success!")) return;
            isSucceeded = true;
        }
        Announce();
        foreach (var child in ListChild) child.SetSuccess();
    }

    public override void SetResultFromThisToOther(WaitToken other) => other.SetSuccess();
}

/// <inheritdoc cref="RxSystem.WaitToken{T}"/>
public sealed class WaitToken<T>(bool startWaitNow) : OldWaitTokenBase<WaitToken<T>>(startWaitNow)
{
    private T result = default!;
    private volatile bool hasResult;

    public WaitToken() : this(true) { }

    public override bool IsFinished => hasResult || IsFaultedOrCanceled;
    public override bool HasResulted => hasResult;

    public T Result
    {
        get
        {
            DemandResult();
            return result;
        }
    }

    public static WaitToken<T> CreateSucceeded(T result)
    {
        var token = new WaitToken<T>();
        token.SetResult(result);
        return token;
    }

    public void SetResult(T result)
    {
        lock (objectLock)
        {
            if (IsRefused("WaitToken finished, cannot set result!")) return;
            this.result = result;
            hasResult = true;
        }
        Announce();
        foreach (var child in ListChild) child.SetResult(result);
    }

    public override void SetResultFromThisToOther(WaitToken<T> other) => other.SetResult(result);
}

/// <inheritdoc cref="RxSystem.WaitToken{T1, T2}"/>
public sealed class WaitToken<T1, T2>(bool startWaitNow) : OldWaitTokenBase<WaitToken<T1, T2>>(startWaitNow)
{
    private T1 result1 = default!;
    private T2 result2 = default!;
    private volatile bool hasResult1;
    private volatile bool hasResult2;

    public WaitToken() : this(true) { }

    public override bool IsFinished => HasResulted || IsFaultedOrCanceled;
    public override bool HasResulted => hasResult1 && hasResult2;

    public T1 Result1
    {
        get
        {
            DemandResult();
            return result1;
        }
    }

    public T2 Result2
    {
        get
        {
            DemandResult();
            return result2;
        }
    }

    public static WaitToken<T1, T2> CreateSucceeded(T1 result1, T2 result2)
    {
        var token = new WaitToken<T1, T2>();
        token.SetResult1(result1);
        token.SetResult2(result2);
        return token;
    }

    public void SetResult1(T1 result1)
    {
        bool succeeded;
        WaitToken<T1, T2>[] children;
        lock (objectLock)
        {
            if (IsRefused(hasResult1, 1)) return;
            this.result1 = result1;
            hasResult1 = true;
            succeeded = hasResult2;
            children = ListChild;
        }
        if (succeeded) Announce();
        foreach (var child in children) child.SetResult1(result1);
    }

    public void SetResult2(T2 result2)
    {
        bool succeeded;
        WaitToken<T1, T2>[] children;
        lock (objectLock)
        {
            if (IsRefused(hasResult2, 2)) return;
            this.result2 = result2;
            hasResult2 = true;
            succeeded = hasResult1;
            children = ListChild;
        }
        if (succeeded) Announce();
        foreach (var child in children) child.SetResult2(result2);
    }

    public override void SetResultFromThisToOther(WaitToken<T1, T2> other)
    {
        other.SetResult1(result1);
        other.SetResult2(result2);
    }

    private protected override Action? HandOverArrived(WaitToken<T1, T2> child)
    {
        if (hasResult1) return () => child.SetResult1(result1);
        if (hasResult2) return () => child.SetResult2(result2);
        return null;
    }

    private bool IsRefused(bool alreadySet, int which)
    {
        if (IsRefused("WaitToken finished, cannot set result!")) return true;
        if (alreadySet) Log.Error($"Result {which} has been set, cannot set again!");
        return alreadySet;
    }
}
