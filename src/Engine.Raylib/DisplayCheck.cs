using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>Checks whether a window can be opened, because Raylib crashes if it cannot open one.</summary>
internal sealed unsafe class DisplayCheck : IDisposable
{
    private static Action<string>? onFailure;
    private readonly nint display;

    /// <param name="onFailure">Called with the reason if the driver cannot open a window. The process exits afterwards.</param>
    public DisplayCheck(Action<string>? onFailure)
    {
        DisplayCheck.onFailure = onFailure;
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
                $"No window can be opened: no X server responds at DISPLAY=\"{Environment.GetEnvironmentVariable("DISPLAY")}\". " +
                "Without DISPLAY, ./play starts a virtual screen.");
    }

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
                // Without Xinerama, the number of monitors is unknown, so assume a single one.
                return false;
            }
        }
    }

    public void Dispose()
    {
        Raylib.SetTraceLogCallback(null);
        // The connection stays open until here, because a virtual X server may restart when its last client disconnects.
        if (display != 0) _ = XCloseDisplay(display);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnTraceLog(int level, sbyte* format, sbyte* arguments)
    {
        var text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (!IsFatalError(text))
        {
            Log.Warning(text);
            return;
        }
        var reason = $"No window can be opened: this display offers no OpenGL 3.3 ({text.Split("Description: ")[^1].Trim(' ', '.')}). "
            + "A newer graphics driver may help.";
        Log.Error(reason);
        onFailure?.Invoke(reason);
        // Raylib would crash as soon as this callback returned.
        Environment.Exit(1);
    }

    /// <summary>True if the message's error code means that the graphics driver cannot open a window.</summary>
    private static bool IsFatalError(string text) =>
        text.Contains("65542") || text.Contains("65543") || text.Contains("65545")
        // 65544 is GLFW's general platform error. It is fatal only if it concerns the OpenGL context.
        || (text.Contains("65544") && (text.Contains("WGL:") || text.Contains("GLX:") || text.Contains("EGL:")));

    [DllImport("libX11.so.6")] private static extern nint XOpenDisplay(string? name);
    [DllImport("libX11.so.6")] private static extern int XCloseDisplay(nint display);
    [DllImport("libX11.so.6")] private static extern int XFree(nint data);
    [DllImport("libXinerama.so.1")] private static extern nint XineramaQueryScreens(nint display, out int count);
}
