namespace Nimbrel.RxSystem;

/// <summary>Makes a routine wait for unscaled seconds. The time starts when the routine begins to wait, not when this object is created.</summary>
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
