/*
 * Drives components through start, stop, pause and resume, one transition at a time. The public
 * methods lead through Call, which checks for a transition under way and for a fitting state, to
 * Run, which sets the new state, calls the subclass's Execute step and, if that agrees, stores the
 * time and calls the matching OnEngine hook. Queue methods put their call in a list while a
 * transition is under way, and Run works through that list at its end. Callers supply the time; it
 * is stored as given.
 */
using System.Collections;

namespace Vantoria.Battle;

/// <summary>
/// A state is set when its transition begins and stays after it, so Stopping also stands for an
/// engine that has long stopped.
/// </summary>
public enum EngineState
{
    /// <summary>
    /// State before the first transition. The default value of this enum is 0, which is Running, so
    /// a field must be set to Null explicitly.
    /// </summary>
    Null = -1,
    Running = 0,
    Pausing = 1,
    Stopping = 2,
}

/// <summary>State transition of an <see cref="ObjectEngine"/>. The value Null means that no transition is in progress.</summary>
public enum EngineProgressType
{
    /// <summary>
    /// As 0 is Start, a field left at its default would look like a start under way.
    /// </summary>
    Null = -1,
    Start = 0,
    Stop = 1,
    Pause = 2,
    Resume = 3,
}

/// <summary>Arguments of a state transition. <see cref="ObjectEngine"/> does not use them itself, but passes them to its subclass.</summary>
public readonly record struct EngineParameters(bool Flag = false, float Number = 0f)
{
    public static EngineParameters None => default;
}

/// <summary>Base class for guns, boosters, attacks and movements. They can be started, stopped and paused.</summary>
public abstract class ObjectEngine : Component
{
    /// <summary>Time stored for a transition that has not happened yet.</summary>
    public const float Never = float.MinValue;

    /// <summary>
    /// Keeps the arguments of a call that has to wait. Its state check is left until it runs,
    /// because the transition under way may change the state.
    /// </summary>
    private readonly record struct DeferredCall(EngineProgressType Kind, bool Forced, float Time, EngineParameters Parameters);

    /// <summary>
    /// Anything but Null makes Call refuse and Queue defer. It must start as Null, or the engine
    /// would refuse its first call as busy.
    /// </summary>
    private EngineProgressType anotherProgress = EngineProgressType.Null;
    /// <summary>
    /// Null while no call waits. Once its calls have run, the emptied list moves to spareList for
    /// reuse, which saves an allocation the next time.
    /// </summary>
    private List<DeferredCall>? deferredCalls;
    private List<DeferredCall>? spareList;

    protected EngineState engineState = EngineState.Null;
    /// <summary>
    /// Time given to the latest transition that began, even if its step refused. This class does
    /// not advance it between transitions.
    /// </summary>
    protected float currentTime;

    /// <summary>
    /// These times are stored only once the step has agreed, just before the hook runs. Until then,
    /// the time elapsed since Never comes out at about 3.4e38, so it exceeds any ordinary duration.
    /// </summary>
    public float lastEngineStartTime = Never;
    public float lastEngineStopTime = Never;
    public float lastEnginePauseTime = Never;
    public float lastEngineResumeTime = Never;

    /// <summary>State of this component. A subclass can report another component's state instead.</summary>
    public virtual EngineState EngineState => engineState;

    /// <summary>
    /// Reads the field, not the virtual property, so it stays about this component even if a
    /// subclass reports another state. It is already true while ExecuteStartEngine runs.
    /// </summary>
    public bool IsRunning => engineState == EngineState.Running;

    /// <summary>
    /// These overloads change nothing unless a subclass overrides them, for example to choose the
    /// time and parameters and call the overloads below.
    /// </summary>
    public virtual bool StartEngine() => NotImplemented("StartEngine");
    public virtual bool StopEngine() => NotImplemented("StopEngine");
    public virtual bool PauseEngine() => NotImplemented("PauseEngine");
    public virtual bool ResumeEngine() => NotImplemented("ResumeEngine");

