using System.Collections;
using static Game.Tests.Threads;

namespace Game.Tests.Core;

public sealed class DispatcherTests : IDisposable
{
    private readonly Host host = new();
    private readonly List<string> events = [];

    public void Dispose() => host.Dispose();

    [Fact]
    public void Actions_queued_before_the_dispatcher_exists_are_run_when_it_starts()
    {
        var subject = new Subject<string>();
        subject.Subscribe(events.Add);

        NimbrelRx.RunAction(() => events.Add("action"));
        subject.Emit("emission");
        WaitToken.CreateHasResulted().OnFinish(_ => events.Add("token"));
        NimbrelRx.RunFunc(() => 5).OnFinish(t => events.Add($"function {t.Result}"));
        Assert.Null(NimbrelRx.RunRoutine(Routine()));
        NimbrelRx.RunActionDelay(() => events.Add("delayed"), 0f, useUnscaledTime: false);
        Assert.False(NimbrelRx.IsMainThread);
        Assert.Empty(events);

        host.StartGame();
        Assert.Equal(["action", "emission", "token", "function 5", "routine"], events);
        host.Frame();
        Assert.Equal("delayed", events[^1]);

        IEnumerator Routine()
        {
            events.Add("routine");
            yield break;
        }
    }

    [Fact]
    public void Actions_from_other_threads_run_on_the_main_thread_in_the_next_frame()
    {
        host.StartGame();
        NimbrelRx.onUpdate.Subscribe(() => events.Add("update"));
        NimbrelRx.RunAction(() => NimbrelRx.RunAction(() => events.Add("nested")));
        Assert.Equal(["nested"], events);

        RunOnOtherThread(() =>
        {
            NimbrelRx.RunActionDelay(() => events.Add("delayed"), 0f, useUnscaledTime: false);
            NimbrelRx.RunAction(() => events.Add("one"));
            NimbrelRx.RunAction(null);
            NimbrelRx.RunAction(() => throw new InvalidOperationException("two"));
            NimbrelRx.RunAction(() => events.Add("three"));
        });
        Assert.Equal(["nested"], events);
        host.Frame();
        host.Frame();
        Assert.Equal(["nested", "one", "three", "update", "delayed", "update"], events);
        Assert.Contains("two", Assert.Single(host.Errors));
    }

    [Theory]
    [InlineData(false, 0.5f, 120)]
    [InlineData(true, 0.5f, 60)]
    [InlineData(false, 0f, 0)]
    [InlineData(true, 0f, 60)]
    public void Delayed_actions_can_use_game_time_or_real_time(bool unscaled, float timeScale, int frames)
    {
        host.StartGame();
        Time.Scale = timeScale;
        var ran = 0;
        NimbrelRx.RunActionDelay(() => ran = Time.FrameCount, 1f, unscaled);
        var first = Time.FrameCount + 1;
        host.Run(3);
        Assert.Equal(frames == 0 ? 0 : first + frames, ran);
    }

    [Fact]
    public void Delayed_actions_run_in_order_and_can_add_more_actions()
    {
        host.StartGame();
        foreach (var name in new[] { "a", "b", "c" })
        {
            NimbrelRx.RunActionDelayScaledTime(() =>
            {
                events.Add(name);
                // The delay of an action that is added here starts now, not in the next frame.
                if (name == "a") NimbrelRx.RunActionDelayScaledTime(() => events.Add($"later {Time.FrameCount}"), 0.1f);
            }, 0.1f);
        }
        NimbrelRx.RunActionDelayScaledTime(null, 0.1f);
        for (var i = 0; i < 7; i++) host.Frame();
        Assert.Equal(["a", "b", "c"], events);
        var now = Time.FrameCount;
        host.Run(1);
        Assert.Equal($"later {now + 6}", events[^1]);
    }

