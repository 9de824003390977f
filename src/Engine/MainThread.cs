using System.Collections.Concurrent;
using System.Globalization;

namespace Nimbrel.Engine;

/// <summary>Brings what was awaited on the main thread back to it, once a frame.</summary>
public static class MainThread
{
    private static readonly Context Home = new();
    private static ConcurrentQueue<(SendOrPostCallback Call, object? State)> waiting = new();
    private static Thread? thread;

    public static bool IsCurrent => Thread.CurrentThread == thread;

    /// <summary>Makes the calling thread the main one.</summary>
    public static void Claim()
    {
        if (IsCurrent && SynchronizationContext.Current == Home) return;
        thread = Thread.CurrentThread;
        SynchronizationContext.SetSynchronizationContext(Home);
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.InvariantCulture;
        CultureInfo.CurrentCulture = CultureInfo.CurrentUICulture = CultureInfo.InvariantCulture;
    }

    internal static void RunContinuations()
    {
        // What these post in turn runs in the next frame.
        for (var left = waiting.Count; left > 0 && waiting.TryDequeue(out var next); left--)
        {
            try
            {
                next.Call(next.State);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }
    }

    internal static void Reset() => waiting = new();

    private sealed class Context : SynchronizationContext
    {
        public override void Post(SendOrPostCallback d, object? state) => waiting.Enqueue((d, state));

        public override void Send(SendOrPostCallback d, object? state)
        {
            if (IsCurrent)
            {
                d(state);
                return;
            }
            using var done = new ManualResetEventSlim();
            waiting.Enqueue((s =>
            {
                try
                {
                    d(s);
                }
                finally
                {
                    done.Set();
                }
            }, state));
            done.Wait();
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}
