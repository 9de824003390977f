namespace Vantoria.Battle;

/// <summary>The drones, alive but peaceful, parked far from everything, for the screens that show them.</summary>
public sealed class DronePreviewer : Previewer<DronePreviewer>
{
    private readonly Dictionary<string, SceneObject> dictDrone = [];

    /// <summary>Carries the drones.</summary>
    public required SceneObject listDroneContainer;

    public static DronePreviewer? Instance => LivingOrNew("Drone/Drone Preview");

    protected override Vector2 ParkingPlace => new(9000f, 9000f);

    /// <summary>Ahead of its first use, so that no screen has to wait for it.</summary>
    public static void PreLoad() => _ = Instance;

    /// <summary>Shows this one only.</summary>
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
