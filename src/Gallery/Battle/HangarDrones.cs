using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Spawns drones for the ship that the hangar shows.</summary>
internal sealed class HangarDrones : Component
{
    private static readonly Vector2 RowPlace = new(-2.9f, -4.1f);

    private readonly List<SceneObject> crowd = [];
    private Label droneName = null!;
    private int chosen;

    public IEnumerable<GalleryStep> Steps =>
    [
        new("every drone hits something", TryAll),
        new("a new drone replaces an older one", TryPlaces),
        new("all ten drones side by side", ShowRow),
    ];

    private static IReadOnlyList<DroneRow> Drones => DroneTable.Rows;

    private static DroneManager Places => PlayerShipSingleton.GetShipObject(0)!.Require<DroneManager>();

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
        Call(Drones[chosen].Id);
    }

    private static SceneObject Call(string id) => DroneSpawner.Instance.SpawnAndInstallOrResetDroneLifeTime(id, Places)!;

    private static IEnumerator TryAll()
    {
        var hits = new HashSet<SceneObject?>();
        // The subscription also ends with the ship, in case the user leaves the page during this step.
        var listening = DamageStream.onAfterTakeDamage.SubscribeUntilDestroy(data => hits.Add(data.message.owner), Places);
        foreach (var row in Drones)
        {
            var drone = Call(row.Id);
            var called = Time.Now;
            while (!hits.Contains(drone) && Time.Now - called < 6f) yield return null;
            Expect.That(hits.Contains(drone), $"{row.Id} to hit something");
        }
        listening?.Dispose();
    }

    private static IEnumerator TryPlaces()
    {
        var first = Call("drone_1");
        yield return new WaitSeconds(1f);
        Call("drone_2");
        yield return new WaitSeconds(0.5f);
        Expect.That(Call("drone_1") == first, "a drone that is spawned again to stay");
        Call("drone_3");
        Expect.That(!Places.IsInstalledDroneWithId("drone_2"), "the drone with the least time left to be replaced");
        yield return new WaitSeconds(Places.droneLiveTime + 1f);
        Expect.That(!Places.IsInstalledDroneWithId("drone_1") && !first.IsAlive(), "a drone to be destroyed when its time is over");
    }

    private IEnumerator ShowRow()
    {
        for (var i = 0; i < Drones.Count; i++)
        {
            var place = new SceneObject("place").Placed(RowPlace.X + i % 5 * 1.45f, RowPlace.Y + i / 5 * 1.3f);
            Scenes.Current.Add(place);
            var drone = DroneSpawner.Instance.SpawnDrone(Drones[i].Id, place.Transform.Position)!;
            drone.Require<DroneInstaller>().Install(place, place.Transform);
            crowd.AddRange([place, drone]);
        }
        yield return new WaitSeconds(6f);
        foreach (var one in crowd) one.Destroy();
        crowd.Clear();
    }
}
