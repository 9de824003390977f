namespace Vantoria.Services;

/// <summary>A service that collects events and user properties.</summary>
public interface ICloudAnalytics
{
    /// <summary>Starts sending events, including those that were logged before this call.</summary>
    void StartCollection();

    void LogEvent(string name, IReadOnlyList<ParameterObject> parameters);

    void SetUserProperty(string name, string value);
}

public enum ProgressionStatus { Started, Completed, Failed }

/// <summary>A service that collects the player's progress through the levels.</summary>
public interface IProgressionAnalytics
{
    /// <summary>Starts the service. Called once, before any progress is logged.</summary>
    void Initialize() { }

    void LogProgression(ProgressionStatus status, string environment, string stage);
}

/// <summary>Stand-in for the analytics services: writes every event to the game's log and sends nothing.</summary>
public sealed class AnalyticsInLog : ICloudAnalytics, IProgressionAnalytics
{
    private readonly Queue<string> queuedLines = new();
    private bool isCollecting;

    public void StartCollection()
    {
        isCollecting = true;
        while (queuedLines.TryDequeue(out var line)) Log.Info(line);
    }

    public void LogEvent(string name, IReadOnlyList<ParameterObject> parameters) => Write($"Event {name} {string.Join(", ", parameters)}".TrimEnd());

    public void SetUserProperty(string name, string value) => Write($"User property {name}={value}");

    public void LogProgression(ProgressionStatus status, string environment, string stage) =>
        Log.Info($"Progression {status.ToString().ToLowerInvariant()} {environment} {stage}");

    private void Write(string line)
    {
        if (isCollecting) Log.Info(line);
        else queuedLines.Enqueue(line);
    }
}
