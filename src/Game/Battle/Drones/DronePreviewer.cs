namespace Vantoria.Battle;

/// <summary>Live preview of drones for screens such as the hangar. The drones don't attack.</summary>
public sealed class DronePreviewer : Previewer<DronePreviewer>
{
    private readonly Dictionary<string, SceneObject> dictDrone = [];

    public required SceneObject listDroneContainer;

    public static DronePreviewer? Instance => GetOrCreate("Drone/Drone Preview");

    protected override Vector2 ParkingPosition => new(9000f, 9000f);

    /// <summary>Creates the previewer ahead of its first use, so that no screen has to wait for it.</summary>
    public static void PreLoad() => _ = Instance;

    /// <summary>Shows the given drone and hides all others.</summary>
    public void SwitchDrone(string droneId)
    {
        foreach (var other in dictDrone.Values) other.Active = false;
        if (!dictDrone.TryGetValue(droneId, out var drone))
        {
            if (DroneTable.GetDroneTemplate(droneId) is not { } template) return;
            dictDrone[droneId] = drone = template.CreateObject(parent: listDroneContainer);
            drone.GetInChildren<DroneCombat>()?.EndCombat(true);
        }
        drone.Active = true;
    }
}
