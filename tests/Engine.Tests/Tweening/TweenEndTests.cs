/*
 * Runs 500 trials per case with random tweens, alone or inside a repeated sequence, under uneven
 * frame times. Make creates a tween on a Box and works out independently where its value must end;
 * the callbacks count steps, completions and kills in the same Box. Once no tweens are left, the
 * test compares each Box with the expected value and counts.
 */
namespace Engine.Tests.Tweening;

/// <summary>Tests that tweens with random settings reach their end value and report their end exactly once.</summary>
public sealed class TweenEndTests
{
    private readonly Random random = new(3);

    private sealed class Box
    {
        public float Value, End;
        public int Steps, Loops, Completed, Killed;
        public string Settings = "";
    }

    private (Box Box, Tween Tween) Make()
    {
        var box = new Box { Value = random.Next(3), Loops = random.Next(1, 4) };
        var (start, end, kind, relative) = (box.Value, (float)random.Next(-5, 6), (LoopKind)random.Next(3), random.Next(2) == 0);
        // Either factor can be 0, so tweens without duration or delay come up often.
        var (duration, delay) = (random.Next(4) * random.NextSingle(), random.Next(2) * random.NextSingle());
        var tween = Tweens.To(box, static x => x.Value, static (x, v) => x.Value = v, end, duration)
            .SetDelay(delay).SetLoops(box.Loops, kind).SetRelative(relative).SetEase((Ease)random.Next(Enum.GetValues<Ease>().Length))
            .OnStep(() => box.Steps++).OnComplete(() => box.Completed++).OnKill(() => box.Killed++);
        // The tween has already received the unchanged end; only the expectation is made absolute
        // here.
        if (relative) end += start;
        // From 2 to 5 in three loops, Incremental ends at 2 + 3 × 3 = 11. BackAndForth returns to
        // the start only after an even number of loops; otherwise it stops at the end.
        box.End = kind switch
        {
            LoopKind.Incremental => start + (end - start) * box.Loops,
            LoopKind.BackAndForth when box.Loops % 2 == 0 => start,
            _ => end,
        };
        box.Settings = $"to {end} in {duration} s after {delay} s, {box.Loops} × {kind}";
        return (box, tween);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(3)]
    public void Every_tween_reaches_its_end_value(int roundsOfSequence)
    {
        using var host = new Host();
        for (var trial = 0; trial < 500; trial++)
        {
            var boxes = new List<Box>();
            // With 0 rounds there is no sequence: the calls below do nothing, and the tweens run
            // on their own.
            var sequence = roundsOfSequence > 0 ? new Sequence().SetLoops(roundsOfSequence) : null;
            for (var i = random.Next(1, 5); i > 0; i--)
            {
                var (box, tween) = Make();
                boxes.Add(box);
                _ = random.Next(3) switch
                {
                    0 => sequence?.Append(tween),
                    1 => sequence?.Join(tween),
                    _ => sequence?.Insert(random.NextSingle() * 2f, tween),
                };
            }
            // One frame in five can last up to 0.3 s and skip whole tweens or loops. The limit on
            // frames makes a tween that never ends fail the checks below instead of hanging the
            // test.
            for (var i = 0; i < 5000 && Tweens.Count > 0; i++)
                host.Frame(random.Next(5) == 0 ? 0.3 * random.NextDouble() : 0.001 + 0.04 * random.NextDouble());
            var rounds = Math.Max(1, roundsOfSequence);
            foreach (var box in boxes)
            {
                Assert.True(MathF.Abs(box.End - box.Value) < 0.0001f, $"{box.Settings}: {box.Value} instead of {box.End}");
                // Each round repeats the steps and the completion, but the kill comes only once,
                // at the very end. The settings stand on both sides so that a failure message
                // shows them.
                Assert.Equal((box.Settings, box.Loops * rounds, rounds, 1), (box.Settings, box.Steps, box.Completed, box.Killed));
            }
        }
    }
}
