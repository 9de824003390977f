namespace Vantoria.Services;

/// <summary>Where events and facts about the player are collected.</summary>
public interface ICloudAnalytics
{
    /// <summary>What comes before is kept until then.</summary>
    void StartCollection();

    void LogEvent(string name, IReadOnlyList<ParameterObject> parameters);

    void SetUserProperty(string name, string value);
}

public enum ProgressionStatus { Started, Completed, Failed }

/// <summary>Where the way through the levels is collected.</summary>
public interface IProgressionAnalytics
{
    /// <summary>Comes once, before anything is collected.</summary>
    void Initialize() { }

    void LogProgression(ProgressionStatus status, string environment, string stage);
}

/// <summary>Stands where the services would be: writes every event as a line of the game's log, and sends nothing anywhere.</summary>
public sealed class AnalyticsInLog : ICloudAnalytics, IProgressionAnalytics
{
    private readonly Queue<string> waiting = new();
    private bool isCollecting;

    public void StartCollection()
    {
        isCollecting = true;
        while (waiting.TryDequeue(out var line)) Log.Info(line);
    }

    public void LogEvent(string name, IReadOnlyList<ParameterObject> parameters) => Write($"Event {name} {string.Join(", ", parameters)}".TrimEnd());

    public void SetUserProperty(string name, string value) => Write($"User property {name}={value}");

    public void LogProgression(ProgressionStatus status, string environment, string stage) =>
        Log.Info($"Progression {status.ToString().ToLowerInvariant()} {environment} {stage}");

    private void Write(string line)
    {
        if (isCollecting) Log.Info(line);
        else waiting.Enqueue(line);
    }
}
