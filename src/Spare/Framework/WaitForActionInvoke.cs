namespace Nimbrel.RxSystem;

/// <summary>The callback that invokes an event.</summary>
public sealed class WaitForActionInvoke : FrameWait
{
    private bool invoked;

    /// <param name="action">The variable to listen to; the listener stays in it.</param>
    public WaitForActionInvoke(ref Action? action) => action += () => invoked = true;

    public override bool KeepWaiting => !invoked;
}
