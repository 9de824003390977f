namespace Vantoria.Battle;

/// <summary>Does the work of a transition; false refuses it.</summary>
public delegate bool EngineStep(EngineParameters parameters);

/// <summary>
/// States, times and transitions of the engines that are no <see cref="ObjectEngine"/>. A step that refuses or fails puts the old state back;
/// calls that wait for the end of a transition run right after it, in the order they came.
/// </summary>
public sealed class EngineCore(Func<EngineProgressType, EngineParameters, bool> execute, EngineObject? context = null)
{
    private List<Action>? calledWhileBusy;

    public EngineState State { get; set; } = EngineState.Null;
    public EngineProgressType anotherProgress { get; private set; } = EngineProgressType.Null;
    public float currentTime { get; private set; }
    public float lastStartTime { get; private set; } = ObjectEngine.Never;
    public float lastStopTime { get; private set; } = ObjectEngine.Never;
    public float lastPauseTime { get; private set; } = ObjectEngine.Never;
    public float lastResumeTime { get; private set; } = ObjectEngine.Never;

    public bool IsBusy => anotherProgress != EngineProgressType.Null;

    /// <summary>Runs a transition, unless another one is under way or the state does not fit.</summary>
    public bool Call(EngineProgressType kind, bool forced, float time, EngineParameters parameters)
    {
        var refusal = IsBusy ? EngineRules.RefusalInProgress(kind, forced, anotherProgress)
            : forced ? null
            : kind == EngineProgressType.Stop && State == EngineState.Stopping ? "Cannot stop when stopped!"
            : EngineRules.RefusalOf(kind, State);
        if (refusal is null) return Run(kind, time, parameters);
        Log.Error(refusal, context);
        return false;
    }

    /// <summary>Calls at once, or right after the transition that is under way.</summary>
    public void Queue(Action call)
    {
        if (IsBusy) (calledWhileBusy ??= []).Add(call);
        else call();
    }

    /// <summary>As <see cref="Call"/>, but it waits while another transition is under way, and the result comes through the token.</summary>
    public void CallAsync(EngineProgressType kind, bool forced, WaitToken<bool>? resultToken, float time, EngineParameters parameters) => Queue(() =>
    {
        var result = Call(kind, forced, time, parameters);
        resultToken?.SetResult(result);
    });

    private bool Run(EngineProgressType kind, float time, EngineParameters parameters)
    {
        var before = State;
        State = EngineRules.StateAfter(kind);
        currentTime = time;
        anotherProgress = kind;
        var done = false;
        try
        {
            done = execute(kind, parameters);
        }
        catch (Exception error)
        {
            Log.Exception(error, context);
        }
        anotherProgress = EngineProgressType.Null;
        if (done) Remember(kind, time);
        else State = before;

        var calls = calledWhileBusy;
        calledWhileBusy = null;
        calls?.ForEach(static call => call());
        return done;
    }

    private void Remember(EngineProgressType kind, float time)
    {
        switch (kind)
        {
            case EngineProgressType.Start: lastStartTime = time; break;
            case EngineProgressType.Stop: lastStopTime = time; break;
            case EngineProgressType.Pause: lastPauseTime = time; break;
            default: lastResumeTime = time; break;
        }
    }
}
