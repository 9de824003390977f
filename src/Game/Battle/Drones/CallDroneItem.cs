namespace Vantoria.Battle;

/// <summary>Pickup that calls a drone, or extends its stay if it is already there.</summary>
public sealed class CallDroneItem : PickupItem
{
    public required string droneId;

    protected override bool Use(SceneObject collector)
    {
        if (LogIfNull(collector.GetComponentManaged<DroneManager>(), "Target không có drone manager!") is not { } drones) return false;
        return DroneSpawner.Instance.SpawnAndInstallOrResetDroneLifeTime(droneId, drones) is not null;
    }
}
