using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine.Window;

/// <summary>
/// Finds the clicks that the window library misses: it only tells whether the left button is down when it is asked, so a click
/// that begins and ends within one slow frame would be lost. X11 only; elsewhere there is nothing to find.
/// </summary>
internal sealed unsafe class QuickClicks : IDisposable
{
    private const int GenericEvent = 35;
    private const int RawButtonPress = 15;
    private const int AllMasterDevices = 1;

    /// <summary>Window managers may hold a press back for a moment, while it is counted here at once.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(50);

    private readonly nint display;
    private readonly int extension;
    private int unexplained;
    private long latest;

    public QuickClicks()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            display = XOpenDisplay(null);
            if (display == 0) return;
            var (major, minor) = (2, 2);
            if (XQueryExtension(display, "XInputExtension", out extension, out _, out _) == 0 || XIQueryVersion(display, ref major, ref minor) != 0)
            {
                Dispose();
                display = 0;
                return;
            }
            var bits = stackalloc byte[4];
            new Span<byte>(bits, 4).Clear();
            bits[RawButtonPress / 8] = 1 << RawButtonPress % 8;
            var mask = new EventMask { Device = AllMasterDevices, Length = 4, Bits = bits };
            XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
            XFlush(display);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Info($"Very short clicks may be lost: {error.Message}");
        }
    }

    /// <summary>How many presses, anywhere on the screen, the window library will not tell of any more.</summary>
    /// <param name="sawPress">It has just told of one.</param>
    public int Take(bool sawPress)
    {
        if (display == 0) return 0;
        var presses = Count();
        if (presses > 0 || sawPress) latest = Stopwatch.GetTimestamp();
        unexplained += presses - (sawPress ? 1 : 0);
        if (unexplained == 0 || Stopwatch.GetElapsedTime(latest) < Patience) return 0;
        var missed = Math.Max(0, unexplained);
        unexplained = 0;
        return missed;
    }

    public void Forget()
    {
        if (display != 0) Count();
        unexplained = 0;
    }

    private int Count()
    {
        var presses = 0;
        // Room for the largest event.
        var next = stackalloc long[24];
        while (XPending(display) > 0)
        {
            XNextEvent(display, next);
            var cookie = (Cookie*)next;
            if (cookie->Type != GenericEvent || cookie->Extension != extension || XGetEventData(display, cookie) == 0) continue;
            if (cookie->Kind == RawButtonPress && ((RawEvent*)cookie->Data)->Button == 1) presses++;
            XFreeEventData(display, cookie);
        }
        return presses;
    }

    public void Dispose()
    {
        if (display != 0) XCloseDisplay(display);
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct EventMask
    {
        public int Device;
        public int Length;
        public byte* Bits;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Cookie
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public int Extension;
        public int Kind;
        public uint Id;
        public void* Data;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct RawEvent
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public int Extension;
        public int Kind;
        public nuint Time;
        public int Device;
        public int Source;
        public int Button;
    }

    [DllImport("libX11.so.6")] private static extern nint XOpenDisplay(string? name);
    [DllImport("libX11.so.6")] private static extern int XCloseDisplay(nint display);
    [DllImport("libX11.so.6")] private static extern nuint XDefaultRootWindow(nint display);
    [DllImport("libX11.so.6")] private static extern int XQueryExtension(nint display, string name, out int opcode, out int firstEvent, out int firstError);
    [DllImport("libX11.so.6")] private static extern int XPending(nint display);
    [DllImport("libX11.so.6")] private static extern int XNextEvent(nint display, void* next);
    [DllImport("libX11.so.6")] private static extern int XGetEventData(nint display, Cookie* cookie);
    [DllImport("libX11.so.6")] private static extern void XFreeEventData(nint display, Cookie* cookie);
    [DllImport("libX11.so.6")] private static extern int XFlush(nint display);
    [DllImport("libXi.so.6")] private static extern int XIQueryVersion(nint display, ref int major, ref int minor);
    [DllImport("libXi.so.6")] private static extern int XISelectEvents(nint display, nuint window, EventMask* masks, int count);
}
