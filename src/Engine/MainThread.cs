using System.Collections.Concurrent;
using System.Globalization;

namespace Nimbrel.Engine;

/// <summary>The engine's main thread. Async methods that start on it also continue on it.</summary>
public static class MainThread
{
    private static Context context = new();
    private static Thread? thread;

    public static bool IsCurrent => Thread.CurrentThread == thread;

    /// <summary>Makes the calling thread the main thread.</summary>
    public static void Claim()
    {
        if (IsCurrent && SynchronizationContext.Current == context) return;
        thread = Thread.CurrentThread;
        SynchronizationContext.SetSynchronizationContext(context);
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.InvariantCulture;
        CultureInfo.CurrentCulture = CultureInfo.CurrentUICulture = CultureInfo.InvariantCulture;
    }

    internal static void RunContinuations()
    {
        var pending = context.Pending;
        // Continuations that are added during this loop run in the next frame.
        for (var remaining = pending.Count; remaining > 0 && pending.TryDequeue(out var next); remaining--)
            SafeCall.Run(static next => next.Call(next.State), next);
    }

    /// <summary>Replaces the context, so that continuations that are still pending never run.</summary>
    internal static void Reset() => context = new();

    private sealed class Context : SynchronizationContext
    {
        public readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> Pending = new();

        public override void Post(SendOrPostCallback d, object? state) => Pending.Enqueue((d, state));

        public override void Send(SendOrPostCallback d, object? state)
        {
            if (IsCurrent)
            {
                d(state);
                return;
            }
            using var done = new ManualResetEventSlim();
            Pending.Enqueue((s =>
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
