using System.Numerics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine.Window;

/// <summary>Listens to the messages that Windows sends to the game's window, before the window library does.</summary>
internal sealed unsafe partial class WindowsMouse : IDisposable
{
    private const int WindowProcedure = -4;
    private const uint LeftButtonDown = 0x201;
    private const uint LeftButtonUp = 0x202;

    private readonly Action<ButtonEvent> onEvent;
    private readonly nint window = (nint)Raylib_cs.Raylib.GetWindowHandle();
    private readonly nint library;
    /// <summary>Windows calls it as long as it is kept here.</summary>
    private readonly Procedure procedure;

    public WindowsMouse(Action<ButtonEvent> note)
    {
        this.onEvent = note;
        procedure = OnWindowMessage;
        library = GetWindowLong(window, WindowProcedure);
        SetWindowLong(window, WindowProcedure, Marshal.GetFunctionPointerForDelegate(procedure));
    }

    private delegate nint Procedure(nint window, uint message, nint keys, nint place);

    public void Dispose() => SetWindowLong(window, WindowProcedure, library);

    private nint OnWindowMessage(nint window, uint message, nint keys, nint place)
    {
        if (message is LeftButtonDown or LeftButtonUp)
            onEvent(new ButtonEvent(message == LeftButtonDown, new Vector2((short)place, (short)(place >> 16))));
        return CallWindowProc(library, window, message, keys, place);
    }

    [LibraryImport("user32", EntryPoint = "GetWindowLongPtrW")]
    private static partial nint GetWindowLong(nint window, int index);

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLong(nint window, int index, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProc(nint procedure, nint window, uint message, nint keys, nint place);
}
