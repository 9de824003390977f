/*
 * Checks how Scenes.Load replaces the running scene: the order of callbacks, failed builds, held
 * activation and load hooks. Load builds or rejects the new scene at once, but the swap happens in
 * a later Host.Frame, so the tests look at the state both before and after that frame. Named
 * supplies objects that write their callbacks to Calls, which serves as the record of the order.
 */
namespace Engine.Tests.Kernel;

public sealed class SceneTests : KernelTest
{
    [Fact]
    public void A_scene_change_destroys_the_old_scene_before_the_new_one_wakes()
    {
        var old = Host.Add(Named("old"));
        var kept = Host.Add(Named("kept", p => p.Wake = () => p.Object.KeepAcrossScenes(), children: Named("child")));
        Assert.Equal(["old wake", "old enabled", "kept wake", "kept enabled", "child wake", "child enabled"], Calls);
        Scenes.Loaded += scene => Calls.Add($"loaded {scene.Name}");
        // This frame gets the starts and first updates out of the way, so that the list below
        // holds the scene change alone.
        Host.Frame(0.001);
        TakeCalls();
        Scenes.Load("next", new SceneTemplate(() => [Named("new", p => p.Wake = () => Calls.Add($"old alive: {old.IsAlive()}"))]));
        Assert.True(old.IsAlive());
        Host.Frame(0.001);
        Assert.Equal(
            ["old disabled", "old destroyed", "new wake", "old alive: False", "new enabled", "loaded next",
                "new start", "kept update", "child update", "new update"], Calls);
    }

    [Fact]
    public void An_object_that_recreates_itself_when_destroyed_does_not_survive_a_scene_change()
    {
        void Return() => Host.Add(Named("phoenix", p => p.Destroyed = Return));
        Return();
        Scenes.Current.Roots[0].DestroyNow();
        Assert.Single(Scenes.Current.Roots);
        Scenes.Load("next", new SceneTemplate(() => []));
        Host.Frame();
        Assert.Empty(Scenes.Current.Roots);
        // Return builds three objects: one by hand and one in each of two destructions. The third
        // leaves no destroyed entry and no root, so the teardown cannot go on forever.
        Assert.Equal(2, CountCalls("phoenix destroyed"));
    }

    [Fact]
    public void The_old_scene_keeps_running_if_the_new_one_cannot_be_built()
    {
        var old = Host.Add(Named("old"));
        var failure = Assert.Throws<SceneLoadException>(
            () => Scenes.Load("next", new SceneTemplate(() => throw new FileNotFoundException("ship.json"))));
        Assert.Contains("next", failure.Message);
        Assert.Contains("ship.json", failure.Message);
        Assert.Contains("no such place", Assert.Throws<SceneLoadException>(() => Scenes.Load("no such place")).Message);
        // The frame shows that a failed load leaves no pending swap behind.
        Host.Frame();
        Assert.True(old.IsAlive());
    }

    [Fact]
    public void A_scene_that_loads_another_one_in_OnWake_still_runs_for_a_frame()
    {
        var next = new SceneTemplate(() => [Named("second")]);
        Scenes.Load("first", new SceneTemplate(() => [Named("first", p => p.Wake = () => Scenes.Load("second", next))]));
        Host.Frame(0.001);
        // The load requested during the wake has to wait for the next frame; otherwise "first"
        // would be replaced before its update.
        Assert.Equal(1, CountCalls("first update"));
        Host.Frame(0.001);
        Assert.Equal(1, CountCalls("second update"));
    }

    [Fact]
    public void The_progress_of_a_scene_load_stays_at_90_percent_until_activation_is_allowed()
    {
        var load = Scenes.Load("next", new SceneTemplate(() => [Named("new")]));
        // Setting this after Load is early enough, because the swap needs a frame.
        load.AllowActivation = false;
        Host.Run(0.1);
        Assert.Equal(0.9f, load.Progress);
        Assert.Empty(Calls);
        load.AllowActivation = true;
        Host.Frame();
        Assert.Equal(1f, load.Progress);
        Assert.Equal("next", Scenes.Current.Name);
    }

    [Fact]
    public void Load_hooks_run_once_between_OnWake_and_OnStart_of_the_first_scene()
    {
        App.LoadHooks.Add(() => Calls.Add("hook"));
        var scene = new SceneTemplate(() => [Named("a")]);
        Scenes.Load("one", scene);
        Host.Frame(0.001);
        Scenes.Load("two", scene);
        Host.Frame(0.001);
        Assert.Equal(["a wake", "a enabled", "hook", "a start", "a update"], Calls.Take(5));
        // The second load wakes a fresh object from the same template but must not run the hook
        // again.
        Assert.Equal(1, CountCalls("hook"));
    }
}
