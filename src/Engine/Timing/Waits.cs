namespace Nimbrel.Engine;

/// <summary>A wait that is checked once per frame: <see cref="Step"/> is called first, then <see cref="KeepWaiting"/>.</summary>
public abstract class FrameWait
{
    public virtual void Step() { }

    public virtual void Reset() { }

    public abstract bool KeepWaiting { get; }
}

/// <summary>Waits for a number of seconds in game time. An instance can be used several times.</summary>
public sealed class WaitSeconds(float seconds)
{
    public float Seconds { get; } = seconds;
}

/// <summary>Waits for a number of seconds in real time, regardless of the time scale.</summary>
public sealed class WaitRealSeconds(float seconds)
{
    public float Seconds { get; } = seconds;
}

/// <summary>Waits until this frame has been drawn.</summary>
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
