using System.Collections;
using static Game.Tests.Threads;
using static Nimbrel.RxSystem.OldWaitToken.OldWaitTokenExtension;
using Old = Nimbrel.RxSystem.OldWaitToken;

namespace Game.Tests.Core;

public sealed class WaitTokenTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly List<string> events = [];

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_WaitToken_calls_its_own_callbacks_before_those_of_its_child_tokens()
    {
        var token = new WaitToken<int>();
        void LogFinish(string name, WaitToken<int> from) => from.OnFinish(t => events.Add($"{name}{t.Result}"));
        var first = token.CreateChild();
        LogFinish("first", first);
        LogFinish("below", first.CreateChild());
        LogFinish("second", token.CreateChild());
        LogFinish("a", token);
        token.OnFinish(_ => throw new InvalidOperationException("deaf"));
        LogFinish("b", token);
        token.SetResult(7);
        LogFinish("late", token);
        LogFinish("late child", token.CreateChild());
        Assert.Equal(["a7", "b7", "first7", "below7", "second7", "late7", "late child7"], events);
        Assert.Contains("deaf", Assert.Single(host.Errors));
    }

    [Fact]
    public void A_token_finished_on_another_thread_runs_its_callbacks_in_the_next_frame()
    {
        var token = new WaitToken();
        var child = token.CreateChild();
        token.OnFinish(_ => events.Add("a")).OnFinish(_ => events.Add(NimbrelRx.IsMainThread ? "b" : "wrong thread"));
        RunOnOtherThread(token.SetResult);
        Assert.True(child.HasResulted);
        Assert.Empty(events);
        host.Frame();
        Assert.Equal(["a", "b"], events);
    }

    public static TheoryData<Action<WaitToken<int>>, bool, bool, bool> Outcomes => new()
    {
        { t => t.SetResult(5), true, false, false },
        { t => t.Cancel(), false, true, false },
        { t => t.SetFault(42, "x"), false, false, true },
    };

    [Theory, MemberData(nameof(Outcomes), DisableDiscoveryEnumeration = true)]
    public void A_token_that_has_finished_ignores_further_results(Action<WaitToken<int>> finish, bool resulted, bool canceled, bool faulted)
    {
        var token = new WaitToken<int>(startWaitNow: false);
        Assert.True(token is { IsWaiting: false, HasResultedOrUnfinished: true });
        Assert.Equal("WaitToken is not finished. Please wait!", Assert.Throws<NullReferenceException>(() => token.Result).Message);
        token.StartWait();
        Assert.True(token.IsWaiting);
        var calls = 0;
        token.OnFinish(_ => calls++);
        finish(token);
        token.SetResult(6);
        token.Cancel();
        token.SetFault("late");
        Assert.Equal(1, calls);
        Assert.Equal((resulted, canceled, faulted), (token.HasResulted, token.IsCanceled, token.IsFaulted));
        Assert.True(token is { IsFinished: true, IsWaiting: false, IsStartedWait: true });
        Assert.Equal(
            ["WaitToken finished, cannot set result!", "WaitToken finished, cannot cancel!", "WaitToken finished, cannot set fault!"],
            host.Logs.Where(e => e.Level >= LogLevel.Warning).Select(e => e.Text));
    }

    [Fact]
    public void A_failed_token_keeps_its_exception_or_error_details()
    {
        var coded = WaitToken<int>.CreateFaulted(42, "x");
        Assert.Equal("Error Code: 42\nError Message: x\n", coded.FaultToString());
        Assert.Equal(coded.FaultToString(), coded.Exception!.Message);
        Assert.Same(coded.Exception, Assert.Throws<Exception>(() => coded.Result));

        var raw = new IOException("disk");
        var child = WaitToken<int>.CreateFaulted(raw).CreateChild();
        Assert.Same(raw, Assert.Throws<IOException>(() => child.Result));
        Assert.Equal("No result because was canceled", Assert.Throws<Exception>(() => WaitToken<int>.CreateCanceled().Result).Message);

        Assert.Empty(host.Errors);
        Assert.Null(WaitToken.CreateHasResulted().FaultToString());
        Assert.Null(new WaitToken().FaultToString());
        Assert.Equal(
            ["Cannot get fault string because wait token is not fault", "Cannot get fault string because wait token is not finished"], host.Errors);
    }

    [Fact]
    public void A_WaitToken_cannot_be_the_child_of_two_others()
    {
        var token = new WaitToken();
        var child = token.CreateChild();
        token.AddChild(child);
        token.AddChild(token);
        child.SetParent(new WaitToken());
        Assert.Equal(["Cannot add self is child", "This child already has parent"], host.Errors);
        host.ClearLogs();
        token.Cancel();
        Assert.True(child.IsCanceled);
        Assert.DoesNotContain(host.Logs, e => e.Level >= LogLevel.Warning);
    }

    [Theory]
    [InlineData(0.5f, 2f, 31, true)]
    [InlineData(9f, 2f, 121, false)]
    public void OnFinishTimeOut_runs_its_callback_when_the_token_finishes_or_times_out(float takes, float timeout, int frames, bool finished)
    {
        var token = new WaitToken();
        var start = Time.FrameCount;
        NimbrelRx.RunRoutine(Finish());
        token.OnFinishTimeOutScaledTime(t => events.Add($"{Time.FrameCount - start} {t.IsFinished}"), timeout);
        host.Run(10);
        var (at, outcome) = (int.Parse(events.Single().Split(' ')[0]), events.Single().Split(' ')[1]);
        // Rounding can make the timeout expire one frame early.
        Assert.InRange(at, frames - 1, frames);
        Assert.Equal($"{finished}", outcome);
        token.OnFinishTimeOutUnscaledTime(_ => events.Add("at once"), 1f);
        Assert.Equal("at once", events[^1]);

        IEnumerator Finish()
        {
            yield return new WaitSeconds(takes);
            token.SetResult();
        }
    }

    [Fact]
    public void Code_that_awaits_a_token_continues_on_the_main_thread_even_if_the_token_fails()
    {
        var mainThreadId = Environment.CurrentManagedThreadId;
        var tokens = new WaitToken<int>[] { new(), new(), new() };
        var both = new WaitToken<int, string>();
        var work = Work();
        Assert.Empty(events);
        RunOnOtherThread(() => tokens[0].SetResult(5));
        // Code that awaits these tokens must run in a later frame, not inside the calls that finish them.
        tokens[1].Cancel();
        tokens[2].SetFault("x");
        both.SetResult2("two");
        Assert.Empty(events);
        host.Run(0.1);
        Assert.Equal(["5", "True", "x"], events);
        both.SetResult1(1);
        Assert.True(host.RunUntilDone(() => work.IsCompleted));
        Assert.True(work.IsCompletedSuccessfully);
        Assert.Equal("1 two", events[^1]);
        Assert.Same(tokens[0].WaitTask(), tokens[0].WaitTask());
        Assert.True(tokens[0].WaitTask().IsCompleted);

        async Task Work()
        {
            events.Add($"{(await tokens[0]).Result}");
            events.Add($"{(await tokens[1]).IsCanceled}");
            WaitTokenBase third = tokens[2];
            events.Add((await third).ErrorMessage!);
            var pair = await both;
            events.Add($"{pair.Result1} {pair.Result2}");
            Assert.Equal(mainThreadId, Environment.CurrentManagedThreadId);
        }
    }

    [Fact]
    public void Awaiting_a_token_does_not_block_a_thread()
    {
        var tokens = Enumerable.Range(0, 1000).Select(_ => new WaitToken()).ToList();
        var all = Task.WhenAll(tokens.Select(t => t.WaitTask()));
        var saved = Task.Run(() => events.Add("saved"), TestContext.Current.CancellationToken);
        Assert.True(host.RunUntilDone(() => saved.IsCompleted));
        foreach (var token in tokens) token.SetResult();
        Assert.True(host.RunUntilDone(() => all.IsCompleted));
    }

    [Fact]
    public void Only_one_of_several_threads_can_finish_a_token()
    {
        for (var round = 0; round < 200; round++)
        {
            var token = new WaitToken<int, int>();
            var child = new WaitToken<int, int>();
            var calls = 0;
            token.OnFinish(_ => calls++);
            Parallel.Invoke(() => token.SetResult1(1), () => token.SetResult2(2), () => token.AddChild(child), () => _ = token.WaitTask());
            host.Frame();
            Assert.Equal(1, calls);
            Assert.Equal((1, 2), (child.Result1, child.Result2));
            Assert.True(token.WaitTask().IsCompleted);
        }
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_token_with_two_results_succeeds_when_both_are_set()
    {
        var pair = new WaitToken<int, string>();
        pair.OnFinish(t => events.Add($"pair {t.Result1} {t.Result2}"));
        var early = pair.CreateChild();
        pair.SetResult2("two");
        var late = pair.CreateChild();
        Assert.Throws<NullReferenceException>(() => pair.Result2);
        pair.SetResult2("again");
        early.OnFinish(_ => events.Add("early"));
        pair.SetResult1(1);
        pair.SetResult1(3);
        Assert.Equal(["pair 1 two", "early"], events);
        Assert.Equal((1, "two"), (late.Result1, late.Result2));
        Assert.Equal(["Result 2 has been set, cannot set again!", "WaitToken finished, cannot set result!"], host.Errors);

        var half = new WaitToken<int, string>();
        half.SetResult1(1);
        half.Cancel();
        Assert.False(half.HasResulted);
        Assert.Equal("No result because was canceled", Assert.Throws<Exception>(() => half.Result1).Message);
    }

    [Fact]
    public void Routines_can_wait_for_a_token_a_task_the_call_of_an_action_or_unscaled_time()
    {
        var token = new WaitToken();
        var failing = new WaitForTaskEnd(() => throw new IOException("disk"));
        var canceled = new WaitForTaskEnd(Task.FromCanceled(new CancellationToken(true)), startTask: false);
        Action? signal = null;
        var signalled = new WaitForActionInvoke(ref signal);
        var second = new WaitForSecondsUnscaledTime(1f);
        NimbrelRx.RunRoutine(Body());
        host.Run(0.5);
        Assert.Empty(events);
        token.Cancel();
        host.Frame();
        Assert.Equal(["token"], events);
        Assert.True(host.RunUntilDone(() => events.Count == 2));
        Assert.Contains("disk", failing.Exception!.ToString());
        host.Run(0.5);
        signal!();
        Time.Scale = 0f;
        host.Frame();
        Assert.Equal("signal", events[^1]);
        var start = Time.UnscaledNow;
        Assert.True(host.RunUntil(() => events[^1] == "two seconds"));
        Assert.Equal(2f, Time.UnscaledNow - start, 0.05f);
        Assert.Equal(["Task Canceled"], host.Errors);

        IEnumerator Body()
        {
            yield return token;
            events.Add("token");
            yield return failing;
            yield return canceled;
            events.Add("tasks");
            yield return signalled;
            events.Add("signal");
            yield return second;
            yield return second;
            events.Add("two seconds");
        }
    }

    [Fact]
    public void Waiting_for_clicks_leaves_no_listeners_behind()
    {
        var button = new Button();
        var x = host.Add(new SceneObject("button") { button });
        var token = button.WaitClick();
        NimbrelRx.RunRoutine(Body());
        for (var i = 0; i < 3; i++)
        {
            Assert.Empty(events);
            button.Click();
            host.Frame();
        }
        Assert.True(token.HasResulted);
        Assert.Equal(["three clicks"], events);
        Assert.Equal(0, button.Clicked.Count);
        Assert.Empty(host.Errors);

        x.DestroyNow();
        Assert.False(new WaitForButtonClick(button).KeepWaiting);
        Assert.Equal("Button to wait is null!", Assert.Single(host.Errors));

        IEnumerator Body()
        {
            yield return new WaitForButtonClick(button, 3);
            events.Add("three clicks");
        }
    }

    [Fact]
    public void OldWaitToken_works_like_WaitToken_except_for_method_names_and_error_messages()
    {
        var plain = new Old.WaitToken();
        plain.NotifyOtherWhenFinished(plain);
        plain.SetSuccess();
        var value = new Old.WaitToken<int>();
        value.WaitOtherFinished(Old.WaitToken<int>.CreateSucceeded(5));
        value.SetResult(6);
        var pair = new Old.WaitToken<int, int>();
        pair.NotifyOtherWhenFinished(new());
        pair.SetResult1(1);
        pair.SetResult1(1);
        Assert.True(plain.IsSucceeded && value is { IsSucceeded: true, Result: 5 } && !pair.IsSucceeded);
        Assert.Equal(
            [
                "WaitToken finished, cannot set success!",
                "WaitToken finished, cannot set result!",
                "Result 1 has been set, cannot set again!",
            ],
            host.Errors);
        pair.IsStartedWait = false;
        Assert.False(pair.IsWaiting);
    }
}