    [Fact]
    public void AppTime_and_UnscaledAppTime_are_paused_in_the_background()
    {
        host.StartGame();
        NimbrelRx.onApplicationPause.Subscribe(paused => events.Add(paused ? "pause" : "resume"));
        host.Run(1);
        var before = NimbrelRx.UnscaledAppTime;
        App.SetPaused(true);
        host.Run(1);
        App.SetPaused(false);
        host.Frame(30);
        Assert.Equal(before, NimbrelRx.UnscaledAppTime);
        Time.Scale = 0.5f;
        host.Run(1);
        Assert.Equal(before + 1f, NimbrelRx.UnscaledAppTime, 0.001f);
        Assert.Equal(before + 0.5f, NimbrelRx.AppTime, 0.001f);
        Assert.Equal(["pause", "resume"], events);
    }

    [Fact]
    public void Disposables_bound_to_a_destroyed_object_are_disposed_at_the_next_scene_load()
    {
        host.StartGame();
        var kept = host.Add(new SceneObject("kept"));
        kept.KeepAcrossScenes();
        var destroyed = host.Add(new SceneObject("gone"));
        foreach (var x in new[] { kept, destroyed })
            NimbrelRx.DisposeWhenObjectDestroyed(new DisposableAction(() => events.Add(x.Name)), x);
        var cancelled = new DisposableAction(() => events.Add("cancelled"));
        NimbrelRx.DisposeWhenObjectDestroyed(cancelled, destroyed);
        Assert.Throws<ArgumentException>(() => NimbrelRx.DisposeWhenObjectDestroyed(cancelled, kept));
        NimbrelRx.CancelDisposeWhenObjectDestroyed(cancelled);

        destroyed.Destroy();
        host.Run(0.1);
        Assert.Empty(events);
        for (var i = 0; i < 2; i++)
        {
            Scenes.Load("next", new SceneTemplate(() => []));
            host.Frame();
        }
        Assert.Equal(["gone"], events);
    }

    [Fact]
    public void RunFunc_returns_a_token_with_the_result_or_the_exception()
    {
        host.StartGame();
        var failure = new InvalidOperationException("no");
        var now = NimbrelRx.RunFunc<int>(() => throw failure);
        Assert.Same(failure, now.Exception);

        WaitToken<int> value = null!, broken = null!, late = null!;
        RunOnOtherThread(() =>
        {
            value = NimbrelRx.RunFunc(() => Environment.CurrentManagedThreadId);
            broken = NimbrelRx.RunFunc<int>(() => throw failure);
            late = NimbrelRx.RunFuncDelay(() => 7, 0.5f, ignoreTimeScale: true);
        });
        Assert.True(value.IsUnfinished && broken.IsUnfinished);
        host.Frame();
        Assert.Equal(Environment.CurrentManagedThreadId, value.Result);
        Assert.Same(failure, broken.Exception);
        Assert.Equal(2, host.Errors.Count());
        host.Run(0.4);
        Assert.True(late.IsUnfinished);
        host.Run(0.2);
        Assert.Equal(7, late.Result);
    }

    [Fact]
    public void Routines_can_be_started_and_stopped_from_any_thread()
    {
        host.StartGame();
        var steps = 0;
        WaitToken<Routine> started = null!;
        RunOnOtherThread(() =>
        {
            Assert.Null(NimbrelRx.RunRoutine(Count()));
            started = NimbrelRx.RunRoutineAsync(Count());
        });
        Assert.Equal("Only call RunRoutine in main thread, use RunRoutineAsync instead", Assert.Single(host.Errors));
        Scenes.Load("next", new SceneTemplate(() => []));
        for (var i = 0; i < 3; i++) host.Frame();
        Assert.Equal(2, steps);
        RunOnOtherThread(() => NimbrelRx.StopRunRoutine(started.Result));
        NimbrelRx.StopRunRoutine(null);
        host.Run(1);
        Assert.Equal(2, steps);
        Assert.True(started.Result.IsDone);

        IEnumerator Count()
        {
            for (; ; steps++) yield return null;
        }
    }

    [Fact]
    public void An_idle_frame_allocates_no_memory()
    {
        host.StartGame();
        NimbrelRx.RunActionDelay(() => { }, 1000f, useUnscaledTime: false);
        host.Run(1);
        Assert.Equal(0, Host.MeasureAllocatedBytes(() => host.Run(2)));
    }
}
