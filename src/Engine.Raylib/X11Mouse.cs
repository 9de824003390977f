using System.Numerics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine.Window;

/// <summary>Reads the mouse button events of the game's window before Raylib handles them.</summary>
internal sealed unsafe class X11Mouse : IDisposable
{
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;

    private readonly Action<ButtonEvent> onEvent;
    private readonly nint display;
    /// <summary>Callback for X11, kept in a field to prevent its garbage collection.</summary>
    private readonly Reader reader;
    private readonly delegate* unmanaged<nint, nint, WireEvent*, int> originalReader;
    /// <summary>X11 ID of the game's window, known from its mouse events. 0 until the first one.</summary>
    private nint window;
    private nint emptyCursor;

    private X11Mouse(nint display, Action<ButtonEvent> onEvent)
    {
        (this.display, this.onEvent) = (display, onEvent);
        reader = Read;
        var ownReader = Marshal.GetFunctionPointerForDelegate(reader);
        // X uses one default handler for both events, so the second result can be ignored.
        originalReader = (delegate* unmanaged<nint, nint, WireEvent*, int>)XESetWireToEvent(display, ButtonPress, ownReader);
        XESetWireToEvent(display, ButtonRelease, ownReader);
    }

    private delegate int Reader(nint display, nint result, WireEvent* sent);

    public static X11Mouse? Open(Action<ButtonEvent> onEvent)
    {
        try
        {
            // The window's events can only be intercepted on GLX's connection to the X server.
            if (glXGetCurrentDisplay() is var display and not 0) return new X11Mouse(display, onEvent);
            Log.Info("Very short clicks may be lost: the window is not drawn by GLX.");
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Info($"Very short clicks may be lost: {error.Message}");
        }
        return null;
    }

    /// <summary>Shows or hides the mouse cursor. Used instead of Raylib's HideCursor, which would release the mouse capture during a drag.</summary>
    public void SetCursorVisible(bool isVisible)
    {
        if (window == 0) return;
        if (emptyCursor == 0) emptyCursor = CreateEmptyCursor();
        if (isVisible) _ = XUndefineCursor(display, window);
        else _ = XDefineCursor(display, window, emptyCursor);
    }

    public void Dispose()
    {
        XESetWireToEvent(display, ButtonPress, (nint)originalReader);
        XESetWireToEvent(display, ButtonRelease, (nint)originalReader);
    }

    private int Read(nint display, nint result, WireEvent* sent)
    {
        window = sent->Window;
        // The highest bit marks events sent by another program. The mask removes this bit.
        if (sent->Button == 1) onEvent(new ButtonEvent((sent->Kind & 0x7f) == ButtonPress, new Vector2(sent->X, sent->Y)));
        return originalReader(display, result, sent);
    }

    private nint CreateEmptyCursor()
    {
        byte pixel = 0;
        var color = default(Color);
        var bitmap = XCreateBitmapFromData(display, window, &pixel, 1, 1);
        var cursor = XCreatePixmapCursor(display, bitmap, bitmap, &color, &color, 0, 0);
        _ = XFreePixmap(display, bitmap);
        return cursor;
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

    /// <summary>A button event in the X protocol's format.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 32)]
    private struct WireEvent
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
    private static extern nint XCreatePixmapCursor(nint display, nint bitmap, nint mask, Color* front, Color* back, uint x, uint y);
    [DllImport("libX11.so.6")] private static extern int XFreePixmap(nint display, nint bitmap);
}
