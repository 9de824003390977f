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
    public void A_smooth_time_scale_change_that_ends_during_a_pause_takes_effect_when_the_pause_ends()
    {
        using var host = new Host().StartGame();
        var time = TimeScaleController.Instance;
        time.ChangeTimeSmooth(0.2f, 0.01f);
        time.PauseTime();
        host.Frame();
        Assert.Equal(0f, Time.Scale);
        time.CancelPauseTime();
        Assert.Equal((0.2f, 0.004f), (Time.Scale, Time.PhysicsStep));
    }

    [Fact]
    public void A_hit_stop_slows_the_game_without_changing_the_time_scale()
    {
        using var host = new Host().StartGame();
        var time = TimeScaleController.Instance;
        time.ChangeTimeSmooth(0.5f, 0.2f);
        Time.HitStop(0.1f, 0.6f);
        Assert.InRange(RunFor(0.2f), 0.03f, 0.07f);
        Assert.Equal((0.5f, 0.01f), (Time.Scale, Time.PhysicsStep));

        // A pause also pauses the hit stop, and afterwards restores the time scale from before the hit stop.
        time.PauseTime();
        Assert.Equal(0f, RunFor(1f));
        time.CancelPauseTime();
        Assert.Equal(0.5f, Time.Scale);
        time.CancelChangeTime();
        Assert.InRange(RunFor(0.1f), 0.04f, 0.06f);
        host.Run(0.4);
        Assert.Equal(0.1f, RunFor(0.1f), 0.001f);

        float RunFor(float seconds)
        {
            var start = Time.Now;
            host.Run(seconds);
            return Time.Now - start;
        }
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
