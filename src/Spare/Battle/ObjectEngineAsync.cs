namespace Vantoria.Battle;

/// <summary>Like <see cref="ObjectEngine"/>, but queues calls and reports their results through a <see cref="WaitToken{T}"/>.</summary>
public abstract class ObjectEngineAsync : Component
{
    private readonly EngineAsyncSimulation engine;

    protected ObjectEngineAsync() => engine = new EngineAsyncSimulation
    {
        executeStartFunc = x => ExecuteStartEngine(x),
        executeStopFunc = x => ExecuteStopEngine(x),
        executePauseFunc = x => ExecutePauseEngine(x),
        executeResumeFunc = x => ExecuteResumeEngine(x),
    };

    public EngineState State
    {
        get => engine.State;
        set => engine.State = value;
    }

    public bool IsRunning => engine.IsRunning;
    public float currentTime => engine.currentTime;
    public float lastStartTime => engine.lastStartTime;
    public float lastStopTime => engine.lastStopTime;
    public float lastPauseTime => engine.lastPauseTime;
    public float lastResumeTime => engine.lastResumeTime;

    public virtual void StartEngine(WaitToken<bool>? result) => RejectCall("StartEngine", result);
    public virtual void StopEngine(WaitToken<bool>? result) => RejectCall("StopEngine", result);
    public virtual void PauseEngine(WaitToken<bool>? result) => RejectCall("PauseEngine", result);
    public virtual void ResumeEngine(WaitToken<bool>? result) => RejectCall("ResumeEngine", result);

    protected virtual bool ExecuteStartEngine(EngineParameters parameters) => NotImplemented("ExecuteStart");
    protected virtual bool ExecuteStopEngine(EngineParameters parameters) => NotImplemented("ExecuteStop");
    protected virtual bool ExecutePauseEngine(EngineParameters parameters) => NotImplemented("ExecutePause");
    protected virtual bool ExecuteResumeEngine(EngineParameters parameters) => NotImplemented("ExecuteResume");

    public void StartEngine(WaitToken<bool>? result, float time, EngineParameters parameters) => engine.Start(result, time, parameters);
    public void StopEngine(WaitToken<bool>? result, float time, EngineParameters parameters) => engine.Stop(result, time, parameters);
    public void PauseEngine(WaitToken<bool>? result, float time, EngineParameters parameters) => engine.Pause(result, time, parameters);
    public void ResumeEngine(WaitToken<bool>? result, float time, EngineParameters parameters) => engine.Resume(result, time, parameters);

    public void StartEngineForce(WaitToken<bool>? result, float time, EngineParameters parameters) => engine.StartForce(result, time, parameters);
    public void StopEngineForce(WaitToken<bool>? result, float time, EngineParameters parameters) => engine.StopForce(result, time, parameters);
    public void PauseEngineForce(WaitToken<bool>? result, float time, EngineParameters parameters) => engine.PauseForce(result, time, parameters);
    public void ResumeEngineForce(WaitToken<bool>? result, float time, EngineParameters parameters) => engine.ResumeForce(result, time, parameters);

    private void RejectCall(string step, WaitToken<bool>? result)
    {
        var succeeded = NotImplemented(step);
        result?.SetResult(succeeded);
    }

    private bool NotImplemented(string step)
    {
        Log.Error($"Not Implemented {step} for engine!", this);
        return false;
    }
}
