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

    private readonly Mouse mouse = new();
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
        mouse.Forget();
    }

    public void ShowArrow(bool shows) => mouse.ShowArrow(shows);

    public void Dispose() => mouse.Dispose();

    private void FeedTouch()
    {
        while (mouse.TryTake(out var next))
        {
            (pressed, pointer) = (next.IsPress, InReference(next.Place));
            Input.FeedTouch(0, pressed ? TouchPhase.Began : TouchPhase.Ended, pointer);
        }
        // The pointer may have moved on since, with the button or without.
        var place = InReference(Raylib.GetMousePosition());
        if (place == pointer) return;
        pointer = place;
        if (pressed) Input.FeedTouch(0, TouchPhase.Moved, pointer);
        else Input.FeedPointer(pointer);
    }

    private Vector2 InReference(Vector2 onWindow)
    {
        var pixels = onWindow * Raylib.GetRenderHeight() / Math.Max(1, Raylib.GetScreenHeight());
        var (x, y, width, height) = backend.Area;
        return new Vector2(pixels.X - x, Raylib.GetRenderHeight() - pixels.Y - y) / new Vector2(width, height) * FrameRenderer.ReferenceSize;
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
