namespace Vantoria.Battle;

/// <summary>Base class for a unit's movement, with events for its start, end and pauses.</summary>
public abstract class ObjectMovement : ObjectEngine
{
    /// <summary>Transform that the subclass moves. By default, the transform of its own object.</summary>
    public Transform ownerTransform
    {
        get => field ?? Transform;
        set;
    }

    /// <summary>True to start the movement automatically, after its start delay.</summary>
    public bool autoStart;

    public Listeners onMoveStart { get; set; } = [];
    public Listeners onMoveStartOnce { get; set; } = [];

    /// <summary>Called with true if the movement ran to its end, false if it was interrupted.</summary>
    public Listeners<bool> onMoveEnd { get; set; } = [];
    public Listeners<bool> onMoveEndOnce { get; set; } = [];
    public Listeners onMovePause { get; set; } = [];
    public Listeners onMovePauseOnce { get; set; } = [];
    public Listeners onMoveResume { get; set; } = [];
    public Listeners onMoveResumeOnce { get; set; } = [];

    public bool StartMove(bool useDelayStart) => StartEngine(Time.Now, new EngineParameters(useDelayStart));

    /// <summary>Ends the movement. Returns false and does nothing if the movement is just starting or has already ended.</summary>
    public bool EndMove(bool isComplete) => StopEngine(Time.Now, new EngineParameters(isComplete));

    public bool PauseMove() => PauseEngine(Time.Now, EngineParameters.None);

    public bool ResumeMove() => ResumeEngine(Time.Now, EngineParameters.None);

    protected abstract bool ExecuteStartMove(bool useDelayStart);

    protected virtual bool ExecuteEndMove(bool isComplete)
    {
        StopAllRoutines();
        return true;
    }

    protected virtual bool ExecutePauseMove()
    {
        Log.Error("Not Implemented ExecutePauseMove", this);
        return false;
    }

    protected virtual bool ExecuteResumeMove()
    {
        Log.Error("Not Implemented ExecuteResumeMove", this);
        return false;
    }

    protected override void OnStart()
    {
        if (autoStart) StartMove(true);
    }

    protected override bool ExecuteStartEngine(EngineParameters parameters) => ExecuteStartMove(parameters.Flag);
    protected override bool ExecuteStopEngine(EngineParameters parameters) => ExecuteEndMove(parameters.Flag);
    protected override bool ExecutePauseEngine(EngineParameters parameters) => ExecutePauseMove();
    protected override bool ExecuteResumeEngine(EngineParameters parameters) => ExecuteResumeMove();

    protected override void OnEngineStart(EngineParameters parameters) => EventsOnce.Raise(onMoveStart, onMoveStartOnce);
    protected override void OnEngineStop(EngineParameters parameters) => EventsOnce.Raise(onMoveEnd, onMoveEndOnce, parameters.Flag);
    protected override void OnEnginePause(EngineParameters parameters) => EventsOnce.Raise(onMovePause, onMovePauseOnce);
    protected override void OnEngineResume(EngineParameters parameters) => EventsOnce.Raise(onMoveResume, onMoveResumeOnce);
}
