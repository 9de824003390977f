namespace Nimbrel.RxSystem;

/// <summary>
/// Makes a routine wait for a number of unscaled seconds. They are counted from the first evaluation of <see cref="KeepWaiting"/>, not from the
/// creation of this object. After the wait, the object can be reused.
/// </summary>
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
