using System.Numerics;

namespace Nimbrel.Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>
/// A finger on the screen, or the left mouse button. Places are in reference pixels of the portrait area, from its lower left corner.
/// </summary>
public struct Touch
{
    public int Id;
    public TouchPhase Phase;
    public Vector2 Position;
}

/// <summary>Touches, keys and the wheel. The window and test scripts feed the same events.</summary>
public static class Input
{
    /// <summary>The phone's back key.</summary>
    public const string BackKey = "Escape";

    /// <summary>The mouse's right button; it is fed as a key, since a finger has none.</summary>
    public const string SecondaryButton = "MouseRight";

    /// <summary>After a longer frame no click waits for its turn: it was meant for a picture that stood still.</summary>
    private const double Stall = 0.25;

    private static readonly List<Touch> Current = [];

    /// <summary>The strokes that the game knows of, in the order of <see cref="Current"/>.</summary>
    private static readonly List<Stroke> Reported = [];

    /// <summary>
    /// The newest stroke of each finger that could not be told yet: every press is seen for a frame before its release, and every
    /// release before the next press.
    /// </summary>
    private static readonly List<Stroke> Waiting = [];

    private static readonly Queue<Action> Fed = new();
    private static readonly HashSet<string> Held = [];
    private static readonly HashSet<string> Pressed = [];

    /// <summary>The way of a finger from its press to its release.</summary>
    private sealed class Stroke(int id, Vector2 start)
    {
        public readonly int Id = id;
        public readonly Vector2 Start = start;
        public Vector2 Place = start;
        public TouchPhase? End;
    }

    /// <summary>The touches of this frame; one that ended is listed once more, as ended.</summary>
    public static IReadOnlyList<Touch> Touches => Current;

    public static int TouchCount => Current.Count;

    /// <summary>Where the mouse is, pressed or not.</summary>
    public static Vector2 Pointer { get; private set; }

    /// <summary>The mouse's arrow would lie on what the player has to see. Each frame forgets it, so whoever needs it asks anew.</summary>
    public static bool HidesCursor { get; set; }

    /// <summary>Wheel clicks of this frame, up positive.</summary>
    public static float Wheel { get; private set; }

    /// <summary>What was typed in this frame.</summary>
    public static string Typed { get; private set; } = "";

    public static bool IsKeyHeld(string key) => Held.Contains(key);
    public static bool IsKeyDown(string key) => Pressed.Contains(key);

    public static void FeedTouch(int id, TouchPhase phase, Vector2 position)
    {
        if (id == 0) FeedPointer(position);
        var waiting = Waiting.FindIndex(x => x.Id == id);
        var stroke = waiting >= 0 ? Waiting[waiting] : Reported.Find(x => x.Id == id);
        var isDown = stroke is { End: null };
        if (phase == TouchPhase.Began)
        {
            if (isDown) return;
            // A machine that cannot follow drops old clicks instead of playing them later.
            if (waiting >= 0) Waiting.RemoveAt(waiting);
            Waiting.Add(new Stroke(id, position));
        }
        else if (isDown)
        {
            stroke!.Place = position;
            if (phase is TouchPhase.Ended or TouchPhase.Canceled) stroke.End = phase;
        }
    }

    public static void FeedPointer(Vector2 position) => Fed.Enqueue(() => Pointer = position);
    public static void FeedWheel(float clicks) => Fed.Enqueue(() => Wheel += clicks);
    public static void FeedText(string text) => Fed.Enqueue(() => Typed += text);

    public static void FeedKey(string key, bool down) => Fed.Enqueue(() =>
    {
        if (!down) Held.Remove(key);
        else if (Held.Add(key)) Pressed.Add(key);
    });

    /// <summary>Forgets what the game has not seen yet, since it was meant for a scene that is gone. A finger that is still down stays.</summary>
    public static void DropWaiting()
    {
        Waiting.RemoveAll(stroke => stroke.End is not null);
        // Keys that are held stay so.
        while (Fed.TryDequeue(out var apply)) apply();
        ForgetKeys();
    }

    internal static void BeginFrame(double seconds)
    {
        HidesCursor = false;
        while (Fed.TryDequeue(out var apply)) apply();
        for (var i = 0; i < Current.Count; i++) Current[i] = Follow(Current[i], Reported[i]);
        for (var i = 0; i < Waiting.Count; i++)
        {
            var stroke = Waiting[i];
            var isBusy = Reported.Exists(x => x.Id == stroke.Id);
            if (isBusy && (seconds < Stall || stroke.End is null)) continue;
            Waiting.RemoveAt(i--);
            if (isBusy) continue;
            Reported.Add(stroke);
            Current.Add(new Touch { Id = stroke.Id, Phase = TouchPhase.Began, Position = stroke.Start });
        }
    }

    private static Touch Follow(Touch touch, Stroke stroke)
    {
        var phase = stroke.End ?? (stroke.Place == touch.Position ? TouchPhase.Stationary : TouchPhase.Moved);
        return touch with { Phase = phase, Position = stroke.Place };
    }

    internal static void EndFrame()
    {
        ForgetKeys();
        for (var i = Current.Count - 1; i >= 0; i--)
        {
            if (Current[i].Phase is not (TouchPhase.Ended or TouchPhase.Canceled)) continue;
            Current.RemoveAt(i);
            Reported.RemoveAt(i);
        }
    }

    internal static void Reset()
    {
        Fed.Clear();
        Waiting.Clear();
        Reported.Clear();
        Current.Clear();
        Held.Clear();
        Pointer = Vector2.Zero;
        ForgetKeys();
    }

    private static void ForgetKeys()
    {
        Pressed.Clear();
        Wheel = 0f;
        Typed = "";
    }
}
