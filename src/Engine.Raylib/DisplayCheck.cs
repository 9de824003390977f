using System.Runtime.InteropServices;

namespace Nimbrel.Engine.Window;

/// <summary>
/// Says so when there is no display, where the window library would crash. Stays connected until the window is open,
/// since a virtual screen may start over when its last client leaves.
/// </summary>
internal sealed class DisplayCheck : IDisposable
{
    private readonly nint display;

    public DisplayCheck()
    {
        if (!OperatingSystem.IsLinux()) return;
        display = XOpenDisplay(null);
        if (display == 0)
            throw new InvalidOperationException(
                $"No window can be opened: nothing answers at DISPLAY=\"{Environment.GetEnvironmentVariable("DISPLAY")}\". Without DISPLAY, ./play starts a virtual screen.");
    }

    public void Dispose()
    {
        if (display != 0) XCloseDisplay(display);
    }

    [DllImport("libX11.so.6")] private static extern nint XOpenDisplay(string? name);
    [DllImport("libX11.so.6")] private static extern int XCloseDisplay(nint display);
}
