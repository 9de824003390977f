using System.ComponentModel;
using System.Diagnostics;

namespace Vantoria.Services;

/// <summary>Opens links and shows notifications outside the game.</summary>
public interface IDesktop
{
    /// <summary>Opens a link in the browser or mail program. The result is false if this fails.</summary>
    Task<bool> OpenLink(string link);

    void Notify(string title, string text);
}

/// <summary>Opens links and shows notifications by starting programs of the desktop environment.</summary>
public sealed class Desktop : IDesktop
{
    /// <summary>Icon shown in notifications. The build copies it next to the program.</summary>
    private static readonly string Icon = Path.Combine(AppContext.BaseDirectory, "vantoria.svg");

    static Desktop() => Statics.OnReset(() => Current = new Desktop());

    public static IDesktop Current { get; set; } = new Desktop();

    public Task<bool> OpenLink(string link) =>
        OperatingSystem.IsWindows() ? Task.Run(() => OpenOnWindows(link))
        : OperatingSystem.IsMacOS() ? Run("open", link)
        : Run("xdg-open", link);

    public void Notify(string title, string text)
    {
        if (OperatingSystem.IsLinux()) _ = Run("notify-send", "--app-name=Vantoria", $"--icon={Icon}", "--", title, text);
        else Log.Info($"Notification: {title} - {text}");
    }

    /// <summary>Opens the link. Returns false if no application can open it.</summary>
    private static bool OpenOnWindows(string link)
    {
        try
        {
            using var opened = Process.Start(new ProcessStartInfo(link) { UseShellExecute = true });
            return true;
        }
        catch (Win32Exception error)
        {
            Log.Warning($"Windows has no application for {link}: {error.Message}");
            return false;
        }
    }

    /// <summary>Runs a program. Returns true if it exists and succeeded.</summary>
    private static async Task<bool> Run(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program) { UseShellExecute = false };
        // Pass arguments separately. In a command line, links or texts could inject further arguments.
        foreach (var argument in arguments) start.ArgumentList.Add(argument);
        try
        {
            using var process = Process.Start(start)!;
            await process.WaitForExitAsync();
            return process.ExitCode == 0;
        }
        catch (Win32Exception error)
        {
            Log.Warning($"Cannot start {program} {string.Join(" ", arguments)}: {error.Message}");
            return false;
        }
    }
}
