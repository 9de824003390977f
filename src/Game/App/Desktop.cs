using System.ComponentModel;
using System.Diagnostics;

namespace Vantoria.Services;

/// <summary>Opens links and shows notifications outside the game.</summary>
public interface IDesktop
{
    /// <summary>Opens a link in the browser or mail program.</summary>
    void OpenLink(string link);

    void Notify(string title, string text);
}

/// <summary>Opens links and shows notifications by starting programs of the desktop environment.</summary>
public sealed class Desktop : IDesktop
{
    /// <summary>Icon shown in notifications. The build copies it next to the program.</summary>
    private static readonly string Icon = Path.Combine(AppContext.BaseDirectory, "vantoria.svg");

    static Desktop() => Statics.OnReset(() => Current = new Desktop());

    public static IDesktop Current { get; set; } = new Desktop();

    public void OpenLink(string link)
    {
        if (OperatingSystem.IsWindows()) Task.Run(() => OpenOnWindows(link));
        else Run(OperatingSystem.IsMacOS() ? "open" : "xdg-open", link);
    }

    public void Notify(string title, string text)
    {
        if (OperatingSystem.IsLinux()) Run("notify-send", "--app-name=Vantoria", $"--icon={Icon}", "--", title, text);
        else Log.Info($"Notification: {title} - {text}");
    }

    private static void OpenOnWindows(string link)
    {
        try
        {
            using var opened = Process.Start(new ProcessStartInfo(link) { UseShellExecute = true });
        }
        catch (Win32Exception error)
        {
            Log.Warning($"Windows has no application for {link}: {error.Message}");
        }
    }

    private static void Run(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program) { UseShellExecute = false };
        // Pass arguments separately. In a command line, links or texts could inject further arguments.
        foreach (var argument in arguments) start.ArgumentList.Add(argument);
        try
        {
            using var process = Process.Start(start);
        }
        catch (Win32Exception error)
        {
            Log.Warning($"Cannot start {program} {string.Join(" ", arguments)}: {error.Message}");
        }
    }
}
