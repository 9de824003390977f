namespace Nimbrel.RxSystem;

/// <summary>A wait token that finishes without a value.</summary>
/// <param name="startWaitNow">False for a token that is handed out before its work begins.</param>
public sealed class WaitToken(bool startWaitNow) : WaitTokenBase<WaitToken>(startWaitNow)
{
    private volatile bool hasResult;

    public WaitToken() : this(true) { }

    public override bool IsFinished => hasResult || IsFaultedOrCanceled;
    public override bool HasResulted => hasResult;

    public static WaitToken CreateHasResulted()
    {
        var token = new WaitToken();
        token.SetResult();
        return token;
    }

    public void SetResult()
    {
        lock (objectLock)
        {
            if (IsRefused("WaitToken finished, cannot set result!")) return;
            hasResult = true;
        }
        Announce();
        foreach (var child in ListChild) child.SetResult();
    }

    public override void SetResultFromThisToOther(WaitToken other) => other.SetResult();
}

/// <summary>A wait token that brings a value.</summary>
/// <param name="startWaitNow">False for a token that is handed out before its work begins.</param>
public sealed class WaitToken<T>(bool startWaitNow) : WaitTokenBase<WaitToken<T>>(startWaitNow)
{
    private T result = default!;
    private volatile bool hasResult;

    public WaitToken() : this(true) { }

    public override bool IsFinished => hasResult || IsFaultedOrCanceled;
    public override bool HasResulted => hasResult;

    /// <summary>The value. Reading it before it is there, or when it never comes, throws.</summary>
    public T Result
    {
        get
        {
            DemandResult();
            return result;
        }
    }

    public static WaitToken<T> CreateHasResulted(T result)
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

/// <summary>A wait token that brings two values, each in its own time. It succeeds when both are there.</summary>
/// <param name="startWaitNow">False for a token that is handed out before its work begins.</param>
public sealed class WaitToken<T1, T2>(bool startWaitNow) : WaitTokenBase<WaitToken<T1, T2>>(startWaitNow)
{
    private T1 result1 = default!;
    private T2 result2 = default!;
    private volatile bool hasResult1;
    private volatile bool hasResult2;

    public WaitToken() : this(true) { }

    public override bool IsFinished => HasResulted || IsFaultedOrCanceled;
    public override bool HasResulted => hasResult1 && hasResult2;

    /// <summary>The first value. Reading it before both are there, or when one never comes, throws.</summary>
    public T1 Result1
    {
        get
        {
            DemandResult();
            return result1;
        }
    }

    /// <summary>The second value. Reading it before both are there, or when one never comes, throws.</summary>
    public T2 Result2
    {
        get
        {
            DemandResult();
            return result2;
        }
    }

    public static WaitToken<T1, T2> CreateHasResulted(T1 result1, T2 result2)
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
