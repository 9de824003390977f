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
    private const long LargestFile = 2 << 20;
    private static readonly Lock Gate = new();
    private static StreamWriter? file;
    private static string? filePath;

    /// <summary>Hears every entry, on the thread that wrote it.</summary>
    public static event Action<LogEntry>? Written;

    public static bool ToConsole { get; set; } = true;

    public static void Info(string text, EngineObject? context = null) => Write(new(LogLevel.Info, text, context, null));
    public static void Warning(string text, EngineObject? context = null) => Write(new(LogLevel.Warning, text, context, null));
    public static void Error(string text, EngineObject? context = null) => Write(new(LogLevel.Error, text, context, null));
    public static void Exception(Exception error, EngineObject? context = null) => Write(new(LogLevel.Exception, error.ToString(), context, error));

    /// <summary>Starts the log file; the one before it is kept beside it.</summary>
    public static void OpenFile(string path)
    {
        lock (Gate)
        {
            file?.Dispose();
            filePath = path;
            StartFile();
        }
    }

    public static void CloseFile()
    {
        lock (Gate)
        {
            file?.Dispose();
            file = null;
        }
    }

    private static void StartFile()
    {
        try
        {
            if (File.Exists(filePath)) File.Move(filePath, filePath + ".old", overwrite: true);
            file = new StreamWriter(filePath!, append: false, new UTF8Encoding(false)) { AutoFlush = true };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            file = null;
            Console.Error.WriteLine($"No log file at {filePath}: {error.Message}");
        }
    }

    private static void Write(LogEntry entry)
    {
        lock (Gate)
        {
            if (ToConsole) (entry.Level >= LogLevel.Error ? Console.Error : Console.Out).WriteLine(entry);
            if (file is not null)
            {
                try
                {
                    file.WriteLine($"{DateTime.Now:HH:mm:ss.fff} {entry}");
                    if (file.BaseStream.Length > LargestFile)
                    {
                        file.Dispose();
                        StartFile();
                    }
                }
                catch (IOException)
                {
                    // A full disk must not stop the game; the console has the line.
                    file = null;
                }
            }
        }
        Written?.Invoke(entry);
    }
}
