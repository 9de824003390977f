using System.ComponentModel;
using System.Diagnostics;

namespace Vantoria.Services;

/// <summary>What the game asks of the desktop around it.</summary>
public interface IDesktop
{
    /// <summary>Hands a link to whatever opens links of its kind.</summary>
    void OpenLink(string link);

    void Notify(string title, string text);
}

/// <summary>Starts the desktop's own programs. Texts reach them as arguments, never through a shell.</summary>
public sealed class Desktop : IDesktop
{
    static Desktop() => Statics.OnReset(() => Current = new Desktop());

    public static IDesktop Current { get; set; } = new Desktop();

    public void OpenLink(string link)
    {
        if (OperatingSystem.IsWindows()) Run("rundll32", "url.dll,FileProtocolHandler", link);
        else if (OperatingSystem.IsMacOS()) Run("open", link);
        else Run("xdg-open", link);
    }

    public void Notify(string title, string text)
    {
        if (OperatingSystem.IsLinux()) Run("notify-send", "--app-name=Vantoria", "--", title, text);
        else Log.Info($"Notification: {title} - {text}");
    }

    private static void Run(string program, params ReadOnlySpan<string> arguments)
    {
        var start = new ProcessStartInfo(program) { UseShellExecute = false };
        foreach (var argument in arguments) start.ArgumentList.Add(argument);
        try
        {
            using var process = Process.Start(start);
        }
        catch (Win32Exception error)
        {
            Log.Warning($"The desktop has no {program}: {error.Message}. It was asked for: {string.Join(" ", arguments!)}");
        }
    }
}
