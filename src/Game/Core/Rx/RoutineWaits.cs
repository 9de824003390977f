namespace Nimbrel.RxSystem;

/// <summary>Waits in real time, counted from the first poll. The same object may be yielded again and waits its full time anew.</summary>
public sealed class WaitForSecondsUnscaledTime(float time) : FrameWait
{
    private double? waitUntilTime;

    public override bool KeepWaiting
    {
        get
        {
            waitUntilTime ??= Time.ExactUnscaledNow + time;
            if (!Time.HasReached(Time.ExactUnscaledNow, waitUntilTime.Value)) return true;
            Reset();
            return false;
        }
    }

    public override void Reset() => waitUntilTime = null;
}

/// <summary>The callback that invokes an event.</summary>
public sealed class WaitForActionInvoke : FrameWait
{
    private bool invoked;

    /// <param name="action">The variable to listen to; the listener stays in it.</param>
    public WaitForActionInvoke(ref Action? action) => action += () => invoked = true;

    public override bool KeepWaiting => !invoked;
}
