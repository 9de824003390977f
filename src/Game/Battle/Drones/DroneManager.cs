namespace Vantoria.Battle;

/// <summary>One of the places beside the ship, and who flies there.</summary>
public sealed class InstallInfo
{
    public required Transform placeHolder;

    /// <summary>Empty while the place is free.</summary>
    public string droneId = "";

    /// <summary>None while the place is free.</summary>
    public SceneObject? drone;

    /// <summary>When the drone came, or was called again.</summary>
    public float installTime = -999f;
}

/// <summary>The ship's places for drones. Each drone stays for a while; the places move with the ship.</summary>
public sealed class DroneManager : Component
{
    /// <summary>The ship that the drones fly with.</summary>
    public required SceneObject ownerObject;

    public required List<Transform> listPlaceHolder;

    /// <summary>Seconds.</summary>
    public float droneLiveTime = 10f;

    public List<InstallInfo> listInstallInfo { get; } = [];

    public bool CanInstallMoreDrone => FirstFree is not null;

    /// <summary>The first free place; zero when there is none.</summary>
    public Vector2 GetPositionWillInstall => GetPlaceHolderWillInstall?.Position ?? Vector2.Zero;

    public Transform? GetPlaceHolderWillInstall => FirstFree?.placeHolder;

    private InstallInfo? FirstFree => listInstallInfo.Find(x => x.drone is null);

    public bool IsInstalledDroneWithId(string id) => Find(id) is not null;

    public SceneObject? GetDroneInstalled(string droneId) => Find(droneId)?.drone;

    /// <summary>Until the drone leaves; 0 when it is not here.</summary>
    public float GetSecondsLeft(string droneId) => Find(droneId) is { } place ? place.installTime + droneLiveTime - Time.Now : 0f;

    /// <summary>False, with an error in the log, when every place is taken.</summary>
    public bool InstallDrone(string id, SceneObject drone)
    {
        if (FirstFree is not { } place)
        {
            Log.Error("Hết chỗ để install drone rồi", this);
            return false;
        }
        drone.Require<DroneInstaller>().Install(ownerObject, place.placeHolder);
        (place.droneId, place.drone, place.installTime) = (id, drone, Time.Now);
        GlobalStream.Battle.onShipInstallDrone.Emit(new ShipInstallDroneData(ownerObject, drone));
        return true;
    }

    /// <summary>The drone stays as long as if it had come just now.</summary>
    public void ResetDroneInstallTime(string id)
    {
        if (Find(id) is { } place) place.installTime = Time.Now;
        else Log.Error("Không tìm thấy drone với id: " + id, this);
    }

    /// <summary>Makes room for another.</summary>
    public void UninstallDroneWithLeastLifeTime()
    {
        if (listInstallInfo.Where(x => x.drone is not null).MinBy(x => x.installTime) is { } place) Uninstall(place);
    }

    protected override void OnWake()
    {
        foreach (var placeHolder in listPlaceHolder) listInstallInfo.Add(new InstallInfo { placeHolder = placeHolder });
    }

    protected override void OnUpdate()
    {
        foreach (var place in listInstallInfo)
            if (place.drone is not null && Time.Now - place.installTime > droneLiveTime) Uninstall(place);
    }

    protected override void OnDisabled()
    {
        foreach (var place in listInstallInfo)
            if (place.drone is not null) Uninstall(place);
    }

    private InstallInfo? Find(string id) => listInstallInfo.Find(x => x.drone is not null && x.droneId == id);

    private static void Uninstall(InstallInfo place)
    {
        var drone = place.drone;
        (place.drone, place.droneId) = (null, "");
        // At the end of a scene the drone may have gone first.
        if (drone.IsAlive()) drone.Require<DroneInstaller>().Uninstall();
    }
}
