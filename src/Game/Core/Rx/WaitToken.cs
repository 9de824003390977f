namespace Nimbrel.RxSystem;

/// <summary>Signals the end of an operation without a result.</summary>
/// <param name="startWaitNow">False if the operation starts later, when StartWait is called.</param>
public sealed class WaitToken(bool startWaitNow) : WaitTokenBase<WaitToken, Unit>(startWaitNow)
{
    public WaitToken() : this(true) { }

    public static WaitToken CreateHasResulted() => CreateHasResulted(Unit.Default);

    public void SetResult() => SetResult(Unit.Default);
}

/// <summary>Signals the end of an operation and holds its result.</summary>
/// <param name="startWaitNow">False if the operation starts later, when StartWait is called.</param>
public sealed class WaitToken<T>(bool startWaitNow) : WaitTokenBase<WaitToken<T>, T>(startWaitNow)
{
    public WaitToken() : this(true) { }
}

/// <summary>Signals the end of an operation with two results. Succeeds once both are set.</summary>
/// <param name="startWaitNow">False if the operation starts later, when StartWait is called.</param>
public sealed class WaitToken<T1, T2>(bool startWaitNow) : WaitTokenBase<WaitToken<T1, T2>, T1, T2>(startWaitNow)
{
    public WaitToken() : this(true) { }
}
