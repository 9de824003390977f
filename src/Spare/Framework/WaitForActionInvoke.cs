namespace Nimbrel.RxSystem;

/// <summary>Waits until a callback is invoked.</summary>
public sealed class WaitForActionInvoke : FrameWait
{
    private bool invoked;

    /// <param name="action">Callback to wait for. The handler that is added to it is never removed.</param>
    public WaitForActionInvoke(ref Action? action) => action += () => invoked = true;

    public override bool KeepWaiting => !invoked;
}
