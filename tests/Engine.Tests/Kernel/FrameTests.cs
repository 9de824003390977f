namespace Engine.Tests.Kernel;

/// <summary>Tests everything that reaches the game from outside: time, other threads, input and window events.</summary>
public sealed class FrameTests : KernelTest
{
    [Fact]
    public void The_time_scale_changes_only_game_time()
    {
        Time.Scale = 0f;
        Host.Add(Named("a"));
        Host.Run(1);
        Assert.Equal(0f, Time.Now);
        Assert.Equal(0, CountCalls("a step"));
        Assert.Equal(60, CountCalls("a update"));
        Assert.Equal(1f, Time.UnscaledNow, 0.001f);
        Time.Scale = 1f;
        TakeCalls();
        Host.Frame(5);
        Assert.Equal(1f / 3f, Time.Delta, 0.0001f);
        Assert.Equal(16, CountCalls("a step"));
    }

    [Fact]
    public void An_await_on_the_main_thread_resumes_there_unless_the_engine_is_reset()
    {
        var home = Environment.CurrentManagedThreadId;
        var resumed = 0;
        _ = Work(Task.Delay(5, TestContext.Current.CancellationToken));
        Assert.True(Host.RunUntilDone(() => resumed != 0));
        Assert.Equal(home, resumed);

        var left = new TaskCompletionSource();
        resumed = 0;
        _ = Work(left.Task);
        Host.Dispose();
        using var next = new Host();
        left.SetResult();
        next.Run(0.1);
        Assert.Equal(0, resumed);

        async Task Work(Task task)
        {
            await task;
            resumed = Environment.CurrentManagedThreadId;
        }
    }

    [Fact]
    public void A_touch_that_begins_and_ends_within_one_frame_is_not_lost()
    {
        Input.FeedTouch(0, TouchPhase.Began, new(10, 10));
        Input.FeedTouch(0, TouchPhase.Moved, new(20, 10));
        Input.FeedTouch(0, TouchPhase.Ended, new(30, 10));
        // A late move event does not bring the touch back.
        Input.FeedTouch(0, TouchPhase.Moved, new(40, 10));
        Assert.Equal(["Began 10", "Ended 30", ""], TouchesOf(frames: 3, 0.001));
    }

    [Theory]
    [InlineData(0.1, "Ended 1", "Began 6", "Ended 6", "", "")]
    [InlineData(1.0, "Ended 1", "", "", "", "")]
    public void Stale_clicks_are_dropped_after_a_slow_frame(double seconds, params string[] expected)
    {
        Click(1);
        Assert.Equal(["Began 1"], TouchesOf(frames: 1, 0.01));
        for (var i = 2; i <= 6; i++) Click(i);
        Assert.Equal(expected, TouchesOf(frames: 5, seconds));

        // The new scene ignores a click and a key press from the old scene.
        Click(7);
        Input.FeedKey(Input.BackKey, down: true);
        Scenes.Load("next", new SceneTemplate(() => []));
        Assert.Equal(["", ""], TouchesOf(frames: 2, 0.01));
        Assert.True(Input.IsKeyHeld(Input.BackKey));

        // A finger that is still down is reported to the new scene.
        Input.FeedTouch(0, TouchPhase.Began, new(8, 0));
        Scenes.Load("third", new SceneTemplate(() => []));
        Assert.Equal(["Began 8", "Stationary 8"], TouchesOf(frames: 2, 0.01));

        static void Click(int x)
        {
            Input.FeedTouch(0, TouchPhase.Began, new(x, 0));
            Input.FeedTouch(0, TouchPhase.Ended, new(x, 0));
        }
    }

    /// <summary>Returns the touches that the game sees in each of the next frames.</summary>
    private List<string> TouchesOf(int frames, double seconds)
    {
        var seen = new List<string>();
        var recorder = Scenes.Persistent.Add(Named("eyes", p => p.Update = () =>
        {
            seen.Add(string.Join(" ", Input.Touches.Select(t => $"{t.Phase} {t.Position.X}")));
            if (Input.IsKeyDown(Input.BackKey)) seen.Add("back");
        }));
        for (; frames > 0; frames--) Host.Frame(seconds);
        recorder.DestroyNow();
        return seen;
    }

    [Fact]
    public void Active_components_are_notified_only_if_the_focus_or_pause_state_has_changed()
    {
        Host.Add(new SceneObject("a") { new ApplicationEventRecorder(Calls) });
        Host.Add(new SceneObject("off") { new ApplicationEventRecorder(Calls) }).Active = false;
        App.SetFocus(true);
        App.SetFocus(false);
        App.SetFocus(false);
        App.SetPaused(true);
        Host.Frame();
        App.SendQuit();
        Assert.Equal(["focus False", "pause True", "quit"], Calls);
    }

    private sealed class ApplicationEventRecorder(List<string> calls) : Component
    {
        protected internal override void OnApplicationFocus(bool focused) => calls.Add($"focus {focused}");
        protected internal override void OnApplicationPause(bool paused) => calls.Add($"pause {paused}");
        protected internal override void OnApplicationQuit() => calls.Add("quit");
    }
}
