using System.Diagnostics;
using System.Globalization;

namespace Vantoria.Benchmarks;

/// <summary>A measured value and a reference value: another library's result, or a limit.</summary>
public sealed record Figure(string Name, double Ours, double Other, string Unit, bool MoreIsBetter = false)
{
    /// <summary>How many times better Ours is than Other.</summary>
    public double Ratio => MoreIsBetter ? Ours / Other : Ours == 0 ? double.PositiveInfinity : Other / Ours;

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture,
            $"{Name}\t{Ours:0.###} {Unit}\t{Other:0.###} {Unit}\t{(double.IsInfinity(Ratio) ? "inf" : $"{Ratio:0.00}")}");
}

public interface IBenchmark
{
    /// <param name="effort">Multiplies the number of measurements. 1 gives a quick run of a few seconds.</param>
    IEnumerable<Figure> Measure(int effort);
}

public static class Timing
{
    /// <summary>Number of frames measured together, since a single frame is too short to time reliably.</summary>
    public const int FramesInRound = 30;

    /// <summary>Returns the best time of each action in milliseconds.</summary>
    public static (double First, double Second) Best(int rounds, Action first, Action second)
    {
        var best = (First: double.MaxValue, Second: double.MaxValue);
        // The actions alternate, so that other load on the machine affects both.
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

    /// <summary>Returns the average number of bytes allocated per frame.</summary>
    public static double AllocatedBytes(int frames, Action frame)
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
