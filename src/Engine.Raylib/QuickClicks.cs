using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine.Window;

/// <summary>What the left button did since the last look, in places on the whole desktop.</summary>
/// <param name="Missed">The newest press that the window library will not tell of any more.</param>
internal readonly record struct ButtonNotes(Vector2? Press, Vector2? Release, Vector2? Missed);

/// <summary>
/// Knows what the window library misses: it only tells whether the left button is down when it is asked, so a click that begins and
/// ends within one slow frame would be lost, and any other would land where the pointer went meanwhile. A thread of its own notes the
/// places. X11 only; elsewhere there are no notes.
/// </summary>
internal sealed unsafe class QuickClicks : IDisposable
{
    private const int GenericEvent = 35;
    private const int RawButtonPress = 15;
    private const int RawButtonRelease = 16;
    private const int AllMasterDevices = 1;
    private const short Readable = 1;
    /// <summary>The end of the game waits for the thread at most this long.</summary>
    private const int PollMilliseconds = 50;

    /// <summary>Window managers may hold a press back for a moment, while it is noted here at once.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(50);

    private readonly Lock gate = new();
    private readonly nint display;
    private readonly int extension;
    private readonly List<Vector2> unexplained = [];
    /// <summary>Presses that the window library told of before they were noted here.</summary>
    private int early;
    private Vector2? press;
    private Vector2? release;
    private long latest;
    private readonly Thread? watcher;
    private volatile bool isOver;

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
                XCloseDisplay(display);
                return;
            }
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
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Info($"Very short clicks may be lost: {error.Message}");
        }
    }

    /// <param name="sawPress">The window library has just told of one.</param>
    public ButtonNotes Take(bool sawPress)
    {
        lock (gate)
        {
            if (sawPress)
            {
                latest = Stopwatch.GetTimestamp();
                if (unexplained.Count > 0) unexplained.RemoveAt(unexplained.Count - 1);
                else early++;
            }
            var notes = new ButtonNotes(press, release, TakeMissed());
            press = release = null;
            return notes;
        }
    }

    private Vector2? TakeMissed()
    {
        if (Stopwatch.GetElapsedTime(latest) < Patience) return null;
        early = 0;
        if (unexplained.Count == 0) return null;
        var place = unexplained[^1];
        unexplained.Clear();
        return place;
    }

    public void Forget()
    {
        lock (gate)
        {
            unexplained.Clear();
            early = 0;
        }
    }

    public void Dispose()
    {
        isOver = true;
        // The display's library is torn down with the process, and must not be in use then.
        watcher?.Join();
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
        if (XQueryPointer(display, XDefaultRootWindow(display), out _, out _, out var x, out var y, out _, out _, out _) == 0) return;
        var place = new Vector2(x, y);
        lock (gate)
        {
            if (!isPress)
            {
                release = place;
                return;
            }
            press = place;
            latest = Stopwatch.GetTimestamp();
            if (early > 0) early--;
            else unexplained.Add(place);
        }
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
