using System.Numerics;
using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>Tells the game what mouse and keys did since the last look. The left button is the first touch.</summary>
internal sealed class WindowInput(RaylibBackend backend) : IDisposable
{
    /// <summary>Keys that go on while they are held, as in a text field.</summary>
    private static readonly KeyboardKey[] Repeating = [KeyboardKey.Backspace, KeyboardKey.Delete, KeyboardKey.Left, KeyboardKey.Right];

    private readonly HashSet<KeyboardKey> held = [];
    private readonly Dictionary<KeyboardKey, string> names = Enum.GetValues<KeyboardKey>()
        .Where(key => key >= KeyboardKey.Space).Distinct().ToDictionary(key => key, key => key.ToString());

    private readonly QuickClicks clicks = new();
    private Vector2 pointer;
    private bool pressed;
    private bool secondary;

    public void Feed()
    {
        FeedTouch();
        FeedKeys();
        FeedSecondaryButton(Raylib.IsMouseButtonDown(MouseButton.Right));
        if (Raylib.GetMouseWheelMove() is var wheel and not 0f) Input.FeedWheel(wheel);
        for (var character = Raylib.GetCharPressed(); character > 0; character = Raylib.GetCharPressed())
            Input.FeedText(char.ConvertFromUtf32(character));
    }

    /// <summary>Lets go of everything, since the releases will happen in another window.</summary>
    public void Release()
    {
        if (pressed) Input.FeedTouch(0, TouchPhase.Canceled, pointer);
        pressed = false;
        foreach (var key in held) Input.FeedKey(names[key], down: false);
        held.Clear();
        FeedSecondaryButton(down: false);
        clicks.Forget();
    }

    public void Dispose() => clicks.Dispose();

    private void FeedTouch()
    {
        var place = InReference(Raylib.GetMousePosition());
        var moved = place != pointer;
        pointer = place;

        var down = Raylib.IsMouseButtonDown(MouseButton.Left);
        var notes = clicks.Take(sawPress: down && !pressed);
        if (notes.Missed is { } missed) FeedMissed(missed - Raylib.GetWindowPosition());
        if (down != pressed)
        {
            pressed = down;
            var noted = (down ? notes.Press : notes.Release) - Raylib.GetWindowPosition();
            Input.FeedTouch(0, down ? TouchPhase.Began : TouchPhase.Ended, noted is { } onWindow ? InReference(onWindow) : place);
            // The pointer may have moved on since, with the button or without.
            if (down) Input.FeedTouch(0, TouchPhase.Moved, place);
            else Input.FeedPointer(place);
        }
        else if (moved && down) Input.FeedTouch(0, TouchPhase.Moved, place);
        else if (moved) Input.FeedPointer(place);
    }

    private void FeedMissed(Vector2 onWindow)
    {
        var window = new Rect(0f, 0f, Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        if (!Raylib.IsWindowFocused() || !window.Contains(onWindow)) return;
        var place = InReference(onWindow);
        Input.FeedTouch(0, pressed ? TouchPhase.Ended : TouchPhase.Began, place);
        Input.FeedTouch(0, pressed ? TouchPhase.Began : TouchPhase.Ended, place);
        if (!pressed) Input.FeedPointer(pointer);
    }

    private Vector2 InReference(Vector2 onWindow)
    {
        var pixels = onWindow * Raylib.GetRenderHeight() / Math.Max(1, Raylib.GetScreenHeight());
        var (x, y, width, height) = backend.Area;
        return new Vector2(pixels.X - x, Raylib.GetRenderHeight() - pixels.Y - y) / new Vector2(width, height) * Picture.ReferenceSize;
    }

    private void FeedSecondaryButton(bool down)
    {
        if (down == secondary) return;
        secondary = down;
        Input.FeedKey(Input.SecondaryButton, down);
    }

    private void FeedKeys()
    {
        // What was pressed and let go between two looks is only in this queue.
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
