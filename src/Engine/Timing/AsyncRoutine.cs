using System.Collections;

namespace Nimbrel.Engine;

/// <summary>
/// Runs async methods of components. If the component's object is deactivated or destroyed, waits such as <see cref="Component.WaitSeconds"/> throw
/// an exception that ends the method and is not logged. Any other await continues as usual, so that a method can, for example, still deliver a
/// purchase that has been paid for.
/// </summary>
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
