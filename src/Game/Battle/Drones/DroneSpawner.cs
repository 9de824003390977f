namespace Vantoria.Battle;

/// <summary>Spawns drones in a battle and sends them to the ship.</summary>
public sealed class DroneSpawner : Singleton<DroneSpawner>
{
    private const float BelowScreen = 1f;

    /// <summary>Spawner of the current scene, created on first use.</summary>
    public static DroneSpawner Instance => InstanceOrNull ?? Scenes.Current.Add(new SceneObject("Drone Spawner")).Add<DroneSpawner>();

    public Listeners<SceneObject> onSpawnDrone { get; } = [];

    protected override bool IsPersistent => false;

    /// <summary>Sends a drone to the ship, or extends its stay if it is already there.</summary>
    public SceneObject? SpawnAndInstallOrResetDroneLifeTime(string droneId, DroneManager droneManager)
    {
        if (droneManager.IsInstalledDroneWithId(droneId))
        {
            droneManager.ResetDroneInstallTime(droneId);
            Log.Info("Reset Drone Life Time");
            return droneManager.GetDroneInstalled(droneId);
        }
        if (DroneTable.GetDroneTemplate(droneId) is not { } template) return null;
        if (!droneManager.CanInstallMoreDrone)
        {
            droneManager.UninstallDroneWithLeastLifeTime();
            Log.Info("UninstallDroneWithLeastLifeTime");
        }
        var drone = Spawn(template, droneManager.GetPositionWillInstall with { Y = ScreenInWorld.Instance.minPosY - BelowScreen });
        droneManager.InstallDrone(droneId, drone);
        return drone;
    }

    /// <summary>Spawns a drone with the player's upgrades, but does not send it to a ship.</summary>
    public SceneObject? SpawnDrone(string droneId, Vector2 position) =>
        DroneTable.GetDroneTemplate(droneId) is { } template ? Spawn(template, position) : null;

    private SceneObject Spawn(Template template, Vector2 position)
    {
        var drone = template.CreateObject(position, 0f);
        var stats = drone.Require<ObjectAttribute>();
        var owned = DroneDI.GetDroneDataUnlocked(stats.id);
        if (owned is null) Log.Info($"Spawn Drone: {stats.id}  -  Chưa unlock -> set bullet level: 1");
        stats.ListAttribute.SetFillValueForce(AttributeId.BulletLevel, owned?.powerLevel ?? 1f);
        onSpawnDrone.InvokeSafely(this, drone);
        return drone;
    }
}
