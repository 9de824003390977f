namespace Nimbrel.Engine;

/// <summary>The engine's clocks, in seconds. They only advance at the start of a frame.</summary>
public static class Time
{
    /// <summary>Maximum number of seconds by which a frame advances the game time.</summary>
    public const float MaxFrameSeconds = 1f / 3f;

    private static double now;
    private static double unscaledNow;
    private static (float Speed, float Seconds, double SecondsLeft) hitStop;

    /// <summary>Seconds of game time since the start. <see cref="Scale"/> sets the speed of game time.</summary>
    public static float Now => (float)now;

    /// <summary>Duration of this frame in seconds of game time.</summary>
    public static float Delta { get; private set; }

    /// <summary>Seconds of real time since the start, regardless of the time scale.</summary>
    public static float UnscaledNow => (float)unscaledNow;

    /// <summary>Duration of this frame in seconds of real time.</summary>
    public static float UnscaledDelta { get; private set; }

    /// <summary>Real duration of this frame, capped so that timers do not run out during a stall.</summary>
    public static float CappedUnscaledDelta => MathF.Min(UnscaledDelta, MaxFrameSeconds);

    /// <summary>Seconds of real time that the last frame's logic took, excluding drawing.</summary>
    public static float LogicSeconds { get; internal set; }

    /// <summary>Number of frames since the start. The first frame is 1.</summary>
    public static int FrameCount { get; private set; }

    /// <summary>Speed of game time. 0 pauses it.</summary>
    public static float Scale
    {
        get;
        set
        {
            if (!(value >= 0f)) throw new ArgumentOutOfRangeException(nameof(value), value, "The time scale cannot be below 0.");
            field = value;
        }
    } = 1f;

    /// <summary>Length of a physics step in seconds of game time.</summary>
    public static float PhysicsStep
    {
        get;
        set
        {
            if (!(value > 0f)) throw new ArgumentOutOfRangeException(nameof(value), value, "A physics step must be longer than 0 s.");
            field = value;
        }
    } = 0.02f;

    /// <summary><see cref="Now"/> in double precision, which stays exact even after days.</summary>
    public static double ExactNow => now;

    /// <summary><see cref="UnscaledNow"/> in double precision.</summary>
    public static double ExactUnscaledNow => unscaledNow;

    /// <summary>True if a clock has reached a time, with a small tolerance for rounding errors.</summary>
    public static bool HasReached(double clock, double moment) => clock >= moment - 1e-5;

    /// <summary>
    /// Slows game time for a moment to emphasise a hit, then speeds it up again linearly. Does not change <see cref="Scale"/>: the slower of the
    /// two speeds applies, and a pause also pauses the hit stop. A new hit stop replaces the previous one.
    /// </summary>
    /// <param name="speed">Speed of game time at the start of the hit stop.</param>
    /// <param name="seconds">Duration in real time.</param>
    /// <param name="delay">Seconds of real time until the hit stop starts.</param>
    public static void HitStop(float speed, float seconds, float delay = 0f) => hitStop = (speed, seconds, seconds + delay);

    internal static void CancelHitStop() => hitStop = default;

    internal static double PhysicsDebt { get; set; }

    internal static void BeginFrame(double realSeconds)
    {
        FrameCount++;
        UnscaledDelta = (float)realSeconds;
        unscaledNow += realSeconds;
        var game = Math.Min(realSeconds, MaxFrameSeconds) * AdvanceHitStop(realSeconds);
        Delta = (float)game;
        now += game;
        PhysicsDebt += game;
    }

    /// <summary>Returns the speed of game time in this frame.</summary>
    private static float AdvanceHitStop(double realSeconds)
    {
        var (speed, seconds, secondsLeft) = hitStop;
        if (secondsLeft <= 0 || Scale == 0f) return Scale;
        hitStop.SecondsLeft -= realSeconds;
        return secondsLeft > seconds ? Scale : MathF.Min(Scale, 1f - (1f - speed) * (float)secondsLeft / seconds);
    }

    internal static void Reset()
    {
        CancelHitStop();
        now = unscaledNow = PhysicsDebt = 0;
        Delta = UnscaledDelta = LogicSeconds = 0f;
        FrameCount = 0;
        Scale = 1f;
        PhysicsStep = 0.02f;
    }
}
