using System.Text;
using System.Text.RegularExpressions;

namespace Nimbrel.Engine;

public enum LogLevel { Info, Warning, Error, Exception }

public sealed partial record LogEntry(LogLevel Level, string Text, EngineObject? Context, Exception? Error)
{
    /// <summary>The text without the colour tags that some messages contain for display in the game.</summary>
    public string PlainText => Text.Contains("<color") ? ColorMarks().Replace(Text, "") : Text;

    /// <summary>Returns the entry as a line for the console and the log file.</summary>
    public override string ToString()
    {
        var context = Context switch
        {
            SceneObject x => $" [{x.Name}]",
            Component { HasObject: true } c => $" [{c.Name}: {c.GetType().Name}]",
            Component c => $" [{c.GetType().Name}]",
            _ => "",
        };
        return $"{Level.ToString().ToLowerInvariant()}{context}: {PlainText}";
    }

    [GeneratedRegex("</?color[^>]*>")]
    private static partial Regex ColorMarks();
}

/// <summary>The game's log. Nothing is written to a file before <see cref="OpenFile"/> is called.</summary>
public static class Log
{
    private const long MaxFileBytes = 2 << 20;
    private static readonly Lock Gate = new();
    private static FileStream? file;
    private static string? filePath;
    private static bool hasReportedFailure;

    /// <summary>Raised for every entry, on the thread that wrote it.</summary>
    public static event Action<LogEntry>? Written;

    public static bool ToConsole { get; set; } = true;

    /// <summary>Minimum level of the entries on the console. Less important ones are only written to the file.</summary>
    public static LogLevel MinConsoleLevel { get; set; } = LogLevel.Info;

    public static void Info(string text, EngineObject? context = null) => Write(new(LogLevel.Info, text, context, null));
    public static void Warning(string text, EngineObject? context = null) => Write(new(LogLevel.Warning, text, context, null));
    public static void Error(string text, EngineObject? context = null) => Write(new(LogLevel.Error, text, context, null));
    public static void Exception(Exception error, EngineObject? context = null) => Write(new(LogLevel.Exception, error.ToString(), context, error));

    /// <summary>Also writes new entries to a file. An existing file is kept with the extension ".old".</summary>
    public static void OpenFile(string path)
    {
        lock (Gate)
        {
            CloseFile(permanently: true);
            (filePath, hasReportedFailure) = (path, false);
        }
    }

    public static void CloseFile()
    {
        lock (Gate) CloseFile(permanently: true);
    }

    private static void StartFile()
    {
        if (File.Exists(filePath)) File.Move(filePath, filePath + ".old", overwrite: true);
        // Without a buffer, every entry is written immediately, and a failed write does not affect other entries.
        file = new FileStream(filePath!, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);
    }

    private static void Write(LogEntry entry)
    {
        lock (Gate)
        {
            if (ToConsole && entry.Level >= MinConsoleLevel) (entry.Level >= LogLevel.Error ? Console.Error : Console.Out).WriteLine(entry);
            if (filePath is not null) WriteToFile(entry);
        }
        Written?.Invoke(entry);
    }

    private static void WriteToFile(LogEntry entry)
    {
        try
        {
            if (file is null) StartFile();
            file!.Write(Encoding.UTF8.GetBytes($"{DateTime.Now:HH:mm:ss.fff} {entry}{Environment.NewLine}"));
            if (file.Length > MaxFileBytes) CloseFile(permanently: false);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // A full disk must not stop the game. Writing is tried again with the next entry.
            if (!hasReportedFailure) Console.Error.WriteLine($"Cannot write to {filePath}, so its entries are only on the console: {error.Message}");
            hasReportedFailure = true;
        }
    }

    private static void CloseFile(bool permanently)
    {
        file?.Dispose();
        file = null;
        if (permanently) filePath = null;
    }
}
