using System.Numerics;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>Passes mouse and keyboard input to the game. The left mouse button counts as a touch.</summary>
internal sealed class WindowInput(RaylibBackend backend) : IDisposable
{
    /// <summary>Keys that repeat while they are held, for text fields.</summary>
    private static readonly KeyboardKey[] Repeating = [KeyboardKey.Backspace, KeyboardKey.Delete, KeyboardKey.Left, KeyboardKey.Right];

    private readonly HashSet<KeyboardKey> held = [];
    private readonly Dictionary<KeyboardKey, string> names = Enum.GetValues<KeyboardKey>()
        .Where(key => key >= KeyboardKey.Space).Distinct().ToDictionary(key => key, key => key.ToString());

    private readonly Mouse mouse = new();
    private Vector2 pointer;
    private bool isPressed;
    private bool isSecondaryPressed;

    public void Feed()
    {
        FeedTouch();
        FeedKeys();
        FeedSecondaryButton(Raylib.IsMouseButtonDown(MouseButton.Right));
        if (Raylib.GetMouseWheelMove() is var wheel and not 0f) Input.FeedWheel(wheel);
        for (var character = Raylib.GetCharPressed(); character > 0; character = Raylib.GetCharPressed())
            Input.FeedText(char.ConvertFromUtf32(character));
    }

    /// <summary>Releases the mouse button and all keys. Called while the window is unfocused, because it then receives no release events.</summary>
    public void ReleaseAll()
    {
        if (isPressed) Input.FeedTouch(0, TouchPhase.Canceled, pointer);
        isPressed = false;
        foreach (var key in held) Input.FeedKey(names[key], down: false);
        held.Clear();
        FeedSecondaryButton(down: false);
        mouse.DiscardEvents();
    }

    public void SetCursorVisible(bool isVisible) => mouse.SetCursorVisible(isVisible);

    public void Dispose() => mouse.Dispose();

    private void FeedTouch()
    {
        while (mouse.TryDequeue(out var next))
        {
            (isPressed, pointer) = (next.IsPress, ToReferencePixels(next.Position));
            Input.FeedTouch(0, isPressed ? TouchPhase.Began : TouchPhase.Ended, pointer);
        }
        // The pointer may have moved since the last button event.
        var position = ToReferencePixels(Raylib.GetMousePosition());
        if (position == pointer) return;
        pointer = position;
        if (isPressed) Input.FeedTouch(0, TouchPhase.Moved, pointer);
        else Input.FeedPointer(pointer);
    }

    private Vector2 ToReferencePixels(Vector2 windowPosition)
    {
        var height = Raylib.GetRenderHeight();
        return FrameRenderer.ToReferencePixels(windowPosition * height / Math.Max(1, Raylib.GetScreenHeight()), height, backend.Area);
    }

    private void FeedSecondaryButton(bool down)
    {
        if (down == isSecondaryPressed) return;
        isSecondaryPressed = down;
        Input.FeedKey(Input.SecondaryButton, down);
    }

    private void FeedKeys()
    {
        // Keys that were pressed and released since the last frame appear only in this queue.
        for (var key = (KeyboardKey)Raylib.GetKeyPressed(); key != KeyboardKey.Null; key = (KeyboardKey)Raylib.GetKeyPressed())
            if (names.TryGetValue(key, out var name) && held.Add(key)) Input.FeedKey(name, down: true);
        foreach (var key in held)
        {
            if (Raylib.IsKeyDown(key)) continue;
            Input.FeedKey(names[key], down: false);
            held.Remove(key);
        }
        foreach (var key in Repeating)
        {
            if (!Raylib.IsKeyPressedRepeat(key)) continue;
            Input.FeedKey(names[key], down: false);
            Input.FeedKey(names[key], down: true);
        }
    }
}
