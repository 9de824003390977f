using System.Numerics;

namespace Nimbrel.Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger or the left mouse button. Positions are in reference pixels from the lower left.</summary>
public struct Touch
{
    public int Id;
    public TouchPhase Phase;
    public Vector2 Position;
}

/// <summary>State of touches, keys and the mouse wheel, as reported by the platform through the Feed methods.</summary>
public static class Input
{
    /// <summary>Key that acts as the back button on a computer.</summary>
    public const string BackKey = "Escape";

    /// <summary>The right mouse button. Reported as a key, because mouse clicks are reported as touches, which have no buttons.</summary>
    public const string SecondaryButton = "MouseRight";

    /// <summary>Minimum duration of a frame that causes queued clicks to be dropped, because the player was reacting to an outdated frame.</summary>
    private const double StallSeconds = 0.25;

    private static readonly List<Touch> Current = [];

    /// <summary>The finger's path for each touch in <see cref="Current"/>, in the same order.</summary>
    private static readonly List<Stroke> Reported = [];

    /// <summary>New touches wait here while the same finger's previous touch is still being reported.</summary>
    private static readonly List<Stroke> PendingStrokes = [];

    private static readonly Queue<Action> QueuedEvents = new();
    private static readonly HashSet<string> Held = [];
    private static readonly HashSet<string> Pressed = [];

    /// <summary>The path of a finger from its press to its release.</summary>
    private sealed class Stroke(int id, Vector2 start)
    {
        public readonly int Id = id;
        public readonly Vector2 Start = start;
        public Vector2 Position = start;
        public TouchPhase? EndPhase;
    }

    /// <summary>All touches of this frame, including those that have just ended.</summary>
    public static IReadOnlyList<Touch> Touches => Current;

    public static int TouchCount => Current.Count;

    /// <summary>Position of the mouse, whether its button is pressed or not.</summary>
    public static Vector2 Pointer { get; private set; }

    /// <summary>True to hide the mouse cursor in this frame. Reset when the next frame begins.</summary>
    public static bool HidesCursor { get; set; }

    /// <summary>Movement of the mouse wheel in this frame, in notches. Positive is up.</summary>
    public static float Wheel { get; private set; }

    /// <summary>Text typed in this frame.</summary>
    public static string Typed { get; private set; } = "";

    public static bool IsKeyHeld(string key) => Held.Contains(key);
    public static bool IsKeyDown(string key) => Pressed.Contains(key);

    public static void FeedTouch(int id, TouchPhase phase, Vector2 position)
    {
        if (id == 0) FeedPointer(position);
        var pending = PendingStrokes.FindIndex(x => x.Id == id);
        var stroke = pending >= 0 ? PendingStrokes[pending] : Reported.Find(x => x.Id == id);
        var isDown = stroke is { EndPhase: null };
        if (phase == TouchPhase.Began)
        {
            if (isDown) return;
            // Drop the finger's previous touch if it has not been reported yet, which happens on slow machines.
            if (pending >= 0) PendingStrokes.RemoveAt(pending);
            PendingStrokes.Add(new Stroke(id, position));
        }
        else if (isDown)
        {
            stroke!.Position = position;
            if (phase is TouchPhase.Ended or TouchPhase.Canceled) stroke.EndPhase = phase;
        }
    }

    public static void FeedPointer(Vector2 position) => QueuedEvents.Enqueue(() => Pointer = position);
    public static void FeedWheel(float clicks) => QueuedEvents.Enqueue(() => Wheel += clicks);
    public static void FeedText(string text) => QueuedEvents.Enqueue(() => Typed += text);

    public static void FeedKey(string key, bool down) => QueuedEvents.Enqueue(() =>
    {
        if (!down) Held.Remove(key);
        else if (Held.Add(key)) Pressed.Add(key);
    });

    /// <summary>Discards pending input for the previous scene, except a press that is still held.</summary>
    public static void DiscardPending()
    {
        PendingStrokes.RemoveAll(stroke => stroke.EndPhase is not null);
        // The input is discarded, but the queued events must still be applied to update the held keys.
        while (QueuedEvents.TryDequeue(out var apply)) apply();
        ClearFrameInput();
    }

    internal static void BeginFrame(double seconds)
    {
        HidesCursor = false;
        while (QueuedEvents.TryDequeue(out var apply)) apply();
        for (var i = 0; i < Current.Count; i++) Current[i] = UpdateTouch(Current[i], Reported[i]);
        for (var i = 0; i < PendingStrokes.Count; i++)
        {
            var stroke = PendingStrokes[i];
            var isBusy = Reported.Exists(x => x.Id == stroke.Id);
            if (isBusy && (seconds < StallSeconds || stroke.EndPhase is null)) continue;
            PendingStrokes.RemoveAt(i--);
            if (isBusy) continue;
            Reported.Add(stroke);
            Current.Add(new Touch { Id = stroke.Id, Phase = TouchPhase.Began, Position = stroke.Start });
        }
    }

    private static Touch UpdateTouch(Touch touch, Stroke stroke)
    {
        var phase = stroke.EndPhase ?? (stroke.Position == touch.Position ? TouchPhase.Stationary : TouchPhase.Moved);
        return touch with { Phase = phase, Position = stroke.Position };
    }

    internal static void EndFrame()
    {
        ClearFrameInput();
        for (var i = Current.Count - 1; i >= 0; i--)
        {
            if (Current[i].Phase is not (TouchPhase.Ended or TouchPhase.Canceled)) continue;
            Current.RemoveAt(i);
            Reported.RemoveAt(i);
        }
    }

    internal static void Reset()
    {
        QueuedEvents.Clear();
        PendingStrokes.Clear();
        Reported.Clear();
        Current.Clear();
        Held.Clear();
        Pointer = Vector2.Zero;
        ClearFrameInput();
    }

    private static void ClearFrameInput()
    {
        Pressed.Clear();
        Wheel = 0f;
        Typed = "";
    }
}
