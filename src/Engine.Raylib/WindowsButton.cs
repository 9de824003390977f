using System.Numerics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine.Window;

/// <summary>Listens to the messages that Windows sends to the game's window, before the window library does.</summary>
internal sealed unsafe partial class WindowsButton : IButtonWatch
{
    private const int WindowProcedure = -4;
    private const uint LeftButtonDown = 0x201;
    private const uint LeftButtonUp = 0x202;

    private readonly Action<bool, Vector2> note;
    private readonly nint window = (nint)Raylib_cs.Raylib.GetWindowHandle();
    private readonly nint library;
    /// <summary>Windows calls it as long as it is kept here.</summary>
    private readonly Procedure procedure;

    /// <param name="note">Hears whether it was a press, and where on the desktop.</param>
    public WindowsButton(Action<bool, Vector2> note)
    {
        this.note = note;
        procedure = Hear;
        library = GetWindowLong(window, WindowProcedure);
        SetWindowLong(window, WindowProcedure, Marshal.GetFunctionPointerForDelegate(procedure));
    }

    private delegate nint Procedure(nint window, uint message, nint keys, nint place);

    /// <summary>The library hears of each message right afterwards.</summary>
    public TimeSpan Lead => TimeSpan.Zero;

    public void Dispose() => SetWindowLong(window, WindowProcedure, library);

    private nint Hear(nint window, uint message, nint keys, nint place)
    {
        if (message is LeftButtonDown or LeftButtonUp)
        {
            var onDesktop = new Point { X = (short)place, Y = (short)(place >> 16) };
            _ = ClientToScreen(window, ref onDesktop);
            note(message == LeftButtonDown, new Vector2(onDesktop.X, onDesktop.Y));
        }
        return CallWindowProc(library, window, message, keys, place);
    }

    private struct Point
    {
        public int X;
        public int Y;
    }

    [LibraryImport("user32", EntryPoint = "GetWindowLongPtrW")]
    private static partial nint GetWindowLong(nint window, int index);

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLong(nint window, int index, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProc(nint procedure, nint window, uint message, nint keys, nint place);

    [LibraryImport("user32")]
    private static partial int ClientToScreen(nint window, ref Point point);
}
