using System.Collections.Concurrent;
using System.Numerics;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>A press or release of the left button, with its position in the window.</summary>
internal readonly record struct ButtonEvent(bool IsPress, Vector2 Position);

/// <summary>Queue of presses and releases of the left mouse button.</summary>
internal sealed class Mouse : IDisposable
{
    private readonly ConcurrentQueue<ButtonEvent> events = new();
    private readonly IDisposable? eventSource;
    private bool wasDown;
    private bool isCursorHidden;

    public Mouse()
    {
        // Raylib misses clicks shorter than a frame, so the system's events are read directly.
        if (OperatingSystem.IsWindows()) eventSource = new WindowsMouse(events.Enqueue);
        else if (OperatingSystem.IsLinux()) eventSource = X11Mouse.Open(events.Enqueue);
    }

    /// <summary>Takes the next event from the queue. Returns false if there is none.</summary>
    public bool TryDequeue(out ButtonEvent next)
    {
        // Without an event source, as on macOS, the button is polled, which misses clicks shorter than a frame.
        if (eventSource is null && Raylib.IsMouseButtonDown(MouseButton.Left) != wasDown)
            events.Enqueue(new ButtonEvent(wasDown = !wasDown, Raylib.GetMousePosition()));
        return events.TryDequeue(out next);
    }

    public void SetCursorVisible(bool isVisible)
    {
        if (isVisible != isCursorHidden) return;
        isCursorHidden = !isVisible;
        if (eventSource is X11Mouse mouse) mouse.SetCursorVisible(isVisible);
        else if (isVisible) Raylib.ShowCursor();
        else Raylib.HideCursor();
    }

    /// <summary>Discards all events except a press that is still held, so that the click that focuses the window also counts in the game.</summary>
    public void DiscardEvents()
    {
        while (events.Count > 1 || (events.TryPeek(out var last) && !last.IsPress)) events.TryDequeue(out _);
    }

    public void Dispose() => eventSource?.Dispose();
}
