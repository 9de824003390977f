namespace Nimbrel.RxSystem;

/// <summary>A wait token without a value.</summary>
/// <param name="startWaitNow">False if the token is created before the work behind it starts.</param>
public sealed class WaitToken(bool startWaitNow) : WaitTokenBase<WaitToken, Unit>(startWaitNow)
{
    public WaitToken() : this(true) { }

    public static WaitToken CreateHasResulted() => CreateHasResulted(Unit.Default);

    public void SetResult() => SetResult(Unit.Default);
}

/// <summary>A wait token with one value.</summary>
/// <param name="startWaitNow">False if the token is created before the work behind it starts.</param>
public sealed class WaitToken<T>(bool startWaitNow) : WaitTokenBase<WaitToken<T>, T>(startWaitNow)
{
    public WaitToken() : this(true) { }
}

/// <summary>A wait token with two values that are set separately. It succeeds once both are set.</summary>
/// <param name="startWaitNow">False if the token is created before the work behind it starts.</param>
public sealed class WaitToken<T1, T2>(bool startWaitNow) : WaitTokenBase<WaitToken<T1, T2>, T1, T2>(startWaitNow)
{
    public WaitToken() : this(true) { }
}
