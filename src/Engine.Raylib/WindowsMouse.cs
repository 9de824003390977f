using System.Numerics;
using System.Runtime.InteropServices;

namespace Nimbrel.Engine.Window;

/// <summary>Reads the left mouse button from the window's messages, because polling Raylib misses clicks shorter than a frame.</summary>
internal sealed unsafe partial class WindowsMouse : IDisposable
{
    private const int WindowProcedureIndex = -4;
    private const uint LeftButtonDown = 0x201;
    private const uint LeftButtonUp = 0x202;

    private readonly Action<ButtonEvent> onEvent;
    private readonly nint window = (nint)Raylib_cs.Raylib.GetWindowHandle();
    private readonly nint originalProcedure;
    /// <summary>Callback for Windows, kept in a field to prevent its garbage collection.</summary>
    private readonly Procedure procedure;

    public WindowsMouse(Action<ButtonEvent> onEvent)
    {
        this.onEvent = onEvent;
        procedure = OnWindowMessage;
        originalProcedure = GetWindowLong(window, WindowProcedureIndex);
        SetWindowLong(window, WindowProcedureIndex, Marshal.GetFunctionPointerForDelegate(procedure));
    }

    private delegate nint Procedure(nint window, uint message, nint keys, nint position);

    public void Dispose() => SetWindowLong(window, WindowProcedureIndex, originalProcedure);

    private nint OnWindowMessage(nint window, uint message, nint keys, nint position)
    {
        if (message is LeftButtonDown or LeftButtonUp)
            onEvent(new ButtonEvent(message == LeftButtonDown, new Vector2((short)position, (short)(position >> 16))));
        return CallWindowProc(originalProcedure, window, message, keys, position);
    }

    [LibraryImport("user32", EntryPoint = "GetWindowLongPtrW")]
    private static partial nint GetWindowLong(nint window, int index);

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLong(nint window, int index, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProc(nint procedure, nint window, uint message, nint keys, nint position);
}
