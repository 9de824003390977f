namespace Game.Tests.Battle;

public class EngineVariantTests
{
    [Fact]
    public void A_state_machine_without_a_pause_function_cannot_be_paused()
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
            "Cannot stop because is in progress: Start", "Cannot stop when stopped!", "Cannot pause when not running!",
            "Undeclared ExecutePause function for engine!",
        ], host.Errors);
    }

    [Fact]
    public void An_async_state_machine_postpones_Start_calls_made_during_a_transition()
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
    public void An_async_state_machine_restores_its_state_if_a_transition_throws()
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
