using System.Collections;

// Methods that run a function or a routine on the main thread.
public sealed partial class NimbrelRx
{
    /// <summary>Runs the function on the main thread. The token receives its result or exception.</summary>
    public static WaitToken<T> RunFunc<T>(Func<T> function)
    {
        var token = new WaitToken<T>();
        RunAction(() => Evaluate(function, token));
        return token;
    }

    /// <summary>Like <see cref="RunFunc{T}"/>, but after a delay in seconds.</summary>
    public static WaitToken<T> RunFuncDelay<T>(Func<T> function, float delay, bool ignoreTimeScale)
    {
        var token = new WaitToken<T>();
        RunActionDelay(() => Evaluate(function, token), delay, ignoreTimeScale);
        return token;
    }

    private static void Evaluate<T>(Func<T> function, WaitToken<T> token)
    {
        try
        {
            token.SetResult(function());
        }
        catch (Exception error)
        {
            Log.Exception(error);
            token.SetFault(error);
        }
    }

    /// <summary>Starts a routine that survives scene changes. Returns null if the routine must wait until <see cref="Instance"/> exists.</summary>
    public static Routine? RunRoutine(IEnumerator routine)
    {
        if (!Instance.IsAlive())
        {
            RunAction(() => Instance?.StartRoutine(routine));
            return null;
        }
        if (IsMainThread) return Instance.StartRoutine(routine);
        Log.Error("Only call RunRoutine in main thread, use RunRoutineAsync instead");
        return null;
    }

    /// <summary>Starts a routine from any thread. The token's result is the handle of the routine.</summary>
    public static WaitToken<Routine> RunRoutineAsync(IEnumerator routine) => RunFunc(() => Instance!.StartRoutine(routine));

    public static void StopRunRoutine(Routine? routine)
    {
        if (routine is not null) RunAction(routine.Stop);
    }
}
