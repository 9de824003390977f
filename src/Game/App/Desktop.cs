using System.ComponentModel;
using System.Diagnostics;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;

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
    /// <summary>If the program that opens links ends with an error after this time, it has run a browser until the player closed it.</summary>
    private static readonly TimeSpan TimeToFail = TimeSpan.FromSeconds(10);

    /// <summary>Icon shown in notifications. The build copies it next to the program.</summary>
    private static readonly string Icon = Path.Combine(AppContext.BaseDirectory, "vantoria.svg");

    static Desktop() => Statics.OnReset(() => Current = new Desktop());

    public static IDesktop Current { get; set; } = new Desktop();

    public void OpenLink(string link)
    {
        if (OperatingSystem.IsWindows()) Task.Run(() => OpenOnWindows(link));
        else if (Run(OperatingSystem.IsMacOS() ? "open" : "xdg-open", link) is { } opener) Task.Run(() => CheckOpened(opener, link));
        else ShowAddress(link);
    }

    public void Notify(string title, string text)
    {
        if (OperatingSystem.IsLinux()) Run("notify-send", "--app-name=Vantoria", $"--icon={Icon}", "--", title, text)?.Dispose();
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
            ShowAddress(link);
        }
    }

    private static void CheckOpened(Process opener, string link)
    {
        using (opener)
        {
            if (!opener.WaitForExit(TimeToFail) || opener.ExitCode == 0) return;
            Log.Warning($"No program could open {link}: exit code {opener.ExitCode}");
            ShowAddress(link);
        }
    }

    /// <summary>Shows the address of a link that no program could open, so that the player can use it elsewhere.</summary>
    private static void ShowAddress(string link) => NimbrelRx.RunAction(() =>
    {
        // Only phones can open these links to an app store.
        if (link.StartsWith("market:", StringComparison.Ordinal)) return;
        var address = link.StartsWith("mailto:", StringComparison.Ordinal) ? link["mailto:".Length..].Split('?')[0] : link;
        PopupNotifySmall.Default.Show(TextOf("Notice"), StringFormat.FormatOrKeep(TextOf("no program opens x"), [address]));
    });

    private static string TextOf(string key) => LocalizationManager.GetText(key, TextGroup.UI) ?? key;

    /// <summary>Starts a program. Returns null if it is not installed.</summary>
    private static Process? Run(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program) { UseShellExecute = false };
        // Pass arguments separately. In a command line, links or texts could inject further arguments.
        foreach (var argument in arguments) start.ArgumentList.Add(argument);
        try
        {
            return Process.Start(start);
        }
        catch (Win32Exception error)
        {
            Log.Warning($"Cannot start {program} {string.Join(" ", arguments)}: {error.Message}");
            return null;
        }
    }
}
