using Vantoria.Gallery;

namespace Vantoria.Benchmarks;

/// <summary>The strongest ship at its highest level with its special and every booster, before a row of targets. Nothing is drawn.</summary>
public sealed class ArsenalFrame : IBenchmark
{
    public IEnumerable<Figure> Measure(int effort)
    {
        using var host = new Host();
        Start.Install(typeof(GalleryPage).Assembly);
        Scenes.Load("Gallery/hangar");
        host.Run(0.5);
        HangarSwitches.ShowStrongest();
        // Into the middle of the special, with warm pools.
        host.Run(37);
        if (RangeSwitches.LiveBullets < 10 || host.Errors.Any()) throw new InvalidOperationException("The ship does not fight as it should.");
        Action frame = () => host.Frame();
        // A whole turn of the special, with its rest.
        const int Turn = 600;
        var best = Stopwatched.Best(5 * effort, () => Stopwatched.Repeat(Turn, frame));
        yield return new Figure("A ship's whole arsenal, undrawn", best / Turn, 2, "ms");
        yield return new Figure("Garbage of that frame", Stopwatched.Garbage(Turn, frame), 2048, "B");
    }
}
