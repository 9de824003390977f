using System.Text;
using System.Text.RegularExpressions;

namespace Nimbrel.Engine;

public enum LogLevel { Info, Warning, Error, Exception }

public sealed partial record LogEntry(LogLevel Level, string Text, EngineObject? Context, Exception? Error)
{
    /// <summary>Without the colour marks that some texts carry for the screen.</summary>
    public string PlainText => Text.Contains("<color") ? ColorMarks().Replace(Text, "") : Text;

    /// <summary>One line for the console and the file.</summary>
    public override string ToString()
    {
        var about = Context switch
        {
            SceneObject x => $" [{x.Name}]",
            Component { HasObject: true } c => $" [{c.Name}: {c.GetType().Name}]",
            Component c => $" [{c.GetType().Name}]",
            _ => "",
        };
        return $"{Level.ToString().ToLowerInvariant()}{about}: {PlainText}";
    }

    [GeneratedRegex("</?color[^>]*>")]
    private static partial Regex ColorMarks();
}

/// <summary>The game's log: to the console, to whoever listens, and to a file in the data folder once that is open.</summary>
public static class Log
{
    private const long MaxFileBytes = 2 << 20;
    private static readonly Lock Gate = new();
    private static FileStream? file;
    private static string? filePath;
    private static bool isMissed;

    /// <summary>Hears every entry, on the thread that wrote it.</summary>
    public static event Action<LogEntry>? Written;

    public static bool ToConsole { get; set; } = true;

    /// <summary>What is less important stands in the file alone.</summary>
    public static LogLevel MinConsoleLevel { get; set; } = LogLevel.Info;

    public static void Info(string text, EngineObject? context = null) => Write(new(LogLevel.Info, text, context, null));
    public static void Warning(string text, EngineObject? context = null) => Write(new(LogLevel.Warning, text, context, null));
    public static void Error(string text, EngineObject? context = null) => Write(new(LogLevel.Error, text, context, null));
    public static void Exception(Exception error, EngineObject? context = null) => Write(new(LogLevel.Exception, error.ToString(), context, error));

    /// <summary>From now on a file has the log too. It starts anew with the next entry; the one before it is kept beside it.</summary>
    public static void OpenFile(string path)
    {
        lock (Gate)
        {
            CloseFile(forGood: true);
            (filePath, isMissed) = (path, false);
        }
    }

    public static void CloseFile()
    {
        lock (Gate) CloseFile(forGood: true);
    }

    private static void StartFile()
    {
        if (File.Exists(filePath)) File.Move(filePath, filePath + ".old", overwrite: true);
        // Without a buffer, so that no line waits and one that finds no room takes no other with it.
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
            if (file.Length > MaxFileBytes) CloseFile(forGood: false);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // A full disk must not stop the game. The console has the line, and the next one may find room again.
            if (!isMissed) Console.Error.WriteLine($"Nothing can be written to {filePath}: {error.Message}");
            isMissed = true;
        }
    }

    private static void CloseFile(bool forGood)
    {
        file?.Dispose();
        file = null;
        if (forGood) filePath = null;
    }
}
