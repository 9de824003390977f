namespace Vantoria.Battle;

/// <summary>One of the drone slots beside the ship, and the drone in it.</summary>
public sealed class InstallInfo
{
    public required Transform placeHolder;

    /// <summary>Id of the drone in this slot. Empty while the slot is free.</summary>
    public string droneId = "";

    /// <summary>Drone in this slot. Null while the slot is free.</summary>
    public SceneObject? drone;

    /// <summary>Game time at which the drone was installed, or at which its time with the ship was last extended.</summary>
    public float installTime = -999f;
}

/// <summary>Manages the drone slots beside the ship. Each drone stays for a limited time.</summary>
public sealed class DroneManager : Component
{
    /// <summary>Ship that the drones fly with.</summary>
    public required SceneObject ownerObject;

    public required List<Transform> listPlaceHolder;

    /// <summary>Seconds that a drone stays before it leaves.</summary>
    public float droneLiveTime = 10f;

    public List<InstallInfo> listInstallInfo { get; } = [];

    public bool CanInstallMoreDrone => FirstFree is not null;

    /// <summary>Position of the first free slot, or (0, 0) if all slots are taken.</summary>
    public Vector2 GetPositionWillInstall => GetPlaceHolderWillInstall?.Position ?? Vector2.Zero;

    public Transform? GetPlaceHolderWillInstall => FirstFree?.placeHolder;

    private InstallInfo? FirstFree => listInstallInfo.Find(x => x.drone is null);

    public bool IsInstalledDroneWithId(string id) => Find(id) is not null;

    public SceneObject? GetDroneInstalled(string droneId) => Find(droneId)?.drone;

    /// <summary>Puts a drone into the first free slot. Returns false if there is none.</summary>
    public bool InstallDrone(string id, SceneObject drone)
    {
        if (FirstFree is not { } slot)
        {
            Log.Error("Hết chỗ để install drone rồi", this);
            return false;
        }
        drone.Require<DroneInstaller>().Install(ownerObject, slot.placeHolder);
        (slot.droneId, slot.drone, slot.installTime) = (id, drone, Time.Now);
        GlobalStream.Battle.onShipInstallDrone.Emit(new ShipInstallDroneData(ownerObject, drone));
        return true;
    }

    /// <summary>Restarts the countdown after which the drone leaves.</summary>
    public void ResetDroneInstallTime(string id)
    {
        if (Find(id) is { } slot) slot.installTime = Time.Now;
        else Log.Error("Không tìm thấy drone với id: " + id, this);
    }

    /// <summary>Uninstalls the drone with the earliest install time, because that drone would leave next.</summary>
    public void UninstallDroneWithLeastLifeTime()
    {
        if (listInstallInfo.Where(x => x.drone is not null).MinBy(x => x.installTime) is { } slot) Uninstall(slot);
    }

    protected override void OnWake()
    {
        foreach (var placeHolder in listPlaceHolder) listInstallInfo.Add(new InstallInfo { placeHolder = placeHolder });
    }

    protected override void OnUpdate()
    {
        foreach (var slot in listInstallInfo)
            if (slot.drone is not null && Time.Now - slot.installTime > droneLiveTime) Uninstall(slot);
    }

    protected override void OnDisabled()
    {
        foreach (var slot in listInstallInfo)
            if (slot.drone is not null) Uninstall(slot);
    }

    private InstallInfo? Find(string id) => listInstallInfo.Find(x => x.drone is not null && x.droneId == id);

    private static void Uninstall(InstallInfo slot)
    {
        var drone = slot.drone;
        (slot.drone, slot.droneId) = (null, "");
        // When the scene is destroyed, the drone may be destroyed before this component.
        if (drone.IsAlive()) drone.Require<DroneInstaller>().Uninstall();
    }
}
