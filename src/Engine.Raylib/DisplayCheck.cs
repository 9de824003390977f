using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>
/// Says why no window can be opened, where the window library would crash: it goes on without a window or a GPU. Stays connected
/// until the window is open, since a virtual screen may start over when its last client leaves.
/// </summary>
internal sealed unsafe class DisplayCheck : IDisposable
{
    private static Action<string>? refused;
    private readonly nint display;

    /// <param name="refused">Hears why there is no window, where the process ends as soon as it returns.</param>
    public DisplayCheck(Action<string>? refused)
    {
        DisplayCheck.refused = refused;
        Raylib.SetTraceLogCallback(&OnTraceLog);
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            display = XOpenDisplay(null);
        }
        catch (DllNotFoundException)
        {
            throw new InvalidOperationException("No window can be opened: this system lacks libX11.so.6, which Debian has in the package libx11-6.");
        }
        if (display == 0)
            throw new InvalidOperationException(
                $"No window can be opened: nothing answers at DISPLAY=\"{Environment.GetEnvironmentVariable("DISPLAY")}\". " +
                "Without DISPLAY, ./play starts a virtual screen.");
    }

    /// <summary>Of several screens a Linux desktop picks the one where the player is, but only for a window that opens visibly.</summary>
    public bool HasSeveralScreens
    {
        get
        {
            if (display == 0) return false;
            try
            {
                _ = XFree(XineramaQueryScreens(display, out var count));
                return count > 1;
            }
            catch (DllNotFoundException)
            {
                // At worst the window opens on another screen than the player's.
                return false;
            }
        }
    }

    public void Dispose()
    {
        Raylib.SetTraceLogCallback(null);
        if (display != 0) _ = XCloseDisplay(display);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnTraceLog(int level, sbyte* format, sbyte* arguments)
    {
        var text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (!IsRefusal(text))
        {
            Log.Warning(text);
            return;
        }
        var why = $"No window can be opened: this display offers no OpenGL 3.3 ({text.Split("Description: ")[^1].Trim(' ', '.')}). "
            + "A newer graphics driver may bring it.";
        Log.Error(why);
        refused?.Invoke(why);
        // The crash comes as soon as this returns.
        Environment.Exit(1);
    }

    /// <summary>
    /// The library's numbers for a graphics interface, a version of it and a picture format that are missing. What the system refuses has one
    /// for everything, and only ends the window when it comes from the graphics.
    /// </summary>
    private static bool IsRefusal(string text) =>
        text.Contains("65542") || text.Contains("65543") || text.Contains("65545")
        || (text.Contains("65544") && (text.Contains("WGL:") || text.Contains("GLX:") || text.Contains("EGL:")));

    [DllImport("libX11.so.6")] private static extern nint XOpenDisplay(string? name);
    [DllImport("libX11.so.6")] private static extern int XCloseDisplay(nint display);
    [DllImport("libX11.so.6")] private static extern int XFree(nint data);
    [DllImport("libXinerama.so.1")] private static extern nint XineramaQueryScreens(nint display, out int count);
}
