using System.Collections.Concurrent;

namespace Vantoria.Gallery;

/// <summary>Shows the last entries of the log in the label on the same object.</summary>
public sealed class LogView : Component
{
    // Log entries arrive on the thread that wrote them, so they are queued until the next update.
    private readonly ConcurrentQueue<string> lines = new();
    private volatile bool hasNewLines;

    public int Lines { get; init; } = 30;

    protected override void OnEnabled() => Log.Written += OnLogWritten;

    protected override void OnDisabled() => Log.Written -= OnLogWritten;

    protected override void OnUpdate()
    {
        if (!hasNewLines) return;
        hasNewLines = false;
        while (lines.Count > Lines) lines.TryDequeue(out _);
        Object.Require<Label>().Text = string.Join('\n', lines);
    }

    private void OnLogWritten(LogEntry entry)
    {
        // Show only the first line. For an exception, that is its message.
        lines.Enqueue(entry.PlainText.Split('\n')[0]);
        hasNewLines = true;
    }
}
