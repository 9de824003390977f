/*
 * Runs start, stop, pause and resume transitions for logic that has no scene object, with the
 * caller supplying both the work and the clock. SimulatedEngine owns an EngineCore and gives it
 * Execute, which picks the callback for the requested transition; state, times and waiting calls
 * live in that core. EngineSimulation returns the outcome as a bool, while EngineAsyncSimulation
 * passes it to a token. During a transition, the direct methods of EngineSimulation are refused,
 * whereas its Queue methods and the calls of EngineAsyncSimulation wait until it is over.
 */
namespace Vantoria.Battle;

/// <summary>The steps of an engine that is no component, each given as a callback.</summary>
public abstract class SimulatedEngine
{
    private protected readonly EngineCore core;

    /// <summary>
    /// Execute reads the callbacks when a transition runs, not here, so it is fine that init
    /// properties receive their values after this constructor.
    /// </summary>
    protected SimulatedEngine() => core = new EngineCore(Execute);

    /// <summary>
    /// The callback runs while State already has its new value, but before the matching last time
    /// is stored. If it returns false or throws, the core puts the old state back and leaves that
    /// time as it was.
    /// </summary>
    public EngineStep? executeStartFunc { get; init; }
    public EngineStep? executeStopFunc { get; init; }
    public EngineStep? executePauseFunc { get; init; }
    public EngineStep? executeResumeFunc { get; init; }

    public EngineState State
    {
        get => core.State;
        // Setting the state directly runs no callback, checks no rule and stores no time. If a
        // callback sets it and then returns false, the core overwrites it with the state from
        // before the transition.
        set => core.State = value;
    }

    public bool IsRunning => core.State == EngineState.Running;
    /// <summary>
    /// Time given to the latest transition that began, even if its callback refused it. The last
    /// times below change only on success and hold ObjectEngine.Never until then.
    /// </summary>
    public float currentTime => core.currentTime;
    public float lastStartTime => core.lastStartTime;
    public float lastStopTime => core.lastStopTime;
    public float lastPauseTime => core.lastPauseTime;
    public float lastResumeTime => core.lastResumeTime;

    private bool Execute(EngineProgressType kind, EngineParameters parameters)
    {
        var step = kind switch
        {
            EngineProgressType.Start => executeStartFunc,
            EngineProgressType.Stop => executeStopFunc,
            EngineProgressType.Pause => executePauseFunc,
            _ => executeResumeFunc,
        };
        // A missing callback counts as a refusal: a running engine without executePauseFunc is
        // still Running after Pause, and the caller gets false.
        if (step is not null) return step(parameters);
        Log.Error($"Undeclared Execute{kind} function for engine!");
        return false;
    }
}

/// <summary>An engine without an object: it answers at once.</summary>
public sealed class EngineSimulation : SimulatedEngine
{
    public EngineSimulation() { }

    /// <summary>
    /// Without a pause or resume callback, those two transitions are logged as errors and refused.
    /// </summary>
    public EngineSimulation(EngineStep start, EngineStep stop, EngineStep? pause = null, EngineStep? resume = null) =>
        (executeStartFunc, executeStopFunc, executePauseFunc, executeResumeFunc) = (start, stop, pause, resume);

    /// <summary>
    /// False means that another transition was under way, that the state did not fit, or that the
    /// callback refused or threw.
    /// </summary>
    public bool Start(float time, EngineParameters parameters) => core.Call(EngineProgressType.Start, false, time, parameters);
    public bool Stop(float time, EngineParameters parameters) => core.Call(EngineProgressType.Stop, false, time, parameters);
    public bool Pause(float time, EngineParameters parameters) => core.Call(EngineProgressType.Pause, false, time, parameters);
    public bool Resume(float time, EngineParameters parameters) => core.Call(EngineProgressType.Resume, false, time, parameters);

    /// <summary>
    /// Forcing skips only the check of the state. A call during another transition is still
    /// refused, and the callback can still refuse.
    /// </summary>
    public bool StartForce(float time, EngineParameters parameters) => core.Call(EngineProgressType.Start, true, time, parameters);
    public bool StopForce(float time, EngineParameters parameters) => core.Call(EngineProgressType.Stop, true, time, parameters);
    public bool PauseForce(float time, EngineParameters parameters) => core.Call(EngineProgressType.Pause, true, time, parameters);
    public bool ResumeForce(float time, EngineParameters parameters) => core.Call(EngineProgressType.Resume, true, time, parameters);

    /// <summary>
    /// The result is dropped, so a refusal shows only in the log. The state is checked when the
    /// call runs, not when it is queued, but the time is the one given here: QueueStop(5f) from
    /// inside the start callback runs after the start and stores 5 as lastStopTime.
    /// </summary>
    public void QueueStart(float time, EngineParameters parameters) => core.Queue(() => Start(time, parameters));
    public void QueueStop(float time, EngineParameters parameters) => core.Queue(() => Stop(time, parameters));
    public void QueuePause(float time, EngineParameters parameters) => core.Queue(() => Pause(time, parameters));
    public void QueueResume(float time, EngineParameters parameters) => core.Queue(() => Resume(time, parameters));

    /// <summary>
    /// Forced calls get no priority in the queue; they wait their turn like the others.
    /// </summary>
    public void QueueStartForce(float time, EngineParameters parameters) => core.Queue(() => StartForce(time, parameters));
    public void QueueStopForce(float time, EngineParameters parameters) => core.Queue(() => StopForce(time, parameters));
    public void QueuePauseForce(float time, EngineParameters parameters) => core.Queue(() => PauseForce(time, parameters));
    public void QueueResumeForce(float time, EngineParameters parameters) => core.Queue(() => ResumeForce(time, parameters));
}

/// <summary>An engine without an object that answers through tokens, and refuses no call for coming at a busy moment.</summary>
public sealed class EngineAsyncSimulation : SimulatedEngine
{
    public EngineAsyncSimulation() { }

    public EngineAsyncSimulation(EngineStep start, EngineStep stop, EngineStep? pause = null, EngineStep? resume = null) =>
        (executeStartFunc, executeStopFunc, executePauseFunc, executeResumeFunc) = (start, stop, pause, resume);

    /// <summary>
    /// When no transition is under way, the token has its result before this method returns.
    /// Waiting calls run inside the transition they waited for, so if the start callback calls
    /// Stop, the token of Stop is answered before that of Start. Pass null if the result does not
    /// matter.
    /// </summary>
    public void Start(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Start, false, result, time, parameters);
    public void Stop(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Stop, false, result, time, parameters);
    public void Pause(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Pause, false, result, time, parameters);
    public void Resume(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Resume, false, result, time, parameters);

    /// <summary>
    /// Waits like the unforced calls, but skips the check of the state once its turn comes.
    /// </summary>
    public void StartForce(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Start, true, result, time, parameters);
    public void StopForce(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Stop, true, result, time, parameters);
    public void PauseForce(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Pause, true, result, time, parameters);
    public void ResumeForce(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Resume, true, result, time, parameters);
}
