using System.Collections;

namespace Nimbrel.Engine;

/// <summary>
/// An async method of a component. Its waits, such as <see cref="Component.WaitSeconds"/>, end it when the component is switched off
/// or destroyed: the await throws, finally blocks run, nothing is logged. What it awaits by other means it sees through, also without
/// its owner, since a purchase that was paid must arrive.
/// </summary>
public static class AsyncRoutine
{
    private static readonly CancellationTokenSource OwnerLeft = new();

    static AsyncRoutine() => OwnerLeft.Cancel();

    /// <summary>Starts an async method whose errors go into the log. Without an owner only the method itself ends it.</summary>
    public static async void Start(Func<Task> body, Component? owner = null)
    {
        try
        {
            await body();
        }
        catch (OperationCanceledException error) when (error.CancellationToken == OwnerLeft.Token)
        {
        }
        catch (Exception error)
        {
            Log.Exception(error, owner);
        }
    }

    internal static Task Wait(Component owner, object wait)
    {
        var done = new TaskCompletionSource();
        if (RoutineRunner.CanStart(owner)) owner.StartRoutine(Body());
        else done.SetCanceled(OwnerLeft.Token);
        return done.Task;

        IEnumerator Body()
        {
            try
            {
                yield return wait;
                done.TrySetResult();
            }
            finally
            {
                done.TrySetCanceled(OwnerLeft.Token);
            }
        }
    }
}
