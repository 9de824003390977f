using System.Numerics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine.Window;

/// <summary>Asks the X server for the left button, on a thread of its own.</summary>
internal sealed unsafe class X11Button : IButtonWatch
{
    private const int GenericEvent = 35;
    private const int RawButtonPress = 15;
    private const int RawButtonRelease = 16;
    private const int AllMasterDevices = 1;
    private const short Readable = 1;
    /// <summary>The end of the game waits for the thread at most this long.</summary>
    private const int PollMilliseconds = 50;

    private readonly Action<bool, Vector2> note;
    private readonly nint display;
    private readonly int extension;
    private readonly Thread watcher;
    private volatile bool isOver;

    private X11Button(nint display, int extension, Action<bool, Vector2> note)
    {
        (this.display, this.extension, this.note) = (display, extension, note);
        var bits = stackalloc byte[4];
        new Span<byte>(bits, 4).Clear();
        bits[RawButtonPress / 8] |= 1 << RawButtonPress % 8;
        bits[RawButtonRelease / 8] |= 1 << RawButtonRelease % 8;
        var mask = new EventMask { Device = AllMasterDevices, Length = 4, Bits = bits };
        XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
        XFlush(display);
        watcher = new Thread(Watch) { IsBackground = true, Name = "clicks" };
        watcher.Start();
    }

    /// <summary>Window managers may hold a press back for a moment, while it is noted here at once.</summary>
    public TimeSpan Lead { get; } = TimeSpan.FromMilliseconds(50);

    /// <param name="note">Hears whether it was a press, and where on the desktop.</param>
    public static X11Button? Open(Action<bool, Vector2> note)
    {
        try
        {
            var display = XOpenDisplay(null);
            if (display == 0) return null;
            var (major, minor) = (2, 2);
            if (XQueryExtension(display, "XInputExtension", out var extension, out _, out _) != 0 && XIQueryVersion(display, ref major, ref minor) == 0)
                return new X11Button(display, extension, note);
            XCloseDisplay(display);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Info($"Very short clicks may be lost: {error.Message}");
        }
        return null;
    }

    public void Dispose()
    {
        isOver = true;
        // The display's library is torn down with the process, and must not be in use then.
        watcher.Join();
    }

    private void Watch()
    {
        var waiting = new Poll { File = XConnectionNumber(display), Wanted = Readable };
        while (!isOver)
        {
            while (XPending(display) > 0)
                if (NextOfLeftButton() is var kind and not 0) Note(kind == RawButtonPress);
            poll(&waiting, 1, PollMilliseconds);
        }
        XCloseDisplay(display);
    }

    /// <summary>The kind of the next event, or 0 when it is of no interest.</summary>
    private int NextOfLeftButton()
    {
        // Room for the largest event.
        var next = stackalloc long[24];
        XNextEvent(display, next);
        var cookie = (Cookie*)next;
        if (cookie->Type != GenericEvent || cookie->Extension != extension || XGetEventData(display, cookie) == 0) return 0;
        var kind = ((RawEvent*)cookie->Data)->Button == 1 ? cookie->Kind : 0;
        XFreeEventData(display, cookie);
        return kind;
    }

    private void Note(bool isPress)
    {
        if (XQueryPointer(display, XDefaultRootWindow(display), out _, out _, out var x, out var y, out _, out _, out _) != 0)
            note(isPress, new Vector2(x, y));
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Poll
    {
        public int File;
        public short Wanted;
        public short Came;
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
    [DllImport("libX11.so.6")]
    private static extern int XQueryExtension(nint display, string name, out int opcode, out int firstEvent, out int firstError);
    [DllImport("libX11.so.6")] private static extern int XPending(nint display);
    [DllImport("libX11.so.6")] private static extern int XNextEvent(nint display, void* next);
    [DllImport("libX11.so.6")] private static extern int XGetEventData(nint display, Cookie* cookie);
    [DllImport("libX11.so.6")] private static extern void XFreeEventData(nint display, Cookie* cookie);
    [DllImport("libX11.so.6")] private static extern int XFlush(nint display);
    [DllImport("libX11.so.6")] private static extern int XConnectionNumber(nint display);
    [DllImport("libX11.so.6")]
    private static extern int XQueryPointer(
        nint display, nuint window, out nuint root, out nuint child, out int x, out int y, out int innerX, out int innerY, out uint mask);
    [DllImport("libc")] private static extern int poll(Poll* files, nuint count, int milliseconds);
    [DllImport("libXi.so.6")] private static extern int XIQueryVersion(nint display, ref int major, ref int minor);
    [DllImport("libXi.so.6")] private static extern int XISelectEvents(nint display, nuint window, EventMask* masks, int count);
}
