using System.Diagnostics;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>
/// How long a disk that refuses may keep the player waiting: about a second for everything that is saved on one occasion, such as
/// a pause. For the main thread only.
/// </summary>
internal static class SaveTime
{
    private static readonly TimeSpan Limit = TimeSpan.FromSeconds(1);
    private static long begin;

    public static bool IsOver => Stopwatch.GetElapsedTime(begin) > Limit;

    /// <summary>What is saved meanwhile shares the time of the outermost occasion.</summary>
    public static void Share(Action save)
    {
        var isOutermost = begin == 0;
        if (isOutermost) begin = Stopwatch.GetTimestamp();
        try
        {
            save();
        }
        finally
        {
            if (isOutermost) begin = 0;
        }
    }
}

/// <summary>
/// Changes on their way to the disk, in the order in which they were made. A thread of their own writes them in batches; it
/// sleeps while there are none, and never keeps the program alive.
/// </summary>
/// <param name="name">For the log.</param>
/// <param name="write">
/// Writes a batch or throws, and then may have removed from it what is done. Told that this was tried often enough, it gives up
/// what can never be written.
/// </param>
internal sealed class ChangeQueue<TChange>(string name, Action<List<TChange>, bool> write)
{
    private const int MillisecondsBetweenPasses = 17;
    private const int MillisecondsToRetry = 100;
    private const int FewTries = 4;

    private readonly List<TChange> m_listChanged = [];
    private readonly Lock writing = new();
    private readonly ManualResetEventSlim hasChanges = new();
    private readonly ManualResetEventSlim isStopped = new();
    private Thread? worker;
    private volatile int failures;

    public void Start()
    {
        worker = new Thread(WriteWhatComes) { IsBackground = true, Name = name };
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

    /// <summary>All that is added meanwhile comes into the same batch.</summary>
    public void Together(Action add)
    {
        lock (m_listChanged) add();
    }

    /// <summary>Returns when all changes are on the disk, or when it has refused them for too long.</summary>
    public void Flush() => SaveTime.Share(() =>
    {
        while (!WriteChanges() && !SaveTime.IsOver) Thread.Sleep(MillisecondsToRetry);
    });

    /// <summary>Ends the thread and saves what is left.</summary>
    public void End()
    {
        isStopped.Set();
        hasChanges.Set();
        worker?.Join();
        Flush();
        lock (m_listChanged)
            if (m_listChanged.Count > 0) Log.Error($"{name}: {m_listChanged.Count} changes are lost, because they could not be saved in time.");
    }

    private void WriteWhatComes()
    {
        while (true)
        {
            hasChanges.Wait();
            if (isStopped.IsSet) return;
            WriteChanges();
            if (isStopped.Wait(failures == 0 ? MillisecondsBetweenPasses : MillisecondsToRetry << Math.Min(failures, FewTries))) return;
        }
    }

    private bool WriteChanges()
    {
        // Held over taking and writing, or a later batch could overtake an earlier one.
        lock (writing)
        {
            var batch = TakeAll();
            if (batch.Count == 0) return true;
            try
            {
                write(batch, failures >= FewTries);
                if (failures > 0) Log.Info($"{name}: changes are saved again.");
                failures = 0;
                return true;
            }
            catch (Exception error)
            {
                if (failures++ == 0) Log.Error($"{name}: changes could not be saved, trying again: {error.Message}");
                PutBack(batch);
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

    private void PutBack(List<TChange> batch)
    {
        lock (m_listChanged)
        {
            m_listChanged.InsertRange(0, batch);
            hasChanges.Set();
        }
    }
}
