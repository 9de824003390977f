/*
 * Builds a scene around one TestNimbrelRx component and checks what it writes to the log. Each
 * step passes an action to ExpectLog, which listens to the log, runs the action, waits and
 * compares the collected lines with the expected ones. Some actions feed fake touches and keys
 * that the component reads in its OnUpdate, and others call its methods directly. The steps and
 * the buttons share the same component, so its subscriptions and pending delays carry over from
 * one to the next.
 */
using System.Collections;
using System.Collections.Concurrent;
using Nimbrel.RxSystem.Examples;

namespace Vantoria.Gallery;

/// <summary>Gallery page with examples for the reactive core: events, delays, wait tokens and other threads.</summary>
public static class ReactivePage
{
    [Scene("Gallery/reactive core"), Tile("item/energy", GalleryPart.Engine)]
    public static readonly SceneTemplate Scene = new(() =>
    {
        var demo = new TestNimbrelRx();
        return
        [
            new SceneObject("page")
            {
                demo,
                new GalleryPage
                {
                    About = "Click left and right, press 2 and 3, and read the log.",
                    Steps =
                    [
                        new("change a watched value", () => ExpectLog(() => demo.hp.Value = 7.5f, 0, "On Hp Changed: 7.5")),
                        new("click", () => ExpectLog(Click, 1, "Nothing in your eyes")),
                        new("right-click while game time is paused", () => ExpectLog(ClickRight, 1.1f, "Delay")),
                        new("press 2 twice", () => ExpectLog(PressTwice, 0, "OnTimeout")),
                        new("wait with a timeout", () =>
                            ExpectLog(demo.TestWaitTokenTimeout, 5.1f, "Start TestWaitTokenTimeout", "Wait TimeOut", "Wt finished")),
                        new("act after a delay", () => ExpectLog(demo.LogDelay, 3.1f, "Call Run Action Delay", "Log Delay")),
                        new("emit on another thread", () => ExpectLog(demo.TestDeadLock, 0, "Bắt đầu", "Ko deadlock")),
                        new("await a token that ten tasks finish", () =>
                            ExpectLog(() => _ = demo.Haha(), 0, errors: 9, "Bắt đầu haha", "đợi ok")) { ProvokedErrors = 9 },
                    ],
                },
            },
            new SceneObject("screen")
            {
                new Canvas(),
                Shelf.Backdrop("space_indigo"),
                Kit.Panel("panel_dark", UiRect.Fill(24f, 24f, 24f, GalleryFrame.Height + 310f), new Mask(),
                    new SceneObject("log")
                    {
                        UiRect.Fill(28f, 28f, 28f, 28f), new LogView(), new Label { Size = 27f, Align = Align.BottomLeft, IsRich = false },
                    }),
                Kit.Group("tries", UiRect.At(Align.Top, 0f, -GalleryFrame.Height - 24f, 660f, 260f),
                    new VerticalLayout { Spacing = 18f, Align = Align.Center },
                    Kit.Button($"Act after a delay", demo.LogDelay, Tone.Blue, UiRect.Center(560f, 74f)),
                    Kit.Button($"Emit on another thread", demo.TestDeadLock, Tone.Blue, UiRect.Center(560f, 74f)),
                    Kit.Button($"Await a token", () => _ = demo.Haha(), Tone.Violet, UiRect.Center(560f, 74f))),
            },
        ];
    });

    /// <summary>
    /// TestNimbrelRx reacts while the first touch is in its Began phase. The Ended entry lifts the
    /// finger again, so that no touch is left for later steps.
    /// </summary>
    private static void Click()
    {
        Input.FeedTouch(0, TouchPhase.Began, new(360, 640));
        Input.FeedTouch(0, TouchPhase.Ended, new(360, 640));
    }

    /// <summary>
    /// The delayed action runs on unscaled time, so its line must appear although game time stands
    /// still. ExpectLog sets the scale back to 1 afterwards.
    /// </summary>
    private static void ClickRight()
    {
        Time.Scale = 0f;
        Press(Input.SecondaryButton);
    }

    /// <summary>
    /// The component subscribes to its timeout subject only once, so two presses must produce a
    /// single "OnTimeout" line.
    /// </summary>
    private static void PressTwice()
    {
        Press("Two");
        Press("Two");
    }

    private static void Press(string key)
    {
        Input.FeedKey(key, down: true);
        Input.FeedKey(key, down: false);
    }

    /// <summary>Runs the action, then checks that the given lines are logged in this order.</summary>
    private static IEnumerator ExpectLog(Action act, float seconds, params string[] lines) => ExpectLog(act, seconds, errors: 0, lines);

    /// <summary>
    /// Example: the step with ten tasks passes two lines and errors = 9. One task finishes the
    /// token and the other nine each log an error, which counts 9 down to 0. The count only
    /// prolongs the wait; the final comparison covers the lines alone.
    /// </summary>
    private static IEnumerator ExpectLog(Action act, float seconds, int errors, params string[] lines)
    {
        // The handler can run on other threads, so the queue must accept concurrent writes. It
        // also keeps the order of arrival, which the comparison needs.
        var logged = new ConcurrentQueue<string>();
        void OnLogWritten(LogEntry entry)
        {
            // Other parts of the game may log too, so collect only the expected lines.
            if (lines.Contains(entry.Text)) logged.Enqueue(entry.Text);
            // The text of the other expected errors varies, so only count down how many are still missing.
            else if (entry.Level == LogLevel.Error) Interlocked.Decrement(ref errors);
        }
        // Must come before the action, because some lines are logged while the action itself is
        // still running.
        Log.Written += OnLogWritten;
        try
        {
            act();
            // Real time passes even while Time.Scale is 0. Callers give slightly more than the
            // longest delay, such as 5.1 s for a token that finishes after 5 s.
            yield return new WaitRealSeconds(seconds);
            // Entries from other threads may arrive late.
            var deadline = Environment.TickCount64 + 10_000;
            while ((logged.Count < lines.Length || Volatile.Read(ref errors) > 0) && Environment.TickCount64 < deadline) yield return null;
            // One more frame gives surplus lines a chance to arrive, and a repeated line then
            // makes the comparison fail.
            yield return null;
            Expect.Equal(string.Join(" / ", lines), string.Join(" / ", logged), "the log");
        }
        finally
        {
            // Runs after a failed check too, so later steps get normal game time and no old
            // handler keeps collecting.
            Time.Scale = 1f;
            Log.Written -= OnLogWritten;
        }
    }
}
