using System.Numerics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine.Window;

/// <summary>Reads along what the X server sends to the game's window, before the window library does.</summary>
internal sealed unsafe class X11Button : IDisposable
{
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;

    private readonly Action<ButtonEvent> note;
    private readonly nint display;
    /// <summary>X calls it as long as it is kept here.</summary>
    private readonly Reader reader;
    private readonly delegate* unmanaged<nint, nint, SentEvent*, int> library;

    private X11Button(nint display, Action<ButtonEvent> note)
    {
        (this.display, this.note) = (display, note);
        reader = Read;
        var mine = Marshal.GetFunctionPointerForDelegate(reader);
        // One reader stands for all events that X itself knows.
        library = (delegate* unmanaged<nint, nint, SentEvent*, int>)XESetWireToEvent(display, ButtonPress, mine);
        XESetWireToEvent(display, ButtonRelease, mine);
    }

    private delegate int Reader(nint display, nint result, SentEvent* sent);

    public static X11Button? Open(Action<ButtonEvent> note)
    {
        try
        {
            // The window library draws over the same connection that it listens to.
            if (glXGetCurrentDisplay() is var display and not 0) return new X11Button(display, note);
            Log.Info("Very short clicks may be lost: the window is not drawn by GLX.");
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Info($"Very short clicks may be lost: {error.Message}");
        }
        return null;
    }

    public void Dispose()
    {
        XESetWireToEvent(display, ButtonPress, (nint)library);
        XESetWireToEvent(display, ButtonRelease, (nint)library);
    }

    private int Read(nint display, nint result, SentEvent* sent)
    {
        // The highest bit tells that another program sent it.
        if (sent->Button == 1) note(new ButtonEvent((sent->Kind & 0x7f) == ButtonPress, new Vector2(sent->X, sent->Y)));
        return library(display, result, sent);
    }

    /// <summary>An event of a button as it comes over the line.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 32)]
    private struct SentEvent
    {
        [FieldOffset(0)] public byte Kind;
        [FieldOffset(1)] public byte Button;
        [FieldOffset(24)] public short X;
        [FieldOffset(26)] public short Y;
    }

    [DllImport("libGL.so.1")] private static extern nint glXGetCurrentDisplay();
    [DllImport("libX11.so.6")] private static extern nint XESetWireToEvent(nint display, int kind, nint reader);
}
