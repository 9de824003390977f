using System.Collections.Concurrent;

namespace Vantoria.Gallery;

/// <summary>Shows the last lines of the log in the label beside it.</summary>
public sealed class LogView : Component
{
    // The log speaks on whatever thread wrote the line.
    private readonly ConcurrentQueue<string> lines = new();
    private volatile bool isNew;

    public int Lines { get; init; } = 30;

    protected override void OnEnabled() => Log.Written += Listen;

    protected override void OnDisabled() => Log.Written -= Listen;

    protected override void OnUpdate()
    {
        if (!isNew) return;
        isNew = false;
        while (lines.Count > Lines) lines.TryDequeue(out _);
        Object.Require<Label>().Text = string.Join('\n', lines);
    }

    private void Listen(LogEntry entry)
    {
        // Of an exception, the first line says what happened.
        lines.Enqueue(entry.PlainText.Split('\n')[0]);
        isNew = true;
    }
}
