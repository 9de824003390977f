namespace Vantoria.Battle;

/// <summary>Rules for the state transitions of an <see cref="ObjectEngine"/>.</summary>
internal static class EngineRules
{
    public static EngineState GetStateAfter(EngineProgressType kind) => kind switch
    {
        EngineProgressType.Stop => EngineState.Stopping,
        EngineProgressType.Pause => EngineState.Pausing,
        _ => EngineState.Running,
    };

    /// <summary>Returns why a transition is not allowed in the given state, or null if it is allowed.</summary>
    public static string? GetRefusalReason(EngineProgressType kind, EngineState state) => kind switch
    {
        EngineProgressType.Start when state is not (EngineState.Null or EngineState.Stopping) => "Cannot start when started!",
        EngineProgressType.Pause when state is not (EngineState.Null or EngineState.Running) => "Cannot pause when not running!",
        EngineProgressType.Resume when state is not (EngineState.Null or EngineState.Pausing) => "Cannot resume when not pausing!",
        _ => null,
    };

    public static string GetBusyMessage(EngineProgressType kind, bool forced, EngineProgressType under) =>
        $"Cannot {kind.ToString().ToLowerInvariant()}{(forced ? " force" : "")} because is in progress: {under}";
}
