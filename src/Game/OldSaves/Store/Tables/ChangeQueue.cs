using System.Diagnostics;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Limits how long failing writes can block the game. Main thread only.</summary>
internal static class SaveTimeLimit
{
    private static readonly TimeSpan Limit = TimeSpan.FromSeconds(1);
    private static long startTimestamp;

    /// <summary>True if the running action must stop retrying.</summary>
    public static bool IsExceeded => Stopwatch.GetElapsedTime(startTimestamp) > Limit;

    /// <summary>Runs an action in which failed writes are retried until a time limit. Nested calls share the limit of the outermost call.</summary>
    public static void Run(Action save)
    {
        var isOutermost = startTimestamp == 0;
        if (isOutermost) startTimestamp = Stopwatch.GetTimestamp();
        try
        {
            save();
        }
        finally
        {
            if (isOutermost) startTimestamp = 0;
        }
    }
}

/// <summary>Changes that a background thread writes in batches, in their original order.</summary>
/// <param name="millisecondsBetweenPasses">Pause of the background thread after each batch.</param>
/// <param name="write">Writes a batch and removes written changes. If it throws, the rest is retried. The bool is true on the last try.</param>
internal sealed class ChangeQueue<TChange>(string name, int millisecondsBetweenPasses, Action<List<TChange>, bool> write)
{
    private const int MillisecondsToRetry = 100;
    private const int MaxRetries = 4;

    private readonly List<TChange> m_listChanged = [];
    private readonly Lock writeLock = new();
    private readonly ManualResetEventSlim hasChanges = new();
    private readonly ManualResetEventSlim isStopped = new();
    private Thread? worker;
    private volatile int failures;

    public void Start()
    {
        worker = new Thread(RunWorker) { IsBackground = true, Name = name };
        worker.Start();
    }

    public void Add(TChange change)
    {
        lock (m_listChanged)
        {
            m_listChanged.Add(change);
            if (m_listChanged.Count == 1) hasChanges.Set();
        }
    }

    /// <summary>Runs the action. All changes that it adds are written in the same batch.</summary>
    public void AddTogether(Action add)
    {
        lock (m_listChanged) add();
    }

    /// <summary>Writes all changes made so far. Returns once they are saved or the time is up.</summary>
    public void Flush() => SaveTimeLimit.Run(() =>
    {
        while (!WriteChanges() && !SaveTimeLimit.IsExceeded) Thread.Sleep(MillisecondsToRetry);
    });

    /// <summary>Stops the thread and saves the remaining changes.</summary>
    public void Stop()
    {
        isStopped.Set();
        hasChanges.Set();
        worker?.Join();
        Flush();
        lock (m_listChanged)
            if (m_listChanged.Count > 0) Log.Error($"{name}: {m_listChanged.Count} changes are lost, because they could not be saved in time.");
    }

    private void RunWorker()
    {
        while (true)
        {
            hasChanges.Wait();
            if (isStopped.IsSet) return;
            WriteChanges();
            if (isStopped.Wait(failures == 0 ? millisecondsBetweenPasses : MillisecondsToRetry << Math.Min(failures, MaxRetries))) return;
        }
    }

    private bool WriteChanges()
    {
        // Held while a batch is taken and written, so that a later batch cannot overtake it.
        lock (writeLock)
        {
            var batch = TakeAll();
            if (batch.Count == 0) return true;
            try
            {
                // On the last try, write() drops changes that still fail.
                var isLastTry = failures >= MaxRetries;
                write(batch, isLastTry);
                if (failures > 0) Log.Info($"{name}: saving works again.");
                failures = 0;
                return true;
            }
            catch (Exception error)
            {
                if (failures++ == 0) Log.Error($"{name}: changes could not be saved, trying again: {error.Message}");
                ReturnBatch(batch);
                return false;
            }
        }
    }

    private List<TChange> TakeAll()
    {
        lock (m_listChanged)
        {
            List<TChange> batch = [.. m_listChanged];
            m_listChanged.Clear();
            hasChanges.Reset();
            return batch;
        }
    }

    private void ReturnBatch(List<TChange> batch)
    {
        lock (m_listChanged)
        {
            m_listChanged.InsertRange(0, batch);
            hasChanges.Set();
        }
    }
}
