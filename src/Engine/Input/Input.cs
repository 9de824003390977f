using System.Numerics;

namespace Nimbrel.Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger on the screen, or the left mouse button. Places are in reference pixels of the portrait area, from its lower left corner.</summary>
public struct Touch
{
    public int Id;
    public TouchPhase Phase;
    public Vector2 Position;
    public Vector2 Delta;
}

/// <summary>Touches, keys and the wheel. The window and test scripts feed the same events.</summary>
public static class Input
{
    /// <summary>The phone's back key.</summary>
    public const string BackKey = "Escape";

    /// <summary>The mouse's right button; it is fed as a key, since a finger has none.</summary>
    public const string SecondaryButton = "MouseRight";

    private static readonly List<Touch> Current = [];
    private static readonly Queue<Func<bool>> Fed = new();
    private static readonly HashSet<string> Held = [];
    private static readonly HashSet<string> Pressed = [];
    private static readonly HashSet<string> Released = [];

    /// <summary>The touches of this frame; one that ended is listed once more, as ended.</summary>
    public static IReadOnlyList<Touch> Touches => Current;

    public static int TouchCount => Current.Count;

    /// <summary>Where the mouse is, pressed or not.</summary>
    public static Vector2 Pointer { get; private set; }

    /// <summary>Wheel clicks of this frame, up positive.</summary>
    public static float Wheel { get; private set; }

    /// <summary>What was typed in this frame.</summary>
    public static string Typed { get; private set; } = "";

    public static bool IsKeyHeld(string key) => Held.Contains(key);
    public static bool IsKeyDown(string key) => Pressed.Contains(key);
    public static bool IsKeyUp(string key) => Released.Contains(key);

    public static void FeedTouch(int id, TouchPhase phase, Vector2 position) => Fed.Enqueue(() => Apply(id, phase, position));

    public static void FeedPointer(Vector2 position) => Feed(() => Pointer = position);
    public static void FeedWheel(float clicks) => Feed(() => Wheel += clicks);
    public static void FeedText(string text) => Feed(() => Typed += text);

    public static void FeedKey(string key, bool down) => Feed(() =>
    {
        if (down && Held.Add(key)) Pressed.Add(key);
        else if (!down && Held.Remove(key)) Released.Add(key);
    });

    private static void Feed(Action apply) => Fed.Enqueue(() =>
    {
        apply();
        return true;
    });

    internal static void BeginFrame()
    {
        while (Fed.TryPeek(out var next) && next()) Fed.Dequeue();
    }

    internal static void EndFrame()
    {
        Pressed.Clear();
        Released.Clear();
        Wheel = 0f;
        Typed = "";
        for (var i = Current.Count - 1; i >= 0; i--)
        {
            var touch = Current[i];
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
            {
                Current.RemoveAt(i);
                continue;
            }
            touch.Phase = TouchPhase.Stationary;
            touch.Delta = Vector2.Zero;
            Current[i] = touch;
        }
    }

    internal static void Reset()
    {
        Fed.Clear();
        Current.Clear();
        Held.Clear();
        Pressed.Clear();
        Released.Clear();
        Pointer = Vector2.Zero;
        Wheel = 0f;
        Typed = "";
    }

    /// <summary>False when the event must wait for the next frame: every press is seen for a frame before its release, and every release before the next press.</summary>
    private static bool Apply(int id, TouchPhase phase, Vector2 position)
    {
        var at = Current.FindIndex(t => t.Id == id);
        if (phase == TouchPhase.Began)
        {
            if (at >= 0) return Current[at].Phase is not (TouchPhase.Ended or TouchPhase.Canceled);
            if (id == 0) Pointer = position;
            Current.Add(new Touch { Id = id, Phase = phase, Position = position });
            return true;
        }
        if (at < 0) return true;
        var touch = Current[at];
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled) return true;
        var ends = phase is TouchPhase.Ended or TouchPhase.Canceled;
        if (ends && touch.Phase == TouchPhase.Began) return false;
        if (id == 0) Pointer = position;
        touch.Delta += position - touch.Position;
        touch.Position = position;
        if (touch.Phase != TouchPhase.Began) touch.Phase = phase;
        Current[at] = touch;
        return true;
    }
}
