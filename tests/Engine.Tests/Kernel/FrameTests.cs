namespace Engine.Tests.Kernel;

/// <summary>What comes from outside, frame by frame: time, other threads, fingers and keys, the window.</summary>
public sealed class FrameTests : KernelTest
{
    [Fact]
    public void The_time_scale_bends_game_time_only()
    {
        Time.Scale = 0f;
        Host.Add(Named("a"));
        Host.Run(1);
        Assert.Equal(0f, Time.Now);
        Assert.Equal(0, Times("a step"));
        Assert.Equal(60, Times("a update"));
        Assert.Equal(1f, Time.UnscaledNow, 0.001f);
        Time.Scale = 1f;
        TakeHeard();
        Host.Frame(5);
        Assert.Equal(1f / 3f, Time.Delta, 0.0001f);
        Assert.Equal(16, Times("a step"));
    }

    [Fact]
    public void An_await_begun_on_the_main_thread_resumes_there_and_never_in_another_host()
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
    public void Every_press_and_release_is_seen_for_a_frame()
    {
        for (var i = 0; i < 2; i++)
        {
            Input.FeedTouch(0, TouchPhase.Began, new(10, 10));
            Input.FeedTouch(0, TouchPhase.Moved, new(20, 10));
            Input.FeedTouch(0, TouchPhase.Ended, new(30, 10));
            // A move that comes late does not bring the finger back.
            Input.FeedTouch(0, TouchPhase.Moved, new(40, 10));
        }
        Host.Add(Named("a", p => p.Update = () => Heard.Add(string.Join(" ", Input.Touches.Select(t => $"{t.Phase} {t.Position.X}")))));
        for (var i = 0; i < 5; i++) Host.Frame(0.001);
        Assert.Equal(["Began 20", "Ended 30", "Began 20", "Ended 30", ""], Heard.Where(h => !h.StartsWith('a')));
    }

    [Fact]
    public void Focus_pause_and_quit_reach_active_components_once_a_change()
    {
        Host.Add(new SceneObject("a") { new Ears(Heard) });
        Host.Add(new SceneObject("off") { new Ears(Heard) }).Active = false;
        App.SetFocus(true);
        App.SetFocus(false);
        App.SetFocus(false);
        App.SetPaused(true);
        Host.Frame();
        App.SendQuit();
        Assert.Equal(["focus False", "pause True", "quit"], Heard);
    }

    private sealed class Ears(List<string> heard) : Component
    {
        protected internal override void OnApplicationFocus(bool focused) => heard.Add($"focus {focused}");
        protected internal override void OnApplicationPause(bool paused) => heard.Add($"pause {paused}");
        protected internal override void OnApplicationQuit() => heard.Add("quit");
    }
}
