using System.Collections.Concurrent;
using System.Globalization;

namespace Nimbrel.Engine;

/// <summary>Brings what was awaited on the main thread back to it, once a frame.</summary>
public static class MainThread
{
    private static Context home = new();
    private static Thread? thread;

    public static bool IsCurrent => Thread.CurrentThread == thread;

    /// <summary>Makes the calling thread the main one.</summary>
    public static void Claim()
    {
        if (IsCurrent && SynchronizationContext.Current == home) return;
        thread = Thread.CurrentThread;
        SynchronizationContext.SetSynchronizationContext(home);
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.InvariantCulture;
        CultureInfo.CurrentCulture = CultureInfo.CurrentUICulture = CultureInfo.InvariantCulture;
    }

    internal static void RunContinuations()
    {
        var waiting = home.Waiting;
        // What these post in turn runs in the next frame.
        for (var left = waiting.Count; left > 0 && waiting.TryDequeue(out var next); left--)
            SafeCall.Run(static next => next.Call(next.State), next);
    }

    /// <summary>What is still awaited goes back to the old home, where nothing runs any more.</summary>
    internal static void Reset() => home = new();

    private sealed class Context : SynchronizationContext
    {
        public readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> Waiting = new();

        public override void Post(SendOrPostCallback d, object? state) => Waiting.Enqueue((d, state));

        public override void Send(SendOrPostCallback d, object? state)
        {
            if (IsCurrent)
            {
                d(state);
                return;
            }
            using var done = new ManualResetEventSlim();
            Waiting.Enqueue((s =>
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
