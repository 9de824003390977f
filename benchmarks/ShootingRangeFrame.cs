using Vantoria.Gallery;

namespace Vantoria.Benchmarks;

/// <summary>Measures the time and allocations of a frame with 5,000 live bullets and their effects. Nothing is drawn.</summary>
public sealed class ShootingRangeFrame : IBenchmark
{
    public IEnumerable<Figure> Measure(int effort)
    {
        using var host = new Host();
        Start.Install(typeof(GalleryPage).Assembly);
        Scenes.Load("Gallery/shooting range");
        host.Run(0.5);
        RangeSwitches.ShowAll(true);
        host.Run(40);
        if (RangeSwitches.LiveBullets < 4900) throw new InvalidOperationException($"Only {RangeSwitches.LiveBullets} bullets are alive.");
        Action frame = () => host.Frame();
        yield return new Figure("Shooting range, 5000 bullets and effects, not drawn", Timing.BestFrame(effort, frame), 2, "ms");
        yield return new Figure("Bytes allocated in that frame", Timing.AllocatedBytes(300, frame), 2048, "B");
    }
}
