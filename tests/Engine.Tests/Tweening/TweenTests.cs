using System.Collections;

namespace Engine.Tests.Tweening;

public sealed class TweenTests : IDisposable
{
    private readonly Host host = new();
    private readonly SceneObject thing;

    public TweenTests() => thing = host.Add(new SceneObject("thing"));

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_move_tween_ends_exactly_on_time()
    {
        var completed = 0;
        thing.Transform.Position = new Vector2(1f, 1f);
        var tween = thing.Transform.DoMove(new Vector2(5f, 0.3f), 1f).OnComplete(() => completed++);

        host.Run(0.5);
        Assert.Equal(1f + 4f * 0.75f, thing.Transform.Position.X, 0.001f);
        host.Run(0.48);
        Assert.True(tween.IsActive);
        host.Run(0.02);

        Assert.False(tween.IsActive);
        Assert.Equal(new Vector2(5f, 0.3f), thing.Transform.Position);
        host.Run(0.5);
        Assert.Equal(1, completed);
    }

    [Fact]
    public void A_delayed_tween_reads_its_start_value_when_the_delay_ends()
    {
        thing.Transform.DoLocalMoveX(10f, 1f).SetEase(Ease.Linear).SetDelay(0.5f);
        host.Run(0.25);
        thing.Transform.LocalPosition = new Vector2(8f, 3f);
        host.Run(0.75);
        Assert.Equal(9f, thing.Transform.LocalPosition.X, 0.01f);
        Assert.Equal(3f, thing.Transform.LocalPosition.Y);
    }

    [Fact]
    public void Tweens_pause_with_the_game_unless_they_use_real_time()
    {
        thing.Transform.DoMoveX(1f, 1f);
        thing.Transform.DoMoveY(1f, 1f).SetUnscaled();
        Time.Scale = 0f;
        host.Run(2);
        Assert.Equal(new Vector2(0f, 1f), thing.Transform.Position);
    }

    [Theory]
    [InlineData(LoopKind.Restart, 0.5f, 1f)]
    [InlineData(LoopKind.BackAndForth, 0.5f, 0f)]
    [InlineData(LoopKind.Incremental, 1.5f, 2f)]
    public void A_repeated_tween_restarts_or_reverses_or_continues_depending_on_its_loop_kind(LoopKind kind, float inSecondRound, float atEnd)
    {
        var steps = 0;
        thing.Transform.DoMoveX(1f, 1f).SetEase(Ease.Linear).SetLoops(2, kind).OnStep(() => steps++);
        host.Run(1.5);
        Assert.Equal(inSecondRound, thing.Transform.Position.X, 0.001f);
        Assert.Equal(1, steps);
        host.Run(1);
        Assert.Equal(atEnd, thing.Transform.Position.X);
        Assert.Equal(2, steps);
    }

    [Fact]
    public void Killing_a_tween_keeps_the_current_value_unless_complete_is_true()
    {
        var calls = new List<string>();
        var killed = thing.Transform.DoMoveX(1f, 1f).OnComplete(() => calls.Add("complete")).OnKill(() => calls.Add("kill"));
        host.Run(0.5);
        killed.Kill();
        var x = thing.Transform.Position.X;
        host.Run(1);
        Assert.Equal(x, thing.Transform.Position.X);
        Assert.Equal(["kill"], calls);

        calls.Clear();
        thing.Transform.DoMoveX(7f, 1f).SetDelay(1f).OnComplete(() => calls.Add("complete")).OnKill(() => calls.Add("kill")).Kill(complete: true);
        Assert.Equal(7f, thing.Transform.Position.X);
        Assert.Equal(["complete", "kill"], calls);

        // An endless tween jumps to the end of its current loop. The second one plays backwards, so it ends at the start value.
        var endless = thing.Transform.DoMoveX(9f, 1f).SetLoops(-1, LoopKind.BackAndForth);
        host.Run(1.5);
        endless.Kill(complete: true);
        Assert.Equal(7f, thing.Transform.Position.X);
    }

