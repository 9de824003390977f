namespace Game.Tests.Battle;

public sealed class TimeScaleTests
{
    [Fact]
    public void A_change_during_a_pause_shows_when_the_pause_ends()
    {
        using var host = new Host().StartGame();
        var time = TimeScaleController.Instance;
        time.PauseTime();
        time.PauseTime();
        time.ChangeTime(0.5f);
        Assert.Equal(0f, Time.Scale);
        time.CancelPauseTime();
        Assert.Equal((0.5f, 0.01f), (Time.Scale, Time.PhysicsStep));
        time.CancelChangeTime();
        Assert.Equal((1f, 0.02f), (Time.Scale, Time.PhysicsStep));
    }

    [Fact]
    public void A_smooth_change_waits_while_the_game_is_paused()
    {
        using var host = new Host().StartGame();
        var time = TimeScaleController.Instance;
        time.ChangeTimeSmooth(0.2f, 0.5f);
        host.Run(0.25f);
        Assert.InRange(Time.Scale, 0.55f, 0.65f);
        time.PauseTime();
        host.Run(1f);
        time.CancelPauseTime();
        Assert.InRange(Time.Scale, 0.55f, 0.65f);
        host.Run(0.4f);
        Assert.Equal(0.2f, Time.Scale, 4);
    }

    [Fact]
    public void Time_holds_its_breath_only_where_nobody_else_slowed_it()
    {
        using var host = new Host().StartGame();
        var time = TimeScaleController.Instance;
        time.SlowDownBriefly(0.1f, 0.6f, after: 0.3f);
        host.Run(0.2f);
        Assert.Equal(1f, Time.Scale);
        host.Run(0.2f);
        Assert.InRange(Time.Scale, 0.1f, 0.5f);
        // Slow time that begins meanwhile stays as slow as it was asked for.
        time.ChangeTime(0.2f);
        time.SlowDownBriefly(0.1f, 0.6f);
        host.Run(1f);
        Assert.Equal(0.2f, Time.Scale);
        time.CancelChangeTime();
        time.SlowDownBriefly(0.1f, 0.6f);
        host.Run(0.7f);
        Assert.Equal((1f, 0.02f), (Time.Scale, Time.PhysicsStep));
    }

    [Fact]
    public void The_next_scene_begins_at_the_usual_pace()
    {
        using var host = new Host().StartGame();
        TimeScaleController.Instance.PauseTime();
        Scenes.Load("next", new SceneTemplate(() => []));
        host.Frame();
        Assert.Equal((1f, 0.02f), (Time.Scale, Time.PhysicsStep));
        Assert.False(TimeScaleController.Instance.timePausing);
    }
}
