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
