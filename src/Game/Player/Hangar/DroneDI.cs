namespace Vantoria.Player;

/// <summary>Saved state of a drone.</summary>
public sealed record DroneSgData(string droneId, bool unlocked, int powerLevel);

/// <summary>The player's drones and their levels. Unlocking and upgrading do not charge the player; callers do that.</summary>
public static class DroneDI
{
    public const string drone_key = "drone";
    public const string list_drone_data_key = "list_drone_data";
    public const int defaultPowerLevel = 1;
    public const int maxPowerLevel = 10;

    private static readonly HangarRecords Drones = new(drone_key, list_drone_data_key, "Drone", id => DroneTable.DictRow.ContainsKey(id),
        (HangarRecords.power_level_key, defaultPowerLevel));

    /// <summary>Emits the id of a drone when it is unlocked.</summary>
    public static readonly Subject<string> onUnlockDrone = new();

    public static readonly Subject<string> onUpgradeDrone = new();

    public static bool IsDroneUnlocked(string droneId) => Drones.IsUnlocked(droneId);

    /// <summary>Returns the ids of the unlocked drones, in the order of unlocking.</summary>
    public static List<string> GetListDroneUnlocked() => Drones.ListUnlocked();

    public static int CountDroneUnlocked() => GetListDroneUnlocked().Count;

    public static DroneSgData? GetDroneDataUnlocked(string droneId) =>
        IsDroneUnlocked(droneId) ? new(droneId, true, Drones.GetLevel(droneId, HangarRecords.power_level_key)) : null;

    public static bool UnlockDrone(string droneId) => Drones.Unlock(droneId, HangarChange.UnlockDrone, onUnlockDrone);

    public static bool UpgradePowerLevel(string droneId) =>
        Drones.Upgrade(droneId, HangarRecords.power_level_key, maxPowerLevel, HangarChange.DronePowerLevel, onUpgradeDrone);
}
