using Vantoria.Gallery;

namespace Vantoria.Benchmarks;

/// <summary>Measures a frame while the strongest ship, its drones and all boosters fire. Nothing is drawn.</summary>
public sealed class ArsenalFrame : IBenchmark
{
    /// <summary>Number of frames per run, enough for every special attack and every attack cycle of the drones.</summary>
    private const int Frames = 1800;

    public IEnumerable<Figure> Measure(int effort)
    {
        using var host = new Host();
        Start.Install(typeof(GalleryPage).Assembly);
        Scenes.Load("Gallery/all ships");
        host.Run(0.5);
        var ship = PlayerShipSingleton.GetShipObject(0)!;
        var stats = ship.Require<ObjectAttribute>().ListAttribute;
        stats.SetBaseValueRootForce(AttributeId.EvolutionLevel, 6f);
        ship.Require<ShipManager>().SwitchToShip("ship_10", startCombat: true);
        foreach (var booster in ship.GetAllInChildren<Booster>())
        {
            booster.infinityDuration = true;
            booster.StartBoost();
        }
        var drones = ship.Require<DroneManager>();
        drones.droneLiveTime = float.MaxValue;
        foreach (var id in (string[])["drone_9", "drone_10"])
        {
            var drone = DroneSpawner.Instance.SpawnAndInstallOrResetDroneLifeTime(id, drones)!;
            drone.Require<ObjectAttribute>().ListAttribute.SetFillValue(AttributeId.BulletLevel, DroneDI.maxPowerLevel);
        }
        var hitters = new HashSet<SceneObject?>();
        var listening = DamageStream.onAfterTakeDamage.Subscribe(data => hitters.Add(data.message.owner));
        host.Run(60);
        listening?.Dispose();
        if (hitters.Count < 3) throw new InvalidOperationException($"Only {hitters.Count} of the ship and its two drones hit anything.");
        Action frame = () => host.Frame();
        var best = Timing.Best(5 * effort, () => Timing.Repeat(Frames, frame)) / Frames;
        yield return new Figure("The whole arsenal at once, not drawn", best, 2, "ms");
        yield return new Figure("Bytes allocated in that frame", Timing.AllocatedBytes(Frames, frame), 2048, "B");
    }
}
