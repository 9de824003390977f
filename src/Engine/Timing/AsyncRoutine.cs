using System.Collections;

namespace Nimbrel.Engine;

/// <summary>Runs async methods of components. If the object is deactivated, the method ends at its current wait.</summary>
public static class AsyncRoutine
{
    private static readonly CancellationTokenSource OwnerEnded = new();

    static AsyncRoutine() => OwnerEnded.Cancel();

    /// <summary>Starts an async method and logs its exceptions.</summary>
    public static async void Start(Func<Task> body, Component? owner = null)
    {
        try
        {
            await body();
        }
        catch (OperationCanceledException error) when (error.CancellationToken == OwnerEnded.Token)
        {
        }
        catch (Exception error)
        {
            Log.Exception(error, owner);
        }
    }

    /// <summary>Returns a task that completes when the wait is over. Deactivating the owner cancels the task.</summary>
    /// <param name="wait">Anything that a routine can yield.</param>
    internal static Task Wait(Component owner, object wait)
    {
        var completion = new TaskCompletionSource();
        if (RoutineRunner.CanStart(owner)) owner.StartRoutine(Body());
        else completion.SetCanceled(OwnerEnded.Token);
        return completion.Task;

        IEnumerator Body()
        {
            try
            {
                yield return wait;
                completion.TrySetResult();
            }
            finally
            {
                completion.TrySetCanceled(OwnerEnded.Token);
            }
        }
    }
}
