namespace Nimbrel.Engine;

/// <summary>The engine's clocks, in seconds. All of them stand still within a frame, and while the window is out of focus.</summary>
public static class Time
{
    /// <summary>No frame counts for more game time than this, however long it took.</summary>
    public const float MaxFrameSeconds = 1f / 3f;

    private static double now;
    private static double unscaledNow;

    /// <summary>Scaled game time.</summary>
    public static float Now => (float)now;

    /// <summary>The scaled duration of this frame.</summary>
    public static float Delta { get; private set; }

    /// <summary>Real time since the start, whatever the time scale.</summary>
    public static float UnscaledNow => (float)unscaledNow;

    /// <summary>The real duration of this frame.</summary>
    public static float UnscaledDelta { get; private set; }

    /// <summary>
    /// The same for what a player is granted so many real seconds of: a frame in which everything stood still costs him no more than
    /// the longest that counts.
    /// </summary>
    public static float GrantedDelta => MathF.Min(UnscaledDelta, MaxFrameSeconds);

    /// <summary>How much real time the last frame's work took, up to its drawing.</summary>
    public static float Work { get; internal set; }

    /// <summary>Frames since the start; the first frame is 1.</summary>
    public static int FrameCount { get; private set; }

    /// <summary>How fast game time runs; 0 stops it.</summary>
    public static float Scale
    {
        get;
        set
        {
            if (!(value >= 0f)) throw new ArgumentOutOfRangeException(nameof(value), value, "The time scale cannot be below 0.");
            field = value;
        }
    } = 1f;

    /// <summary>The length of a physics step in game seconds.</summary>
    public static float PhysicsStep
    {
        get;
        set
        {
            if (!(value > 0f)) throw new ArgumentOutOfRangeException(nameof(value), value, "A physics step must be longer than 0 s.");
            field = value;
        }
    } = 0.02f;

    /// <summary>The clocks as they are kept inside, exact also after days.</summary>
    public static double ExactNow => now;

    public static double ExactUnscaledNow => unscaledNow;

    /// <summary>
    /// Whether a clock stands at a moment or past it. Frame times add up to a hair less than the round number that people write,
    /// and a wait of 2 s must not take one frame more for that.
    /// </summary>
    public static bool HasReached(double clock, double moment) => clock >= moment - 1e-5;

    internal static double PhysicsDebt { get; set; }

    internal static void BeginFrame(double realSeconds)
    {
        FrameCount++;
        UnscaledDelta = (float)realSeconds;
        unscaledNow += realSeconds;
        var game = Math.Min(realSeconds, MaxFrameSeconds) * Scale;
        Delta = (float)game;
        now += game;
        PhysicsDebt += game;
    }

    internal static void Reset()
    {
        now = unscaledNow = PhysicsDebt = 0;
        Delta = UnscaledDelta = Work = 0f;
        FrameCount = 0;
        Scale = 1f;
        PhysicsStep = 0.02f;
    }
}
