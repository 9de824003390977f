namespace Engine.Tests;

public class AnimationTests
{
    private static (Skeleton Body, Transform Wing) Make(Host host)
    {
        var body = new Skeleton
        {
            Clips =
            [
                new Clip("flap", 1f) { { "wing", Pose.Rotation, (0f, 0f, Ease.Linear), (1f, 40f, Ease.Linear) }, { 0.5f, "beat" } },
                new Clip("bow", 1f, loops: false) { { "wing", Pose.Y, (0f, 2f) } },
            ],
        };
        var wing = new SceneObject("wing") { At = new(1f, 0f), Transform = { LocalRotation = 5f } };
        host.Add(new SceneObject("bird") { body, new SceneObject("joint") { wing } });
        return (body, wing.Transform);
    }

    [Fact]
    public void A_clip_animates_parts_relative_to_their_setup_pose()
    {
        using var host = new Host();
        var (body, wing) = Make(host);
        var beats = 0;
        body.EventFired += _ => beats++;
        body.Play("flap", 0.5f);
        body.ApplyPose();
        Assert.Equal(25f, wing.LocalRotation, 2);
        body.Speed = 2f;
        host.Run(2.2);
        Assert.Equal(5, beats);
        Assert.Equal("flap", body.PlayingClip);
        body.ReturnToSetupPose();
        host.Frame();
        Assert.Equal((5f, new Vector2(1f, 0f), null), (wing.LocalRotation, wing.LocalPosition, body.PlayingClip));
    }

    [Fact]
    public void A_crossfade_resets_properties_that_only_the_old_clip_animated()
    {
        using var host = new Host();
        var (body, wing) = Make(host);
        body.Play("flap", 0.5f);
        host.Frame();
        body.Play("bow", mix: 0.5f);
        host.Run(0.25);
        Assert.InRange(wing.LocalPosition.Y, 0.9f, 1.1f);
        Assert.InRange(wing.LocalRotation, 10f, 25f);
        host.Run(0.5);
        Assert.Equal((5f, 2f), (wing.LocalRotation, wing.LocalPosition.Y));
        Assert.False(body.IsFinished);
        host.Run(0.5);
        Assert.True(body.IsFinished);
    }

    [Fact]
    public void Animated_objects_do_not_jump_when_the_animation_changes_during_a_crossfade()
    {
        using var host = new Host();
        var (body, wing) = Make(host);
        body.Play("flap", 0.2f);
        host.Frame();
        foreach (var next in new[] { "bow", "flap", "bow", "flap" })
        {
            body.Play(next, mix: 0.4f);
            for (var i = 0; i < 10; i++)
            {
                var (place, angle) = (wing.LocalPosition, wing.LocalRotation);
                host.Frame();
                Assert.InRange(Vector2.Distance(place, wing.LocalPosition), 0f, 0.15f);
                Assert.InRange(wing.LocalRotation - angle, -3f, 3f);
            }
        }
        host.Run(0.4);
        Assert.Equal(new Vector2(1f, 0f), wing.LocalPosition);
    }

    [Fact]
    public void A_crossfade_between_rotating_clips_neither_jumps_nor_unwinds_full_turns()
    {
        using var host = new Host();
        var (body, wing) = Make(host);
        body.Clips.Add(new Clip("spin", 0.5f, loops: false) { { "wing", Pose.Rotation, (0f, 0f), (0.5f, 530f) } });
        body.Clips.Add(new Clip("spin back", 1f) { { "wing", Pose.Rotation, (0f, 0f, Ease.Linear), (1f, -360f, Ease.Linear) } });
        body.Play("spin");
        host.Run(0.6);
        body.Play("spin back", mix: 0.2f);
        for (var i = 0; i < 15; i++)
        {
            var angle = wing.LocalRotation;
            host.Frame();
            Assert.InRange(MathF.IEEERemainder(wing.LocalRotation - angle, 360f), -30f, 0f);
        }
    }

    [Fact]
    public void The_first_clip_starts_without_a_crossfade_even_if_another_replaces_it_at_once()
    {
        using var host = new Host();
        var (body, wing) = Make(host);
        body.Clips.Add(new Clip("hide", 1f) { { "wing", Pose.Scale, (0f, 0f) } });
        for (var i = 0; i < 2; i++)
        {
            body.Play("hide", mix: 0.5f);
            body.Play("hide", mix: 0.5f);
            host.Frame();
            Assert.Equal(Vector2.Zero, wing.LocalScale);
            body.ReturnToSetupPose();
        }
    }

    [Fact]
    public void A_part_that_was_never_animated_keeps_its_size_when_a_crossfade_begins()
    {
        using var host = new Host();
        var (body, wing) = Make(host);
        body.Clips.Add(new Clip("stand", 1f) { { "joint", Pose.Y, (0f, 0f) } });
        body.Clips.Add(new Clip("grow", 1f) { { "wing", Pose.Scale, (0f, 1f), (1f, 2f) } });
        body.Play("stand");
        host.Frame();
        body.Play("grow", mix: 0.5f);
        host.Frame();
        Assert.Equal(1f, wing.LocalScale.X, 0.1f);
    }

    [Fact]
    public void A_clip_on_a_higher_track_adds_to_the_clip_below_and_leaves_it_visible_after_its_end()
    {
        using var host = new Host();
        var (body, wing) = Make(host);
        body.Clips.Add(new Clip("flinch", 0.1f, loops: false) { { "wing", Pose.Rotation, (0f, 10f), (0.1f, 0f) } });
        body.Play("flap", 0.25f);
        body.Play("flinch", track: 1);
        body.ApplyPose();
        Assert.Equal(25f, wing.LocalRotation, 2);
        host.Run(0.5);
        Assert.Equal(35f, wing.LocalRotation, 2);
    }

    [Fact]
    public void A_looping_animation_still_moves_smoothly_after_a_week()
    {
        using var host = new Host();
        var wing = new SceneObject("wing");
        var flap = new Clip("flap", 1f) { { "wing", Pose.Rotation, (0f, 0f, Ease.Linear), (1f, 60f, Ease.Linear) } };
        host.Add(new SceneObject("bird") { new ClipPlayer { Clips = [flap], InitialClip = "flap", Unscaled = true }, wing });
        host.Frame(7 * 24 * 3600);
        var before = wing.Transform.LocalRotation;
        host.Run(0.5);
        Assert.Equal(30f, wing.Transform.LocalRotation - before, 0.1f);
    }

    [Fact]
    public void Unknown_animation_clips_and_parts_are_logged_by_name()
    {
        using var host = new Host();
        var (body, _) = Make(host);
        body.Clips.Add(new Clip("wave", 1f) { { "tail", Pose.X, (0f, 1f) } });
        body.Play("swim");
        body.Play("wave");
        host.Run(0.1);
        Assert.Equal("There is no clip \"swim\". Known: flap, bow, wave.", Assert.Single(host.Errors));
        Assert.Single(host.Logs, entry => entry.Level == LogLevel.Warning && entry.Text.Contains("\"tail\""));
    }
}
