namespace Nimbrel.Engine;

/// <summary>Steps the engine without a window, as fast as the machine can: for tests, recorded battles and benchmarks.</summary>
public sealed class Host : IDisposable
{
    private readonly List<LogEntry> log = [];
    private readonly bool ownsFolder;
    private readonly SynchronizationContext? contextBefore = SynchronizationContext.Current;
    private bool isDisposed;

    /// <param name="seed">Every draw of chance repeats with it.</param>
    /// <param name="dataFolder">Where the game saves; a new empty folder, removed at the end, when none is given.</param>
    public Host(int seed = 1, string? dataFolder = null)
    {
        GameLoop.Reset();
        MainThread.Claim();
        ownsFolder = dataFolder is null;
        App.DataFolder = dataFolder ?? Directory.CreateTempSubdirectory("vantoria-test-").FullName;
        Rng.Seed(seed);
        Clock.Source = Calendar;
        Log.ToConsole = false;
        Log.Written += Remember;
    }

    /// <summary>The calendar that the game reads; it moves on with the frames.</summary>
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

    /// <summary>Runs as many frames as fit into these seconds of real time.</summary>
    public void Run(double seconds)
    {
        for (var left = (int)Math.Round(seconds * FramesPerSecond); left > 0; left--) Frame();
    }

    /// <summary>Runs frames until the condition holds; false when it did not within the limit.</summary>
    public bool RunUntil(Func<bool> condition, double atMostSeconds = 30)
    {
        for (var left = (int)(atMostSeconds * FramesPerSecond); left > 0; left--)
        {
            if (condition()) return true;
            Frame();
        }
        return condition();
    }

    /// <summary>As <see cref="RunUntil"/>, giving other threads a moment between the frames. A slow disk needs some patience.</summary>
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

    /// <summary>
    /// How many bytes this leaves behind each time it is done. Now and then the runtime itself allocates, while it puts better code in
    /// place; that does not come again and again.
    /// </summary>
    public static long MeasureAllocatedBytes(Action act)
    {
        var least = long.MaxValue;
        for (var tries = 3; tries > 0 && least > 0; tries--)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            act();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }

    /// <summary>A new object in the running scene.</summary>
    public SceneObject Add(SceneObject x) => Scenes.Current.Add(x);

    public void Dispose()
    {
        if (isDisposed) return;
        isDisposed = true;
        App.SendQuit();
        GameLoop.Reset();
        // The test runner goes on with this thread and must not wait for frames.
        SynchronizationContext.SetSynchronizationContext(contextBefore);
        Log.Written -= Remember;
        Log.ToConsole = true;
        Clock.Source = TimeProvider.System;
        if (ownsFolder) Directory.Delete(App.DataFolder, recursive: true);
    }

    private void Remember(LogEntry entry)
    {
        lock (log) log.Add(entry);
    }
}

/// <summary>A calendar that stands where it is put. Local time is UTC.</summary>
public sealed class SettableClock(DateTime start) : TimeProvider
{
    public DateTime Now { get; set; } = start;

    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => new(DateTime.SpecifyKind(Now, DateTimeKind.Utc));

    public void Advance(TimeSpan by) => Now += by;
}
