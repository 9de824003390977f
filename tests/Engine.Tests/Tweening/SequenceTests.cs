/*
 * Tests how a Sequence schedules tweens and callbacks, repeats them, survives exceptions and is
 * completed early. Each test builds a sequence from tweens on one shared object, advances the host
 * at 100 frames per second, and compares positions and the order of calls with a timeline worked
 * out by hand. Linear easing is set wherever a position is read midway, so that it follows
 * directly from the elapsed time.
 */
namespace Engine.Tests.Tweening;

public sealed class SequenceTests : IDisposable
{
    private readonly Host host = new() { FramesPerSecond = 100f };
    private readonly SceneObject thing;

    public SequenceTests() => thing = host.Add(new SceneObject("thing"));

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_sequence_plays_appended_tweens_in_order_and_joined_tweens_in_parallel()
    {
        var calls = new List<(string, float)>();
        // The timeline: X moves from 0 to 1 s and Y from 0 to 2 s; the pause begins after the
        // longer of the two and ends at 2.5 s; the last move ends at 3.5 s. The inserted callback
        // uses absolute time and leaves the other entries where they are.
        var sequence = new Sequence()
            .Append(thing.Transform.DoMoveX(1f, 1f).SetEase(Ease.Linear))
            .Join(thing.Transform.DoMoveY(4f, 2f).SetEase(Ease.Linear))
            .AppendInterval(0.5f)
            .AppendCallback(() => calls.Add(("after the pause", Time.Now)))
            .Append(thing.Transform.DoMoveX(3f, 1f).SetEase(Ease.Linear))
            .InsertCallback(0.25f, () => calls.Add(("inserted", Time.Now)))
            .OnComplete(() => calls.Add(("complete", Time.Now)));

        Assert.Equal(3.5f, sequence.Duration);
        host.Run(1.5);
        Assert.Equal(1f, thing.Transform.Position.X);
        Assert.Equal(3f, thing.Transform.Position.Y, 0.001f);
        // At 3 s the second X tween is half done. It must start from 1, where the first one ended,
        // to be at 2 now.
        host.Run(1.5);
        Assert.Equal(2f, thing.Transform.Position.X, 0.001f);
        host.Run(1);

        Assert.Equal(new Vector2(3f, 4f), thing.Transform.Position);
        Assert.Equal(["inserted", "after the pause", "complete"], calls.Select(c => c.Item1));
        // A callback runs in a frame, so it may be one frame of 0.01 s off, plus rounding.
        Assert.Equal(0.25f, calls[0].Item2, 0.011f);
        Assert.Equal(2.5f, calls[1].Item2, 0.011f);
        Assert.Equal(3.5f, calls[2].Item2, 0.011f);
    }

    [Theory]
    [InlineData(LoopKind.Restart, 2f, 0.5f, 2f, 1f)]
    [InlineData(LoopKind.BackAndForth, 1f, 0f, 0f, 0f)]
    [InlineData(LoopKind.Incremental, 4f, 1.5f, 4f, 2f)]
    public void A_looping_sequence_repeats_as_a_whole(LoopKind kind, float xBeforeEnd, float yBeforeEnd, float endX, float endY)
    {
        var calls = 0;
        new Sequence()
            .Append(thing.Transform.DoMoveX(2f, 1f).SetEase(Ease.Linear))
            .AppendCallback(() => calls++)
            .Append(thing.Transform.DoMoveY(1f, 1f).SetEase(Ease.Linear))
            .SetLoops(2, kind);
        // Stop half a second before the end: the two loops take four seconds.
        host.Run(3.5);
        // The second loop is 1.5 s in. Restart has X done and Y at 0.5; running backwards, it is
        // 0.5 s from the start, with X at 1; Incremental adds the first loop's result, 2 + 2 and 1
        // + 0.5.
        Assert.Equal(xBeforeEnd, thing.Transform.Position.X, 0.001f);
        Assert.Equal(yBeforeEnd, thing.Transform.Position.Y, 0.001f);
        host.Run(1);
        Assert.Equal(new Vector2(endX, endY), thing.Transform.Position);
        // The callback runs once per loop, also in the loop that plays backwards.
        Assert.Equal(2, calls);
    }

    [Fact]
    public void A_sequence_completes_even_if_its_callbacks_throw()
    {
        var calls = new List<string>();
        Action oops = () => throw new InvalidOperationException("oh dear");
        new Sequence()
            .AppendCallback(oops)
            .Append(thing.Transform.DoMoveX(5f, 1f).OnUpdate(oops))
            .Append(thing.Transform.DoMoveY(1f, 1f).OnComplete(oops).OnComplete(() => calls.Add("next listener")))
            .AppendCallback(() => calls.Add("last call"))
            .OnComplete(() => calls.Add("complete"));
        // The tweens take 2 s in total, and each exception must leave the rest of the timeline,
        // including the second listener on the same tween, running.
        host.Run(2.1);
        Assert.Equal(["next listener", "last call", "complete"], calls);
        Assert.Equal(1f, thing.Transform.Position.Y);
        // One error per registered callback: the one passed to OnUpdate is reported once, although
        // its tween lasts about a hundred frames.
        Assert.Equal(3, host.Errors.Count());
    }

    [Fact]
    public void Completing_a_sequence_completes_its_tweens_in_order()
    {
        var calls = new List<string>();
        var sequence = new Sequence()
            .Append(thing.Transform.DoMoveX(5f, 1f).SetRelative().OnComplete(() => calls.Add("first")))
            .Append(thing.Transform.DoMoveX(1f, 1f).SetRelative().OnComplete(() => calls.Add("second")));
        host.Run(0.5);
        sequence.Complete();
        // The second tween hasn't begun when Complete is called. Its relative start must be read
        // after the first has reached 5, which gives 5 + 1; a start taken earlier would give a
        // different end.
        Assert.Equal(6f, thing.Transform.Position.X);
        Assert.Equal(["first", "second"], calls);
    }
}
