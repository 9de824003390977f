namespace Vantoria.Battle;

/// <summary>Base class for a unit's attack, with events for its start and end.</summary>
public abstract class ObjectCombat : ObjectEngine
{
    /// <summary>True to start the combat automatically, after its start delay.</summary>
    public bool autoStart;

    public Listeners onCombatStart { get; set; } = [];
    public Listeners onCombatStartOnce { get; set; } = [];

    /// <summary>Called with true if the attack ran to its end, false if it was interrupted.</summary>
    public Listeners<bool> onCombatEnd { get; set; } = [];
    public Listeners<bool> onCombatEndOnce { get; set; } = [];

    public bool StartCombat(bool useDelayStart) => StartEngine(Time.Now, new EngineParameters(useDelayStart));

    /// <summary>Ends the attack. If it is still starting, it ends as soon as it has started.</summary>
    public void EndCombat(bool isComplete) => QueueStopEngine(Time.Now, new EngineParameters(isComplete));

    public void PauseCombat() => PauseEngine(Time.Now, EngineParameters.None);

    public void ResumeCombat() => ResumeEngine(Time.Now, EngineParameters.None);

    protected abstract void ExecuteStartCombat(bool useDelayStart);

    protected virtual void ExecuteEndCombat(bool isComplete) { }

    // Subclasses that can be paused must override these two methods.
    protected virtual void ExecutePauseCombat() => Log.Error("Chưa code pause combat đâu!!!", this);

    protected virtual void ExecuteResumeCombat() => Log.Error("Chưa code resume combat đâu!!!", this);

    protected override void OnStart()
    {
        if (autoStart) StartCombat(true);
    }

    protected override bool ExecuteStartEngine(EngineParameters parameters)
    {
        ExecuteStartCombat(parameters.Flag);
        return true;
    }

    protected override bool ExecuteStopEngine(EngineParameters parameters)
    {
        ExecuteEndCombat(parameters.Flag);
        return true;
    }

    protected override bool ExecutePauseEngine(EngineParameters parameters)
    {
        ExecutePauseCombat();
        return true;
    }

    protected override bool ExecuteResumeEngine(EngineParameters parameters)
    {
        ExecuteResumeCombat();
        return true;
    }

    protected override void OnEngineStart(EngineParameters parameters) => EventsOnce.Raise(onCombatStart, onCombatStartOnce);

    protected override void OnEngineStop(EngineParameters parameters) => EventsOnce.Raise(onCombatEnd, onCombatEndOnce, parameters.Flag);
}

/// <summary>Calls an event's permanent listeners, then its one-time listeners, and removes the latter.</summary>
internal static class EventsOnce
{
    public static void Raise(Listeners always, Listeners once)
    {
        always.Invoke();
        once.Invoke();
        once.RemoveAllListeners();
    }

    public static void Raise<T>(Listeners<T> always, Listeners<T> once, T value)
    {
        always.Invoke(value);
        once.Invoke(value);
        once.RemoveAllListeners();
    }
}
