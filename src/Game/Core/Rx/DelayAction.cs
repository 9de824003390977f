namespace Nimbrel.RxSystem;

/// <summary>A delayed callback. The delay starts with the next update.</summary>
internal sealed class DelayAction(Action? action, float delayTime, bool ignoreTimeScale)
{
    private double timeExecute;

    public Action? Action => action;

    public bool Initialized { get; private set; }

    public bool IsTimeToExecute => Time.HasReached(Clock, timeExecute);

    private double Clock => ignoreTimeScale ? Time.ExactUnscaledNow : Time.ExactNow;

    public void Initialize()
    {
        Initialized = true;
        timeExecute = Clock + delayTime;
    }
}
