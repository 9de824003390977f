using System.Collections.Concurrent;
using System.Numerics;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>A press or release of the left button, and where in the window it was.</summary>
internal readonly record struct ButtonEvent(bool IsPress, Vector2 Place);

/// <summary>
/// Tells of each press and release, in their order. The window library only tells whether the button is down when it is asked, so a click
/// that begins and ends between two looks would be lost, and any other would land where the pointer went meanwhile; on Windows every tap on
/// a touch screen is such a click. So what the system sends to the library is heard here, too: all of it, and nothing else. On a Mac the
/// library's word must do.
/// </summary>
internal sealed class Mouse : IDisposable
{
    private readonly ConcurrentQueue<ButtonEvent> events = new();
    private readonly IDisposable? watch;
    private bool wasDown;
    private bool isArrowHidden;

    public Mouse()
    {
        if (OperatingSystem.IsWindows()) watch = new WindowsMouse(events.Enqueue);
        else if (OperatingSystem.IsLinux()) watch = X11Mouse.Open(events.Enqueue);
    }

    /// <summary>The next of what happened since the last look.</summary>
    public bool TryTake(out ButtonEvent next)
    {
        if (watch is null && Raylib.IsMouseButtonDown(MouseButton.Left) != wasDown)
            events.Enqueue(new ButtonEvent(wasDown = !wasDown, Raylib.GetMousePosition()));
        return events.TryDequeue(out next);
    }

    public void ShowArrow(bool shows)
    {
        if (shows != isArrowHidden) return;
        isArrowHidden = !shows;
        if (watch is X11Mouse mouse) mouse.ShowArrow(shows);
        else if (shows) Raylib.ShowCursor();
        else Raylib.HideCursor();
    }

    /// <summary>A press that still lasts may be the one that brings the focus, and waits for it.</summary>
    public void Forget()
    {
        while (events.Count > 1 || (events.TryPeek(out var last) && !last.IsPress)) events.TryDequeue(out _);
    }

    public void Dispose() => watch?.Dispose();
}
