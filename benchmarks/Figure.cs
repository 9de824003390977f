using System.Diagnostics;
using System.Globalization;

namespace Vantoria.Benchmarks;

/// <summary>A value of ours beside what it is held against. Smaller is better, unless said otherwise.</summary>
public sealed record Figure(string Name, double Ours, double Other, string Unit, bool MoreIsBetter = false)
{
    /// <summary>Above 1 is better than the peer, or inside the budget.</summary>
    public double Ratio => MoreIsBetter ? Ours / Other : Ours == 0 ? double.PositiveInfinity : Other / Ours;

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{Name}\t{Ours:0.###} {Unit}\t{Other:0.###} {Unit}\t{(double.IsInfinity(Ratio) ? "inf" : $"{Ratio:0.00}")}");
}

public interface IBenchmark
{
    /// <param name="effort">1 for a quick run of a few seconds; more rounds for more.</param>
    IEnumerable<Figure> Measure(int effort);
}

public static class Stopwatched
{
    /// <summary>One frame alone is too short to be measured.</summary>
    public const int FramesInRound = 30;

    /// <summary>The best milliseconds of many rounds. Others use the machine too, so both sides take turns.</summary>
    public static (double First, double Second) Best(int rounds, Action first, Action second)
    {
        var best = (First: double.MaxValue, Second: double.MaxValue);
        for (var i = 0; i < rounds; i++)
            best = (Math.Min(best.First, Milliseconds(first)), Math.Min(best.Second, Milliseconds(second)));
        return best;
    }

    public static double Best(int rounds, Action run)
    {
        var best = double.MaxValue;
        for (var i = 0; i < rounds; i++) best = Math.Min(best, Milliseconds(run));
        return best;
    }

    public static double BestFrame(int effort, Action frame) => Best(40 * effort, () => Repeat(FramesInRound, frame)) / FramesInRound;

    /// <summary>The bytes that a frame leaves, on average over many.</summary>
    public static double Garbage(int frames, Action frame)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        Repeat(frames, frame);
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
    }

    public static void Repeat(int times, Action run)
    {
        for (var i = 0; i < times; i++) run();
    }

    private static double Milliseconds(Action run)
    {
        var start = Stopwatch.GetTimestamp();
        run();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
