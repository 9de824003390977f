namespace Nimbrel.Engine;

/// <summary>Runs the engine without a window, as fast as possible, for tests, recorded battles and benchmarks.</summary>
public sealed class Host : IDisposable
{
    private readonly List<LogEntry> log = [];
    private readonly bool ownsFolder;
    private readonly SynchronizationContext? contextBefore = SynchronizationContext.Current;
    private bool isDisposed;

    /// <param name="seed">Random seed. The same seed gives the same results.</param>
    /// <param name="dataFolder">Folder for the game's files. Null for a temporary folder.</param>
    public Host(int seed = 1, string? dataFolder = null)
    {
        GameLoop.Reset();
        MainThread.Claim();
        ownsFolder = dataFolder is null;
        App.DataFolder = dataFolder ?? Directory.CreateTempSubdirectory("vantoria-test-").FullName;
        Rng.Seed(seed);
        Clock.Source = Calendar;
        Log.ToConsole = false;
        Log.Written += OnLogWritten;
    }

    /// <summary>The clock that the game uses for dates. It advances with the frames.</summary>
    public SettableClock Calendar { get; } = new(new DateTime(2026, 6, 1, 12, 0, 0));

    public float FramesPerSecond { get; set; } = 60f;

    public IReadOnlyList<LogEntry> Logs
    {
        get
        {
            lock (log) return [.. log];
        }
    }

    public IEnumerable<string> Errors => Logs.Where(e => e.Level >= LogLevel.Error).Select(e => e.Text);

    public void ClearLogs()
    {
        lock (log) log.Clear();
    }

    public void Frame(double? seconds = null)
    {
        var length = seconds ?? 1.0 / FramesPerSecond;
        Calendar.Advance(TimeSpan.FromSeconds(length));
        GameLoop.Frame(length);
    }

    /// <summary>Runs frames for the given number of simulated seconds.</summary>
    public void Run(double seconds)
    {
        for (var remaining = (int)Math.Round(seconds * FramesPerSecond); remaining > 0; remaining--) Frame();
    }

    /// <summary>Runs frames until the condition is true. Returns false if the time limit is reached first.</summary>
    public bool RunUntil(Func<bool> condition, double atMostSeconds = 30)
    {
        for (var remaining = (int)(atMostSeconds * FramesPerSecond); remaining > 0; remaining--)
        {
            if (condition()) return true;
            Frame();
        }
        return condition();
    }

    /// <summary>Like <see cref="RunUntil"/>, but sleeps between frames, so that other threads and slow disks can finish their work.</summary>
    public bool RunUntilDone(Func<bool> condition, double atMostRealSeconds = 60)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        while (watch.Elapsed.TotalSeconds < atMostRealSeconds)
        {
            if (condition()) return true;
            Frame();
            Thread.Sleep(1);
        }
        return condition();
    }

    /// <summary>Runs an action until it allocates nothing, at most three times. Returns the lowest number of allocated bytes.</summary>
    public static long MeasureAllocatedBytes(Action act)
    {
        var lowest = long.MaxValue;
        // The runtime sometimes allocates memory itself, so use the lowest of several measurements.
        for (var tries = 3; tries > 0 && lowest > 0; tries--)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            act();
            lowest = Math.Min(lowest, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return lowest;
    }

    /// <summary>Adds an object to the current scene and returns it.</summary>
    public SceneObject Add(SceneObject x) => Scenes.Current.Add(x);

    public void Dispose()
    {
        if (isDisposed) return;
        isDisposed = true;
        App.SendQuit();
        GameLoop.Reset();
        // Restore the test's context. In the game's context, the test's awaits would never continue, because no more frames run.
        SynchronizationContext.SetSynchronizationContext(contextBefore);
        Log.Written -= OnLogWritten;
        Log.ToConsole = true;
        Clock.Source = TimeProvider.System;
        if (ownsFolder) Directory.Delete(App.DataFolder, recursive: true);
    }

    private void OnLogWritten(LogEntry entry)
    {
        lock (log) log.Add(entry);
    }
}

/// <summary>A clock that only changes when it is set or advanced. Local time is UTC.</summary>
public sealed class SettableClock(DateTime start) : TimeProvider
{
    public DateTime Now { get; set; } = start;

    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => new(DateTime.SpecifyKind(Now, DateTimeKind.Utc));

    public void Advance(TimeSpan by) => Now += by;
}
