using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

public sealed class DroneData
{
    public string droneId = "";
    public int powerLevel = 1;
}

/// <summary>Reads and writes the drones in the legacy save.</summary>
public static class DroneDI_OBS
{
    /// <summary>Category of the rows. Capitalised, because existing legacy saves use this spelling.</summary>
    public const string category = "Drone";
    public const int maxPowerLevel = DroneDI.maxPowerLevel;

    public static readonly Subject<string> onUnlockDrone = new();
    public static readonly Subject<string> onUpgradeDrone = new();

    private static readonly OldRows<DroneData> Rows = new(category, () => new(), (drone, id) => drone.droneId = id);
    private static readonly OldHangar<DroneData> Drones = new(Rows, "Drone", id => DroneTable.DictRow.ContainsKey(id), onUnlockDrone, onUpgradeDrone);

    public static List<string> GetListDroneUnlocked() => Rows.Ids;

    public static int CountDroneUnlocked() => Rows.All.Count;

    public static DroneData? GetDroneDataUnlocked(string droneId) => Rows.Get(droneId);

    public static DroneData GetDroneDataFromRowUR(RowUR rowUr) => Rows.Read(rowUr);

    public static bool IsDroneUnlocked(string droneId) => Rows.Find(droneId) is not null;

    public static bool UnlockDrone(string droneId) => Drones.Unlock(droneId);

    public static bool UpgradePowerLevel(string droneId) => Drones.Upgrade(droneId, drone => ref drone.powerLevel, maxPowerLevel);
}
