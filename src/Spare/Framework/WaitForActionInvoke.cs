namespace Nimbrel.RxSystem;

/// <summary>Waits until the delegate passed to the constructor is invoked.</summary>
public sealed class WaitForActionInvoke : FrameWait
{
    private bool invoked;

    /// <param name="action">Delegate whose next call ends the wait. The wait never unsubscribes from it.</param>
    public WaitForActionInvoke(ref Action? action) => action += () => invoked = true;

    public override bool KeepWaiting => !invoked;
}