    [Fact]
    public void A_tween_ends_without_callbacks_when_its_target_is_destroyed()
    {
        var calls = 0;
        var body = new SceneObject("body");
        thing.Add(body);
        var single = body.Transform.DoMoveX(1f, 1f).OnComplete(() => calls++).OnKill(() => calls++);
        var endless = new Sequence().Append(body.Transform.DoScale(2f, 1f)).AppendCallback(() => calls++).SetLoops(-1);
        host.Run(0.5);
        thing.Destroy();
        host.Run(2);
        Assert.False(single.IsActive || endless.IsActive);
        Assert.Equal(0, calls);
        Assert.Equal(0, Tweens.Count);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void KillTweens_kills_all_tweens_of_its_target_and_no_others()
    {
        var other = host.Add(new SceneObject("other"));
        thing.Transform.DoMoveX(1f, 1f);
        new Sequence().Append(thing.Transform.DoMoveY(1f, 1f)).Join(other.Transform.DoMoveY(1f, 1f));
        other.Transform.DoMoveX(1f, 1f);
        // KillTweens must not kill the tween that this callback creates.
        thing.Transform.DoScale(2f, 1f).OnKill(() => thing.Transform.DoScale(3f, 1f));
        thing.Transform.KillTweens();
        host.Run(1.1);
        Assert.Equal(new Vector2(3f), thing.Transform.LocalScale);
        Assert.Equal(Vector2.Zero, thing.Transform.Position);
        Assert.Equal(Vector2.One, other.Transform.Position);
    }

    [Fact]
    public void An_exception_in_a_tween_does_not_affect_other_tweens()
    {
        var broken = thing.Transform.DoScale(2f, 1f).OnUpdate(() => throw new InvalidOperationException("oh dear"));
        thing.Transform.DoMoveX(1f, 1f);
        host.Run(1.1);
        Assert.False(broken.IsActive);
        Assert.Equal(1f, thing.Transform.Position.X);
        var entry = Assert.Single(host.Logs);
        Assert.Contains("oh dear", entry.Text);
        Assert.Equal(thing, entry.Context);
    }

    [Fact]
    public void Integers_and_colours_can_be_tweened()
    {
        int coins = 0;
        var tint = Color.White;
        Tweens.To(() => coins, v => coins = v, 2_000_000_001, 1f).SetEase(Ease.Linear);
        Tweens.To(() => tint, v => tint = v, Color.Black, 1f).SetEase(t => t * t);
        host.Run(0.5);
        Assert.InRange(coins, 999_000_000, 1_001_000_000);
        Assert.Equal(0.75f, tint.G, 0.001f);
        host.Run(0.6);
        Assert.Equal(2_000_000_001, coins);
        Assert.Equal(Color.Black, tint);
    }

    [Fact]
    public void DoRotate_includes_full_turns_but_DoTurnTo_takes_the_shorter_direction()
    {
        thing.Transform.DoRotate(720f, 1f).SetRelative().SetEase(Ease.Linear);
        host.Run(0.75);
        Assert.Equal(540f, thing.Transform.Rotation, 0.1f);
        host.Run(0.3);
        thing.Transform.DoTurnTo(-10f, 1f);
        host.Run(1.1);
        Assert.Equal(710f, thing.Transform.Rotation, 0.01f);
    }

    private sealed class TweenWaiter : Component
    {
        public Tween? Tween;
        public float DoneAt = -1f;

        protected internal override void OnStart() => StartRoutine(Body());

        private IEnumerator Body()
        {
            yield return Tween!.WaitForCompletion();
            DoneAt = Time.Now;
        }
    }

    [Fact]
    public void A_routine_can_wait_for_a_tween()
    {
        var waiting = new TweenWaiter { Tween = thing.Transform.DoMoveX(1f, 0.5f) };
        thing.Add(waiting);
        host.Run(1);
        Assert.Equal(0.5f, waiting.DoneAt, 0.04f);
    }

    [Fact]
    public void Running_tweens_allocate_nothing()
    {
        for (var i = 0; i < 50; i++)
        {
            thing.Transform.DoMove(Vector2.One, 0.5f).SetLoops(-1, LoopKind.BackAndForth);
            thing.Transform.DoShakePosition(0.5f).SetLoops(-1);
            new Sequence().Append(thing.Transform.DoScale(2f, 0.2f)).Join(thing.Transform.DoRotate(90f, 0.3f)).SetLoops(-1);
        }
        host.Run(2);
        Assert.Equal(0, Host.MeasureAllocatedBytes(() => host.Run(1)));
    }
}
