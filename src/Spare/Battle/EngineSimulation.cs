using Kind = Vantoria.Battle.EngineProgressType;

namespace Vantoria.Battle;

/// <summary>Callback that starts, stops, pauses or resumes a <see cref="SimulatedEngine"/>. Returns false if that failed.</summary>
public delegate bool EngineStep(EngineParameters parameters);

/// <summary>A state machine like <see cref="ObjectEngine"/>, but not a component. Failed transitions restore the previous state.</summary>
public abstract class SimulatedEngine
{
    private List<Action>? queuedCalls;

    public EngineStep? executeStartFunc { get; init; }
    public EngineStep? executeStopFunc { get; init; }
    public EngineStep? executePauseFunc { get; init; }
    public EngineStep? executeResumeFunc { get; init; }

    public EngineState State { get; set; } = EngineState.Null;
    public Kind anotherProgress { get; private set; } = Kind.Null;
    public float currentTime { get; private set; }
    public float lastStartTime { get; private set; } = ObjectEngine.Never;
    public float lastStopTime { get; private set; } = ObjectEngine.Never;
    public float lastPauseTime { get; private set; } = ObjectEngine.Never;
    public float lastResumeTime { get; private set; } = ObjectEngine.Never;

    public bool IsRunning => State == EngineState.Running;

    private bool IsBusy => anotherProgress != Kind.Null;

    /// <summary>Starts, stops, pauses or resumes the engine. Returns false if that is impossible or fails.</summary>
    protected bool Call(Kind kind, bool forced, float time, EngineParameters parameters)
    {
        var error = IsBusy ? EngineRules.GetBusyMessage(kind, forced, anotherProgress)
            : forced ? null
            : kind == Kind.Stop && State == EngineState.Stopping ? "Cannot stop when stopped!"
            : EngineRules.GetRefusalReason(kind, State);
        if (error is null) return Run(kind, time, parameters);
        Log.Error(error);
        return false;
    }

    /// <summary>Runs the call immediately or, if a transition is in progress, right after it.</summary>
    protected void Queue(Action call)
    {
        if (IsBusy) (queuedCalls ??= []).Add(call);
        else call();
    }

    private bool Run(Kind kind, float time, EngineParameters parameters)
    {
        var previousState = State;
        State = EngineRules.GetStateAfter(kind);
        currentTime = time;
        anotherProgress = kind;
        var succeeded = false;
        try
        {
            succeeded = Execute(kind, parameters);
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
        anotherProgress = Kind.Null;
        if (succeeded) SaveTransitionTime(kind, time);
        else State = previousState;

        var calls = queuedCalls;
        queuedCalls = null;
        calls?.ForEach(static call => call());
        return succeeded;
    }

    private bool Execute(Kind kind, EngineParameters parameters)
    {
        var step = kind switch
        {
            Kind.Start => executeStartFunc,
            Kind.Stop => executeStopFunc,
            Kind.Pause => executePauseFunc,
            _ => executeResumeFunc,
        };
        if (step is not null) return step(parameters);
        Log.Error($"Undeclared Execute{kind} function for engine!");
        return false;
    }

    private void SaveTransitionTime(Kind kind, float time)
    {
        switch (kind)
        {
            case Kind.Start: lastStartTime = time; break;
            case Kind.Stop: lastStopTime = time; break;
            case Kind.Pause: lastPauseTime = time; break;
            default: lastResumeTime = time; break;
        }
    }
}

/// <summary>
/// A <see cref="SimulatedEngine"/> whose methods return true if the call succeeded. For wait tokens, use <see cref="EngineAsyncSimulation"/>.
/// </summary>
public sealed class EngineSimulation : SimulatedEngine
{
    public EngineSimulation() { }

    public EngineSimulation(EngineStep start, EngineStep stop, EngineStep? pause = null, EngineStep? resume = null) =>
        (executeStartFunc, executeStopFunc, executePauseFunc, executeResumeFunc) = (start, stop, pause, resume);

    public bool Start(float time, EngineParameters parameters) => Call(Kind.Start, false, time, parameters);
    public bool Stop(float time, EngineParameters parameters) => Call(Kind.Stop, false, time, parameters);
    public bool Pause(float time, EngineParameters parameters) => Call(Kind.Pause, false, time, parameters);
    public bool Resume(float time, EngineParameters parameters) => Call(Kind.Resume, false, time, parameters);

    public bool StartForce(float time, EngineParameters parameters) => Call(Kind.Start, true, time, parameters);
    public bool StopForce(float time, EngineParameters parameters) => Call(Kind.Stop, true, time, parameters);
    public bool PauseForce(float time, EngineParameters parameters) => Call(Kind.Pause, true, time, parameters);
    public bool ResumeForce(float time, EngineParameters parameters) => Call(Kind.Resume, true, time, parameters);

    public void QueueStart(float time, EngineParameters parameters) => Queue(() => Start(time, parameters));
    public void QueueStop(float time, EngineParameters parameters) => Queue(() => Stop(time, parameters));
    public void QueuePause(float time, EngineParameters parameters) => Queue(() => Pause(time, parameters));
    public void QueueResume(float time, EngineParameters parameters) => Queue(() => Resume(time, parameters));

    public void QueueStartForce(float time, EngineParameters parameters) => Queue(() => StartForce(time, parameters));
    public void QueueStopForce(float time, EngineParameters parameters) => Queue(() => StopForce(time, parameters));
    public void QueuePauseForce(float time, EngineParameters parameters) => Queue(() => PauseForce(time, parameters));
    public void QueueResumeForce(float time, EngineParameters parameters) => Queue(() => ResumeForce(time, parameters));
}

/// <summary>A <see cref="SimulatedEngine"/> that queues calls, and reports their results through a <see cref="WaitToken{T}"/>.</summary>
public sealed class EngineAsyncSimulation : SimulatedEngine
{
    public EngineAsyncSimulation() { }

    public EngineAsyncSimulation(EngineStep start, EngineStep stop, EngineStep? pause = null, EngineStep? resume = null) =>
        (executeStartFunc, executeStopFunc, executePauseFunc, executeResumeFunc) = (start, stop, pause, resume);

    public void Start(WaitToken<bool>? result, float time, EngineParameters parameters) => Enqueue(result, Kind.Start, false, time, parameters);
    public void Stop(WaitToken<bool>? result, float time, EngineParameters parameters) => Enqueue(result, Kind.Stop, false, time, parameters);
    public void Pause(WaitToken<bool>? result, float time, EngineParameters parameters) => Enqueue(result, Kind.Pause, false, time, parameters);
    public void Resume(WaitToken<bool>? result, float time, EngineParameters parameters) => Enqueue(result, Kind.Resume, false, time, parameters);

    public void StartForce(WaitToken<bool>? result, float time, EngineParameters parameters) => Enqueue(result, Kind.Start, true, time, parameters);
    public void StopForce(WaitToken<bool>? result, float time, EngineParameters parameters) => Enqueue(result, Kind.Stop, true, time, parameters);
    public void PauseForce(WaitToken<bool>? result, float time, EngineParameters parameters) => Enqueue(result, Kind.Pause, true, time, parameters);
    public void ResumeForce(WaitToken<bool>? result, float time, EngineParameters parameters) => Enqueue(result, Kind.Resume, true, time, parameters);

    private void Enqueue(WaitToken<bool>? token, Kind kind, bool forced, float time, EngineParameters parameters) => Queue(() =>
    {
        var result = Call(kind, forced, time, parameters);
        token?.SetResult(result);
    });
}
