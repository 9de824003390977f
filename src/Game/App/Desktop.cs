using System.ComponentModel;
using System.Diagnostics;

namespace Vantoria.Services;

/// <summary>What the game asks of the desktop around it.</summary>
public interface IDesktop
{
    /// <summary>Hands a link to whatever opens links of its kind; false when there is nothing that does.</summary>
    Task<bool> OpenLink(string link);

    void Notify(string title, string text);
}

/// <summary>Starts the desktop's own programs. Texts reach them as arguments, never through a command line.</summary>
public sealed class Desktop : IDesktop
{
    /// <summary>The build puts it beside the program.</summary>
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

    /// <summary>Windows itself has to open it: any program between would be content, whether or not there is something for such a link.</summary>
    private static bool OpenOnWindows(string link)
    {
        try
        {
            using var opened = Process.Start(new ProcessStartInfo(link) { UseShellExecute = true });
            return true;
        }
        catch (Win32Exception error)
        {
            Log.Warning($"Windows has nothing that opens {link}: {error.Message}");
            return false;
        }
    }

    /// <summary>Whether the program was there, and content.</summary>
    private static async Task<bool> Run(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program) { UseShellExecute = false };
        foreach (var argument in arguments) start.ArgumentList.Add(argument);
        try
        {
            using var process = Process.Start(start)!;
            await process.WaitForExitAsync();
            return process.ExitCode == 0;
        }
        catch (Win32Exception error)
        {
            Log.Warning($"The desktop has no {program}: {error.Message}. It was asked for: {string.Join(" ", arguments)}");
            return false;
        }
    }
}
