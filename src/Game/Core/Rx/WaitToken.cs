namespace Nimbrel.RxSystem;

/// <summary>A wait token that finishes without a value.</summary>
/// <param name="startWaitNow">False for a token that is handed out before its work begins.</param>
public sealed class WaitToken(bool startWaitNow) : WaitTokenBase<WaitToken, Unit>(startWaitNow)
{
    public WaitToken() : this(true) { }

    public static WaitToken CreateHasResulted() => CreateHasResulted(Unit.Default);

    public void SetResult() => SetResult(Unit.Default);
}

/// <summary>A wait token that brings a value.</summary>
/// <param name="startWaitNow">False for a token that is handed out before its work begins.</param>
public sealed class WaitToken<T>(bool startWaitNow) : WaitTokenBase<WaitToken<T>, T>(startWaitNow)
{
    public WaitToken() : this(true) { }
}

/// <summary>A wait token that brings two values, each in its own time. It succeeds when both are there.</summary>
/// <param name="startWaitNow">False for a token that is handed out before its work begins.</param>
public sealed class WaitToken<T1, T2>(bool startWaitNow) : WaitTokenBase<WaitToken<T1, T2>, T1, T2>(startWaitNow)
{
    public WaitToken() : this(true) { }
}
