namespace Game.Tests.Battle;

public sealed class TimeScaleTests
{
    [Fact]
    public void A_time_scale_change_during_a_pause_takes_effect_when_the_pause_ends()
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
    public void Pausing_the_game_also_pauses_a_smooth_time_scale_change()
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
    public void Brief_slow_motion_does_not_start_if_time_is_already_slowed()
    {
        using var host = new Host().StartGame();
        var time = TimeScaleController.Instance;
        time.SlowDownBriefly(0.1f, 0.6f, after: 0.3f);
        host.Run(0.2f);
        Assert.Equal(1f, Time.Scale);
        host.Run(0.2f);
        Assert.InRange(Time.Scale, 0.1f, 0.5f);
        // Slow motion set with ChangeTime must not be changed by a brief slow motion.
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
    public void A_scene_starts_at_normal_speed_even_if_the_previous_one_was_paused()
    {
        using var host = new Host().StartGame();
        TimeScaleController.Instance.PauseTime();
        Scenes.Load("next", new SceneTemplate(() => []));
        host.Frame();
        Assert.Equal((1f, 0.02f), (Time.Scale, Time.PhysicsStep));
        Assert.False(TimeScaleController.Instance.timePausing);
    }
}
