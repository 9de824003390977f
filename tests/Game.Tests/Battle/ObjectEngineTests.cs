namespace Game.Tests.Battle;

public class ObjectEngineTests
{
    private sealed class Machine : ObjectEngine
    {
        public readonly List<string> Events = [];
        public Func<string, bool>? During;

        protected override bool ExecuteStartEngine(EngineParameters p) => Do("start");
        protected override bool ExecuteStopEngine(EngineParameters p) => Do("stop");
        protected override bool ExecutePauseEngine(EngineParameters p) => Do("pause");
        protected override bool ExecuteResumeEngine(EngineParameters p) => Do("resume");
        protected override void OnEngineStart(EngineParameters p) => Events.Add("started");

        private bool Do(string step)
        {
            Events.Add(step);
            return During?.Invoke(step) ?? true;
        }
    }

    private static Machine Make(Host host) => host.Add(new SceneObject("machine") { new Machine() }).Require<Machine>();

    public static TheoryData<string, string, bool, EngineState, string?> Transitions => new()
    {
        { "", "stop", true, EngineState.Stopping, null },
        { "", "pause", true, EngineState.Pausing, null },
        { "", "resume", true, EngineState.Running, null },
        { "start", "start", false, EngineState.Running, "Cannot start when started!" },
        { "start", "resume", false, EngineState.Running, "Cannot resume when not pausing!" },
        { "start pause", "resume", true, EngineState.Running, null },
        { "start pause", "pause", false, EngineState.Pausing, "Cannot pause when not running!" },
        { "start pause", "stop", true, EngineState.Stopping, null },
        { "start stop", "stop", false, EngineState.Stopping, null },
        { "start stop", "start", true, EngineState.Running, null },
    };

    [Theory, MemberData(nameof(Transitions))]
    public void An_object_cannot_enter_its_current_engine_state(string before, string call, bool taken, EngineState after, string? error)
    {
        using var host = new Host();
        var machine = Make(host);
        foreach (var step in before.Split(' ', StringSplitOptions.RemoveEmptyEntries)) Assert.True(Call(step));

        Assert.Equal(taken, Call(call));
        Assert.Equal(after, machine.EngineState);
        Assert.Equal(error is null ? [] : [error], host.Errors);

        bool Call(string step) => step switch
        {
            "start" => machine.StartEngine(1f, default),
            "stop" => machine.StopEngine(1f, default),
            "pause" => machine.PauseEngine(1f, default),
            _ => machine.ResumeEngine(1f, default),
        };
    }

    [Fact]
    public void Only_the_Queue_methods_can_be_called_during_a_state_transition()
    {
        using var host = new Host();
        var machine = Make(host);
        machine.During = step =>
        {
            if (step != "start") return true;
            Assert.True(machine.IsRunning);
            Assert.False(machine.StopEngineForce(2f, default));
            machine.QueueStopEngine(2f, default);
            machine.QueueStartEngine(3f, default);
            machine.QueuePauseEngine(4f, default);
            machine.During = null;
            return true;
        };

        Assert.True(machine.StartEngine(1f, default));
        Assert.Equal(["start", "started", "stop", "start", "started", "pause"], machine.Events);
        Assert.Equal(EngineState.Pausing, machine.EngineState);
        Assert.Equal(["Cannot stop force because is in progress: Start"], host.Errors);
    }

    [Fact]
    public void A_refused_state_transition_leaves_the_state_unchanged()
    {
        using var host = new Host();
        var machine = Make(host);
        machine.During = _ => false;
        Assert.False(machine.StartEngine(1f, default));
        Assert.Equal((EngineState.Null, ObjectEngine.Never), (machine.EngineState, machine.lastEngineStartTime));

        machine.During = _ => throw new InvalidOperationException("broken");
        Assert.False(machine.StartEngine(1f, default));
        Assert.Equal(EngineState.Running, machine.EngineState);
        Assert.Contains("broken", Assert.Single(host.Errors));
    }

    private sealed class OneShotCombat : ObjectCombat
    {
        protected override void ExecuteStartCombat(bool useDelayStart) => EndCombat(true);
    }

    [Fact]
    public void An_attack_that_ends_immediately_still_raises_its_start_and_end_events()
    {
        using var host = new Host();
        var raisedEvents = new List<string>();
        var combat = new OneShotCombat { autoStart = true, onCombatStartOnce = { () => raisedEvents.Add("template once") } };
        combat.onCombatStartOnce.AddListener(() => raisedEvents.Add("added once"));
        combat.onCombatEnd.AddListener(complete => raisedEvents.Add($"end {complete}"));
        host.Add(new SceneObject("enemy") { combat });
        host.Frame();
        combat.StartCombat(false);
        Assert.Equal(["template once", "added once", "end True", "template once", "end True"], raisedEvents);
    }
}
