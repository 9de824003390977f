using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Spawns drones for the ship on the page "all ships".</summary>
internal sealed class DroneChooser : Component
{
    private static readonly Vector2 RowStart = new(-2.9f, -4.1f);

    private readonly List<SceneObject> rowObjects = [];
    private Label droneName = null!;
    private int chosen;

    public IEnumerable<GalleryStep> Steps =>
    [
        new("every drone hits something", TryAll),
        new("a new drone replaces an older one", TryReplacement),
        new("all ten drones side by side", ShowRow),
    ];

    private static IReadOnlyList<DroneRow> Drones => DroneTable.Rows;

    private static DroneManager DroneSlots => PlayerShipSingleton.GetShipObject(0)!.Require<DroneManager>();

    public SceneObject BuildPanel(UiRect at)
    {
        droneName = Kit.Text("", 28f, UiRect.Fill()).Require<Label>();
        droneName.Text = Drones[0].NameEn;
        return Kit.Panel("panel_inner", at,
            Kit.RoundButton("icon/arrow_left", () => Choose(chosen - 1), Tone.Blue, UiRect.At(Align.Left, 4f, 0f, 60f, 64f)),
            Kit.RoundButton("icon/arrow_right", () => Choose(chosen + 1), Tone.Blue, UiRect.At(Align.Right, -4f, 0f, 60f, 64f)),
            droneName.Object);
    }

    private void Choose(int index)
    {
        chosen = (index + Drones.Count) % Drones.Count;
        droneName.Text = Drones[chosen].NameEn;
        Spawn(Drones[chosen].Id);
    }

    private static SceneObject Spawn(string id) => DroneSpawner.Instance.SpawnAndInstallOrResetDroneLifeTime(id, DroneSlots)!;

    private static IEnumerator TryAll()
    {
        var hits = new HashSet<SceneObject?>();
        // Bound to DroneSlots, so that the subscription also ends if the user leaves the page early.
        var subscription = DamageStream.onAfterTakeDamage.SubscribeUntilDestroy(data => hits.Add(data.message.owner), DroneSlots);
        foreach (var row in Drones)
        {
            var drone = Spawn(row.Id);
            var spawnTime = Time.Now;
            while (!hits.Contains(drone) && Time.Now - spawnTime < 6f) yield return null;
            Expect.That(hits.Contains(drone), $"{row.Id} to hit something");
        }
        subscription?.Dispose();
    }

    private static IEnumerator TryReplacement()
    {
        var first = Spawn("drone_1");
        yield return new WaitSeconds(1f);
        Spawn("drone_2");
        yield return new WaitSeconds(0.5f);
        Expect.That(Spawn("drone_1") == first, "a drone that is spawned again to stay");
        Spawn("drone_3");
        Expect.That(!DroneSlots.IsInstalledDroneWithId("drone_2"), "the drone with the least time left to be replaced");
        yield return new WaitSeconds(DroneSlots.droneLiveTime + 1f);
        Expect.That(!DroneSlots.IsInstalledDroneWithId("drone_1") && !first.IsAlive(), "a drone to be destroyed when its time is over");
    }

    private IEnumerator ShowRow()
    {
        for (var i = 0; i < Drones.Count; i++)
        {
            var anchor = new SceneObject("place").Placed(RowStart.X + i % 5 * 1.45f, RowStart.Y + i / 5 * 1.3f);
            Scenes.Current.Add(anchor);
            var drone = DroneSpawner.Instance.SpawnDrone(Drones[i].Id, anchor.Transform.Position)!;
            drone.Require<DroneInstaller>().Install(anchor, anchor.Transform);
            rowObjects.AddRange([anchor, drone]);
        }
        yield return new WaitSeconds(6f);
        foreach (var one in rowObjects) one.Destroy();
        rowObjects.Clear();
    }
}
