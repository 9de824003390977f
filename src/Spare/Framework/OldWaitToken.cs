namespace Nimbrel.RxSystem.OldWaitToken;

/// <summary>Old wait token. New code should use the tokens in Nimbrel.RxSystem.</summary>
public sealed class WaitToken(bool startWaitNow) : WaitTokenBase<WaitToken, Unit>(startWaitNow)
{
    public WaitToken() : this(true) { }

    private protected override string ResultRejectedMessage => "WaitToken finished, cannot set success!";

    public static WaitToken CreateSucceeded() => CreateHasResulted(Unit.Default);

    public void SetSuccess() => SetResult(Unit.Default);
}

/// <summary>Old wait token with a result. New code should use the tokens in Nimbrel.RxSystem.</summary>
public sealed class WaitToken<T>(bool startWaitNow) : WaitTokenBase<WaitToken<T>, T>(startWaitNow)
{
    public WaitToken() : this(true) { }

    public static WaitToken<T> CreateSucceeded(T result) => CreateHasResulted(result);
}

/// <summary>Old wait token with two results. New code should use the tokens in Nimbrel.RxSystem.</summary>
public sealed class WaitToken<T1, T2>(bool startWaitNow) : WaitTokenBase<WaitToken<T1, T2>, T1, T2>(startWaitNow)
{
    public WaitToken() : this(true) { }

    public static WaitToken<T1, T2> CreateSucceeded(T1 result1, T2 result2) => CreateHasResulted(result1, result2);
}

public static class OldWaitTokenExtension
{
    extension<TWaitToken>(TWaitToken token) where TWaitToken : WaitTokenBase<TWaitToken>, new()
    {
        public bool IsSucceeded => token.HasResulted;

        /// <summary>Finishes the other token together with this one, and with the same outcome.</summary>
        public void NotifyOtherWhenFinished(TWaitToken other) => token.Attach(other);

        public void WaitOtherFinished(TWaitToken other) => other.Attach(token);
    }
}
