namespace Game.Tests.Battle;

public class EngineVariantTests
{
    [Fact]
    public void A_missing_step_refuses_and_queued_calls_run_after_the_transition()
    {
        using var host = new Host();
        EngineSimulation engine = null!;
        engine = new EngineSimulation(_ =>
        {
            Assert.False(engine.Stop(1f, default));
            engine.QueueStop(2f, default);
            return true;
        }, _ => true);
        Assert.True(engine.Start(1f, default));
        Assert.Equal((EngineState.Stopping, 1f, 2f), (engine.State, engine.lastStartTime, engine.lastStopTime));
        Assert.False(engine.Stop(3f, default));
        Assert.False(engine.Pause(3f, default));
        Assert.False(engine.PauseForce(3f, default));
        Assert.Equal(EngineState.Stopping, engine.State);
        Assert.Equal(
        [
            "Cannot stop because is in progress: Start", "Cannot stop when stopped!", "Cannot pause when not running!", "Undeclared ExecutePause function for engine!",
        ], host.Errors);
    }

    [Fact]
    public void An_engine_with_tokens_takes_calls_at_a_busy_moment_and_answers_them_later()
    {
        using var host = new Host();
        WaitToken<bool> first = new(), second = new();
        EngineAsyncSimulation engine = null!;
        engine = new EngineAsyncSimulation(_ =>
        {
            engine.Start(second, 2f, default);
            Assert.False(second.IsFinished);
            return true;
        }, _ => true);
        engine.Start(first, 1f, default);
        Assert.Equal((true, false), (first.Result, second.Result));
        Assert.Equal(["Cannot start when started!"], host.Errors);
    }

    private sealed class Broken : ObjectEngineAsync
    {
        protected override bool ExecuteStartEngine(EngineParameters parameters) => true;
        protected override bool ExecuteStopEngine(EngineParameters parameters) => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void A_failing_step_of_an_object_with_tokens_puts_the_state_back()
    {
        using var host = new Host();
        var engine = host.Add(new SceneObject("engine") { new Broken() }).Require<Broken>();
        var result = new WaitToken<bool>();
        engine.StartEngine(null, 1f, default);
        engine.StopEngine(result, 2f, default);
        Assert.Equal((EngineState.Running, false), (engine.State, result.Result));
        Assert.Contains("broken", Assert.Single(host.Errors));
    }
}
