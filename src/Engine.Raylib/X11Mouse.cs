using System.Numerics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine.Window;

/// <summary>Reads along what the X server sends to the game's window, before the window library does.</summary>
internal sealed unsafe class X11Mouse : IDisposable
{
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;

    private readonly Action<ButtonEvent> onEvent;
    private readonly nint display;
    /// <summary>X calls it as long as it is kept here.</summary>
    private readonly Reader reader;
    private readonly delegate* unmanaged<nint, nint, SentEvent*, int> library;
    /// <summary>The game's, once a button was pressed in it.</summary>
    private nint window;
    private nint noArrow;

    private X11Mouse(nint display, Action<ButtonEvent> note)
    {
        (this.display, this.onEvent) = (display, note);
        reader = Read;
        var mine = Marshal.GetFunctionPointerForDelegate(reader);
        // One reader stands for all events that X itself knows.
        library = (delegate* unmanaged<nint, nint, SentEvent*, int>)XESetWireToEvent(display, ButtonPress, mine);
        XESetWireToEvent(display, ButtonRelease, mine);
    }

    private delegate int Reader(nint display, nint result, SentEvent* sent);

    public static X11Mouse? Open(Action<ButtonEvent> note)
    {
        try
        {
            // The window library draws over the same connection that it listens to.
            if (glXGetCurrentDisplay() is var display and not 0) return new X11Mouse(display, note);
            Log.Info("Very short clicks may be lost: the window is not drawn by GLX.");
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Info($"Very short clicks may be lost: {error.Message}");
        }
        return null;
    }

    /// <summary>
    /// Who steers has the button down. The window library would hide the arrow, too, but let go of the mouse with it: the ship would stop at
    /// the window's edge, and the release never be heard.
    /// </summary>
    public void ShowArrow(bool shows)
    {
        if (window == 0) return;
        if (noArrow == 0) noArrow = MakeNothing();
        if (shows) _ = XUndefineCursor(display, window);
        else _ = XDefineCursor(display, window, noArrow);
    }

    public void Dispose()
    {
        XESetWireToEvent(display, ButtonPress, (nint)library);
        XESetWireToEvent(display, ButtonRelease, (nint)library);
    }

    private int Read(nint display, nint result, SentEvent* sent)
    {
        window = sent->Window;
        // The highest bit tells that another program sent it.
        if (sent->Button == 1) onEvent(new ButtonEvent((sent->Kind & 0x7f) == ButtonPress, new Vector2(sent->X, sent->Y)));
        return library(display, result, sent);
    }

    private nint MakeNothing()
    {
        byte pixel = 0;
        var color = default(Color);
        var picture = XCreateBitmapFromData(display, window, &pixel, 1, 1);
        var nothing = XCreatePixmapCursor(display, picture, picture, &color, &color, 0, 0);
        _ = XFreePixmap(display, picture);
        return nothing;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Color
    {
        public nuint Pixel;
        public ushort Red;
        public ushort Green;
        public ushort Blue;
        public ushort Flags;
    }

    /// <summary>An event of a button as it comes over the line.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 32)]
    private struct SentEvent
    {
        [FieldOffset(0)] public byte Kind;
        [FieldOffset(1)] public byte Button;
        [FieldOffset(12)] public int Window;
        [FieldOffset(24)] public short X;
        [FieldOffset(26)] public short Y;
    }

    [DllImport("libGL.so.1")] private static extern nint glXGetCurrentDisplay();
    [DllImport("libX11.so.6")] private static extern nint XESetWireToEvent(nint display, int kind, nint reader);
    [DllImport("libX11.so.6")] private static extern int XDefineCursor(nint display, nint window, nint cursor);
    [DllImport("libX11.so.6")] private static extern int XUndefineCursor(nint display, nint window);
    [DllImport("libX11.so.6")] private static extern nint XCreateBitmapFromData(nint display, nint window, byte* data, uint width, uint height);
    [DllImport("libX11.so.6")]
    private static extern nint XCreatePixmapCursor(nint display, nint picture, nint mask, Color* front, Color* back, uint x, uint y);
    [DllImport("libX11.so.6")] private static extern int XFreePixmap(nint display, nint picture);
}
