/*
 * Checks when routines and async routines resume, how they end and what they log, by running real
 * components on a Host frame by frame. A test starts a routine on an owner that already sits in
 * the host, advances with Host.Frame or Host.Run, and compares the entries the bodies left in
 * Calls. TakeCalls hands over the entries so far, so the next comparison sees only new ones.
 * StartRoutine runs a body up to its first wait before it returns, so a routine can be done before
 * any frame.
 */
using System.Collections;

namespace Engine.Tests.Kernel;

public sealed class RoutineTests : KernelTest
{
    /// <summary>
    /// The expected count is seconds times frame rate, but at least one: 0.3 s at 50 frames per
    /// second gives 15, and a wait of 0 s still costs a frame.
    /// </summary>
    [Theory]
    [InlineData(60f, 0f, 1)]
    [InlineData(60f, 0.1f, 6)]
    [InlineData(50f, 0.3f, 15)]
    [InlineData(60f, 2f, 120)]
    public void A_wait_in_a_routine_is_exact_to_the_frame_even_after_hours_of_uptime(float framesPerSecond, float seconds, int frames)
    {
        Host.FramesPerSecond = framesPerSecond;
        var owner = new Ticker();
        Host.Add(new SceneObject("a") { owner });
        // After ten hours, a float clock would only have a resolution of 4 ms.
        foreach (var uptime in new[] { 0.25, 36000.0 })
            foreach (var wait in new object[] { new WaitSeconds(seconds), new WaitRealSeconds(seconds) })
            {
                for (var i = 0; i < 3; i++) Host.Frame(uptime / 3);
                var run = owner.StartRoutine(Twice(wait));
                // Two waits of 15 frames must leave the routine unfinished after 29 frames and
                // done after the 30th, so being one frame early or late fails.
                for (var i = 0; i < 2 * frames - 1; i++) Host.Frame();
                Assert.False(run.IsDone);
                Host.Frame();
                Assert.True(run.IsDone);
            }

        static IEnumerator Twice(object wait)
        {
            // Both waits yield the same object, so it must not hold on to the deadline of its
            // first use.
            yield return wait;
            yield return wait;
        }
    }

    [Fact]
    public void A_routine_stopped_by_its_own_code_ends_at_its_next_wait()
    {
        foreach (var end in new Action<Component, Routine?>[]
            { (_, r) => r!.Stop(), (c, _) => c.Object.Active = false, (c, _) => c.Object.DestroyNow() })
        {
            var owner = new Ticker();
            Host.Add(new SceneObject("a") { owner });
            Routine? run = null;
            run = owner.StartRoutine(Body());
            Host.Frame();
            Host.Frame();
            Assert.Equal(["rest of the step", "cleaned up"], TakeCalls());
            Assert.True(run.IsDone);
            run.Stop();

            IEnumerator Body()
            {
                try
                {
                    // Without this wait, the body would call end inside StartRoutine, while run is
                    // still null.
                    yield return null;
                    end(owner, run);
                    Calls.Add("rest of the step");
                    yield return null;
                    Calls.Add("never");
                }
                finally
                {
                    // The iterator is left standing at a yield, so this block runs only because
                    // the engine disposes it.
                    Calls.Add("cleaned up");
                }
            }
        }
        Assert.Empty(Host.Errors);
    }

    [Fact]
    public void Routines_can_wait_for_tasks_and_for_other_routines()
    {
        var owner = new Ticker();
        Host.Add(new SceneObject("a") { owner });
        var work = new TaskCompletionSource();
        var run = owner.StartRoutine(Outer());
        // WaitEndOfFrame resumes within the frame that is running, so the entry carries frame
        // count 1 and not 2.
        Host.Frame();
        Assert.Equal(["inner 1", "drawn 1", "inner 2"], TakeCalls());
        Host.Run(0.1);
        Assert.Empty(Calls);
        work.SetResult();
        Host.Frame();
        Assert.True(run.IsDone);
        Assert.Equal(["worked"], Calls);

        IEnumerator Outer()
        {
            yield return Inner();
            yield return owner.StartRoutine(Work());
            Calls.Add("worked");
        }

        IEnumerator Inner()
        {
            Calls.Add("inner 1");
            yield return WaitEndOfFrame.Instance;
            Calls.Add($"drawn {Time.FrameCount}");
            Calls.Add("inner 2");
        }

        IEnumerator Work()
        {
            yield return work.Task;
        }
    }

    [Fact]
    public void Errors_in_routines_are_logged_with_their_owner()
    {
        var owner = new Ticker();
        var x = Host.Add(new SceneObject("engine room") { owner });
        // Broken contains no yield, so it throws as soon as Failing calls it. StartRoutine does
        // not pass the exception on but returns a finished routine.
        Assert.True(owner.StartRoutine(Failing()).IsDone);
        var waiting = owner.StartRoutine(WaitingFor(Task.FromException(new InvalidOperationException("no air"))));
        Host.Frame();
        Assert.True(waiting.IsDone);
        Assert.Empty(Calls);
        x.Active = false;
        Assert.True(owner.StartRoutine(Forever()).IsDone);
        // One entry each for the thrown exception, the faulted task and the start on an inactive
        // object.
        Assert.Equal(3, Host.Logs.Count(e => e.Level >= LogLevel.Error && e.ToString().Contains("engine room")));

        IEnumerator WaitingFor(Task work)
        {
            yield return work;
            Calls.Add("as if nothing had happened");
        }

        static IEnumerator Failing()
        {
            yield return Broken();
        }

        static IEnumerator Broken() => throw new InvalidOperationException("leak");
    }

    [Fact]
    public void Async_routines_wait_in_game_time_or_real_time_and_end_with_their_owner()
    {
        var owner = new Ticker();
        Host.Add(new SceneObject("screen") { owner });
        // With game time at a standstill, a whole second satisfies the real wait but not the game
        // wait after it.
        Time.Scale = 0f;
        AsyncRoutine.Start(async () =>
        {
            try
            {
                await owner.WaitRealSeconds(0.2f);
                Calls.Add("real");
                await owner.WaitSeconds(0.2f);
                Calls.Add("game");
                // This task never completes, so only the destruction of the owner can bring the
                // body to its finally block.
                await owner.WaitFor(new TaskCompletionSource<int>().Task);
            }
            finally
            {
                Calls.Add("over");
            }
        }, owner);
        Host.Run(1);
        Assert.Equal(["real"], TakeCalls());
        Time.Scale = 1f;
        Host.Run(0.3);
        Assert.Equal(["game"], TakeCalls());
        owner.Object.DestroyNow();
        Host.Frame();
        Assert.Equal(["over"], TakeCalls());
        Assert.Empty(Host.Errors);
    }

    [Fact]
    public void Exceptions_in_an_async_routine_are_logged()
    {
        var owner = new Ticker();
        Host.Add(new SceneObject("screen") { owner });
        AsyncRoutine.Start(async () =>
        {
            // Waiting first makes the exception arrive long after Start has returned, where no
            // caller could catch it.
            await owner.WaitSeconds(0.1f);
            // Cancellations are logged as errors, unless the owner was destroyed.
            await owner.WaitFor(Task.FromException<int>(new OperationCanceledException("no answer")));
        }, owner);
        Host.Run(0.5);
        var entry = Assert.Single(Host.Logs, x => x.Level >= LogLevel.Error);
        Assert.Equal((owner, "no answer"), (entry.Context, entry.Error?.Message));
    }
}