    // Return false to refuse the transition and restore the previous state.
    protected virtual bool ExecuteStartEngine(EngineParameters parameters) => NotImplemented("ExecuteStart");
    /// <summary>
    /// A step that the subclass does not override is refused: a running engine without
    /// ExecutePauseEngine turns to Pausing, gets false and is Running again.
    /// </summary>
    protected virtual bool ExecuteStopEngine(EngineParameters parameters) => NotImplemented("ExecuteStop");
    protected virtual bool ExecutePauseEngine(EngineParameters parameters) => NotImplemented("ExecutePause");
    protected virtual bool ExecuteResumeEngine(EngineParameters parameters) => NotImplemented("ExecuteResume");

    /// <summary>
    /// The hooks run while the transition still counts as under way. A hook, or a listener it
    /// calls, that wants another transition must use a Queue method, as a direct call would be
    /// refused.
    /// </summary>
    protected virtual void OnEngineStart(EngineParameters parameters) { }
    protected virtual void OnEngineStop(EngineParameters parameters) { }
    protected virtual void OnEnginePause(EngineParameters parameters) { }
    protected virtual void OnEngineResume(EngineParameters parameters) { }

    /// <summary>
    /// Returns false if another transition is under way, the state does not fit or the step
    /// refuses.
    /// </summary>
    public bool StartEngine(float time, EngineParameters parameters) => Call(EngineProgressType.Start, false, time, parameters);
    public bool StopEngine(float time, EngineParameters parameters) => Call(EngineProgressType.Stop, false, time, parameters);
    public bool PauseEngine(float time, EngineParameters parameters) => Call(EngineProgressType.Pause, false, time, parameters);
    public bool ResumeEngine(float time, EngineParameters parameters) => Call(EngineProgressType.Resume, false, time, parameters);

    /// <summary>
    /// Forcing skips only the check of the state, so a stopped engine can run its stop step again.
    /// It does not get past a transition that is under way.
    /// </summary>
    public bool StartEngineForce(float time, EngineParameters parameters) => Call(EngineProgressType.Start, true, time, parameters);
    public bool StopEngineForce(float time, EngineParameters parameters) => Call(EngineProgressType.Stop, true, time, parameters);
    public bool PauseEngineForce(float time, EngineParameters parameters) => Call(EngineProgressType.Pause, true, time, parameters);
    public bool ResumeEngineForce(float time, EngineParameters parameters) => Call(EngineProgressType.Resume, true, time, parameters);

    // While a transition is running, calls to the methods above are refused, whereas calls to the Queue methods wait until it is over.
    public void QueueStartEngine(float time, EngineParameters parameters) => Queue(EngineProgressType.Start, false, time, parameters);
    /// <summary>
    /// Runs at once if no transition is under way. The result is dropped either way, so a refusal
    /// shows only in the log, if at all.
    /// </summary>
    public void QueueStopEngine(float time, EngineParameters parameters) => Queue(EngineProgressType.Stop, false, time, parameters);
    public void QueuePauseEngine(float time, EngineParameters parameters) => Queue(EngineProgressType.Pause, false, time, parameters);
    public void QueueResumeEngine(float time, EngineParameters parameters) => Queue(EngineProgressType.Resume, false, time, parameters);

    public void QueueStartEngineForce(float time, EngineParameters parameters) => Queue(EngineProgressType.Start, true, time, parameters);
    public void QueueStopEngineForce(float time, EngineParameters parameters) => Queue(EngineProgressType.Stop, true, time, parameters);
    public void QueuePauseEngineForce(float time, EngineParameters parameters) => Queue(EngineProgressType.Pause, true, time, parameters);
    public void QueueResumeEngineForce(float time, EngineParameters parameters) => Queue(EngineProgressType.Resume, true, time, parameters);

    /// <summary>Runs a coroutine, then a callback. The callback runs even if the coroutine throws an exception.</summary>
    protected IEnumerator RunThen(IEnumerator routine, Action onEnd)
    {
        // C# does not allow yield return inside a try block with a catch. So the inner routine is
        // advanced by hand within the try, and its value is yielded outside it.
        while (true)
        {
            try
            {
                if (!routine.MoveNext()) break;
            }
            catch (Exception error)
            {
                Log.Exception(error, this);
                break;
            }
            // Hands waits such as WaitSeconds on to whatever runs this iterator. If that stops
            // advancing it here, onEnd is not called.
            yield return routine.Current;
        }
        onEnd();
    }

