/*
 * Gives scene components the same four transitions as ObjectEngine, but reports each outcome
 * through a token. The public methods hand their call to an EngineCore, which holds the state and
 * times, makes calls wait while a transition is under way, and calls back into Execute, which
 * picks the step that the subclass overrides. The token is answered after the step and after the
 * calls that waited for it.
 */
namespace Vantoria.Battle;

/// <summary>An engine on a scene object that answers through tokens, and refuses no call for coming at a busy moment.</summary>
public abstract class ObjectEngineAsync : Component
{
    private readonly EngineCore core;

    /// <summary>
    /// Passes this component along as the context for the core's log entries. Execute is not called
    /// here, so no overridden step runs before the subclass is constructed.
    /// </summary>
    protected ObjectEngineAsync() => core = new EngineCore(Execute, this);

    public EngineState State
    {
        get => core.State;
        // Changes the state without running a step, checking a rule or storing a time.
        set => core.State = value;
    }

    public bool IsRunning => core.State == EngineState.Running;
    public float currentTime => core.currentTime;
    public float lastStartTime => core.lastStartTime;
    public float lastStopTime => core.lastStopTime;
    public float lastPauseTime => core.lastPauseTime;
    public float lastResumeTime => core.lastResumeTime;

    /// <summary>
    /// Unless overridden, these bypass the core: the answer is false at once, even during a
    /// transition, and the state stays as it is.
    /// </summary>
    public virtual void StartEngine(WaitToken<bool>? result) => Refuse("StartEngine", result);
    public virtual void StopEngine(WaitToken<bool>? result) => Refuse("StopEngine", result);
    public virtual void PauseEngine(WaitToken<bool>? result) => Refuse("PauseEngine", result);
    public virtual void ResumeEngine(WaitToken<bool>? result) => Refuse("ResumeEngine", result);

    /// <summary>
    /// Return false to refuse; the core then restores the old state. It does the same if a step
    /// throws, after logging the exception, and the token gets false.
    /// </summary>
    protected virtual bool ExecuteStartEngine(EngineParameters parameters) => NotImplemented("ExecuteStart");
    protected virtual bool ExecuteStopEngine(EngineParameters parameters) => NotImplemented("ExecuteStop");
    protected virtual bool ExecutePauseEngine(EngineParameters parameters) => NotImplemented("ExecutePause");
    protected virtual bool ExecuteResumeEngine(EngineParameters parameters) => NotImplemented("ExecuteResume");

    /// <summary>
    /// The state is checked when the call's turn comes, but the stored time is the one given here.
    /// A null token drops the result.
    /// </summary>
    public void StartEngine(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Start, false, result, time, parameters);
    public void StopEngine(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Stop, false, result, time, parameters);
    public void PauseEngine(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Pause, false, result, time, parameters);
    public void ResumeEngine(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Resume, false, result, time, parameters);

    /// <summary>
    /// Skips the check of the state, but still waits for a transition under way.
    /// </summary>
    public void StartEngineForce(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Start, true, result, time, parameters);
    public void StopEngineForce(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Stop, true, result, time, parameters);
    public void PauseEngineForce(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Pause, true, result, time, parameters);
    public void ResumeEngineForce(WaitToken<bool>? result, float time, EngineParameters parameters) => core.CallAsync(EngineProgressType.Resume, true, result, time, parameters);

    private bool Execute(EngineProgressType kind, EngineParameters parameters) => kind switch
    {
        EngineProgressType.Start => ExecuteStartEngine(parameters),
        EngineProgressType.Stop => ExecuteStopEngine(parameters),
        EngineProgressType.Pause => ExecutePauseEngine(parameters),
        _ => ExecuteResumeEngine(parameters),
    };

    private void Refuse(string step, WaitToken<bool>? result)
    {
        var answer = NotImplemented(step);
        // The token is answered even here, so that a caller waiting on it is not left hanging.
        result?.SetResult(answer);
    }

    private bool NotImplemented(string step)
    {
        Log.Error($"Not Implemented {step} for engine!", this);
        return false;
    }
}
