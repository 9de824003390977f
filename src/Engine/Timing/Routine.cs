using System.Collections;

namespace Nimbrel.Engine;

/// <summary>A coroutine. It can yield null, a wait such as <see cref="WaitSeconds"/>, a task or another routine.</summary>
public sealed class Routine
{
    private readonly Stack<IEnumerator> bodies = new(1);
    private object? waitingFor;
    private double dueTime;
    private int waitingSince;
    private bool isExecuting;

    internal Routine(Component? owner, IEnumerator? body)
    {
        Owner = owner;
        if (body is null) IsDone = true;
        else bodies.Push(body);
    }

    internal Component? Owner { get; }

    /// <summary>The routine that waits for this one, or null.</summary>
    internal Routine? AwaitedBy { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Seconds by which the last timed wait ended too late. The next wait is that much shorter.</summary>
    public float OverrunSeconds { get; private set; }

    /// <summary>Ends the routine. If it is currently being executed, it continues to its next wait.</summary>
    public void Stop()
    {
        if (IsDone) return;
        IsDone = true;
        Owner?.Routines?.Remove(this);
        if (!isExecuting) DisposeBodies();
    }

    internal bool WaitsForEndOfFrame => waitingFor is WaitEndOfFrame;

    internal bool IsDue()
    {
        switch (waitingFor)
        {
            case null:
                return Time.FrameCount != waitingSince;
            case WaitSeconds:
                return Time.FrameCount != waitingSince && Time.HasReached(Time.ExactNow, dueTime);
            case WaitRealSeconds:
                return Time.FrameCount != waitingSince && Time.HasReached(Time.ExactUnscaledNow, dueTime);
            case FrameWait wait:
                wait.Step();
                return !wait.KeepWaiting;
            case Routine other:
                return other.IsDone;
            case Task task:
                // As with await, an exception in the task ends the routine that waits for it.
                if (task.IsCompleted) task.GetAwaiter().GetResult();
                return task.IsCompleted;
            default:
                throw new InvalidOperationException(
                    $"A routine cannot wait for a {waitingFor.GetType().Name}; a {nameof(FrameWait)} can wait for anything.");
        }
    }

    /// <summary>Continues the routine if its current wait is over.</summary>
    internal void Poll()
    {
        try
        {
            if (!IsDue()) return;
        }
        catch (Exception error)
        {
            Log.Exception(error, Owner);
            Stop();
            return;
        }
        Advance();
    }

    internal void Advance()
    {
        if (IsDone || isExecuting) return;
        isExecuting = true;
        OverrunSeconds = waitingFor switch
        {
            WaitSeconds => (float)Math.Clamp(Time.ExactNow - dueTime, 0, Time.Delta),
            Routine other => other.OverrunSeconds,
            _ => 0f,
        };
        try
        {
            while (!IsDone)
            {
                var body = bodies.Peek();
                if (!body.MoveNext())
                {
                    (bodies.Pop() as IDisposable)?.Dispose();
                    if (bodies.Count > 0) continue;
                    Stop();
                    return;
                }
                if (body.Current is IEnumerator inner)
                {
                    bodies.Push(inner);
                    continue;
                }
                WaitFor(body.Current);
                return;
            }
        }
        catch (Exception error)
        {
            Log.Exception(error, Owner);
            Stop();
        }
        finally
        {
            isExecuting = false;
            if (IsDone) DisposeBodies();
        }
    }

    private void WaitFor(object? wait)
    {
        waitingFor = wait;
        waitingSince = Time.FrameCount;
        if (wait is Routine other) other.AwaitedBy = this;
        dueTime = wait switch
        {
            WaitSeconds scaled => Time.ExactNow - OverrunSeconds + scaled.Seconds,
            WaitRealSeconds real => Time.ExactUnscaledNow + real.Seconds,
            _ => 0,
        };
    }

    private void DisposeBodies()
    {
        waitingFor = null;
        while (bodies.TryPop(out var body))
        {
            try
            {
                (body as IDisposable)?.Dispose();
            }
            catch (Exception error)
            {
                Log.Exception(error, Owner);
            }
        }
    }
}

/// <summary>Runs all routines, in the order in which they were started.</summary>
internal static class RoutineRunner
{
    private static readonly List<Routine> All = [];

    public static bool CanStart(Component owner) => owner is { HasObject: true, Object.ActiveInHierarchy: true, IsEnding: false };

    public static Routine Start(Component owner, IEnumerator body)
    {
        if (!CanStart(owner))
        {
            Log.Error($"Cannot start a routine: \"{(owner.HasObject ? owner.Name : owner.GetType().Name)}\" is not active.", owner);
            return new Routine(owner, null);
        }
        var routine = new Routine(owner, body);
        (owner.Routines ??= []).Add(routine);
        routine.Advance();
        if (!routine.IsDone) All.Add(routine);
        return routine;
    }

    public static void StopAll(Component owner)
    {
        if (owner.Routines is not { } routines) return;
        while (routines.Count > 0) routines[^1].Stop();
    }

    public static void Step()
    {
        // Routines started during this loop continue in the next frame.
        var count = All.Count;
        for (var i = 0; i < count; i++)
        {
            // When a routine ends, the routine that waits for it continues in the same frame.
            for (var routine = All[i]; routine is { IsDone: false, WaitsForEndOfFrame: false }; routine = routine.AwaitedBy)
            {
                routine.Poll();
                if (!routine.IsDone) break;
            }
        }
        RemoveDone();
    }

    public static void StepEndOfFrame()
    {
        var count = All.Count;
        for (var i = 0; i < count; i++)
            if (!All[i].IsDone && All[i].WaitsForEndOfFrame) All[i].Advance();
        RemoveDone();
    }

    public static void Reset() => All.Clear();

    private static void RemoveDone()
    {
        var kept = 0;
        for (var i = 0; i < All.Count; i++)
            if (!All[i].IsDone) All[kept++] = All[i];
        All.RemoveRange(kept, All.Count - kept);
    }
}