    private bool NotImplemented(string step)
    {
        Log.Error($"Not Implemented {step} for engine!", this);
        return false;
    }

    private bool Call(EngineProgressType kind, bool forced, float time, EngineParameters parameters)
    {
        // Comes first and applies to forced calls too, since a nested Run would overwrite the
        // state and the marker that the outer one still relies on.
        if (anotherProgress != EngineProgressType.Null)
        {
            Log.Error(EngineRules.GetBusyMessage(kind, forced, anotherProgress), this);
            return false;
        }
        return (forced || Accepts(kind)) && Run(kind, time, parameters);
    }

    private void Queue(EngineProgressType kind, bool forced, float time, EngineParameters parameters)
    {
        if (anotherProgress == EngineProgressType.Null) Call(kind, forced, time, parameters);
        else (deferredCalls ??= TakeSpareList()).Add(new DeferredCall(kind, forced, time, parameters));
    }

    private bool Accepts(EngineProgressType kind)
    {
        // From Null, each of the four transitions is allowed. Stop gets no refusal reason in any
        // state, so the repeated stop needs its own test below.
        var refusal = EngineRules.GetRefusalReason(kind, engineState);
        if (refusal is not null) Log.Error(refusal, this);
        // Refuse to stop a component twice, but do not log this as an error.
        return refusal is null && !(kind == EngineProgressType.Stop && engineState == EngineState.Stopping);
    }

    private bool Run(EngineProgressType kind, float time, EngineParameters parameters)
    {
        var before = engineState;
        // Set before the step runs, so that the step and the hook already see the new state.
        engineState = EngineRules.GetStateAfter(kind);
        currentTime = time;
        anotherProgress = kind;
        var done = false;
        try
        {
            done = Execute(kind, parameters);
            if (done) Succeed(kind, time, parameters);
            else engineState = before;
        }
        catch (Exception error)
        {
            Log.Exception(error, this);
        }
        // Must be cleared before the deferred calls run, or Call would refuse them as busy.
        anotherProgress = EngineProgressType.Null;
        // Deferred calls run even if the step refused. They can change the state before Run
        // returns: if a stop was queued during a start, StartEngine returns true while the engine
        // is already Stopping.
        RunDeferredCalls();
        return done;
    }

    private bool Execute(EngineProgressType kind, EngineParameters parameters) => kind switch
    {
        EngineProgressType.Start => ExecuteStartEngine(parameters),
        EngineProgressType.Stop => ExecuteStopEngine(parameters),
        EngineProgressType.Pause => ExecutePauseEngine(parameters),
        _ => ExecuteResumeEngine(parameters),
    };

    private void Succeed(EngineProgressType kind, float time, EngineParameters parameters)
    {
        // The time is stored before the hook is called, so that listeners read the new value.
        switch (kind)
        {
            case EngineProgressType.Start:
                lastEngineStartTime = time;
                OnEngineStart(parameters);
                break;
            case EngineProgressType.Stop:
                lastEngineStopTime = time;
                OnEngineStop(parameters);
                break;
            case EngineProgressType.Pause:
                lastEnginePauseTime = time;
                OnEnginePause(parameters);
                break;
            default:
                lastEngineResumeTime = time;
                OnEngineResume(parameters);
                break;
        }
    }

    private void RunDeferredCalls()
    {
        if (deferredCalls is not { } calls) return;
        // The calls below may defer further calls, which need a new list.
        deferredCalls = null;
        // Each call finishes with its own deferred calls before the next one starts. If A and B
        // wait and A defers C, the order is A, C, B.
        for (var i = 0; i < calls.Count; i++) Call(calls[i].Kind, calls[i].Forced, calls[i].Time, calls[i].Parameters);
        calls.Clear();
        // Kept only after the loop, so that no call deferred meanwhile is added to the list being
        // read.
        spareList = calls;
    }

    private List<DeferredCall> TakeSpareList()
    {
        var list = spareList ?? new List<DeferredCall>(1);
        // The list must not stay available as the spare while in use, or a later deferral could
        // add to it while RunDeferredCalls reads it.
        spareList = null;
        return list;
    }
}
