namespace Nimbrel.Engine;

/// <summary>A wait that is asked once a frame: first it steps, then it tells whether the routine must go on waiting.</summary>
public abstract class FrameWait
{
    public virtual void Step() { }

    public virtual void Reset() { }

    public abstract bool KeepWaiting { get; }
}

/// <summary>Waits in scaled game time. The object may be reused and then starts anew.</summary>
public sealed class WaitSeconds(float seconds)
{
    public float Seconds { get; } = seconds;
}

/// <summary>Waits in real time, whatever the time scale.</summary>
public sealed class WaitRealSeconds(float seconds)
{
    public float Seconds { get; } = seconds;
}

/// <summary>Resumes after this frame was drawn.</summary>
public sealed class WaitEndOfFrame
{
    public static readonly WaitEndOfFrame Instance = new();
}

public sealed class WaitUntil(Func<bool> condition) : FrameWait
{
    public override bool KeepWaiting => !condition();
}

public sealed class WaitWhile(Func<bool> condition) : FrameWait
{
    public override bool KeepWaiting => condition();
}
