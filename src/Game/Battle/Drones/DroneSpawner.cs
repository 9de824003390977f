namespace Vantoria.Battle;

/// <summary>Makes drones in a battle and sends them to the ship.</summary>
public sealed class DroneSpawner : Singleton<DroneSpawner>
{
    private const float BelowScreen = 1f;

    /// <summary>The one of this scene, made at its first use.</summary>
    public static DroneSpawner Instance => InstanceOrNull ?? Scenes.Current.Add(new SceneObject("Drone Spawner")).Add<DroneSpawner>();

    /// <summary>Told of each new drone.</summary>
    public Listeners<SceneObject> onSpawnDrone { get; } = [];

    protected override bool IsPersistent => false;

    /// <summary>
    /// A drone that flies with the ship already stays longer; another comes from below the screen, in the place of the oldest one when all are taken.
    /// None for an id that has no drone.
    /// </summary>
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

    /// <summary>With the level that the player gave it, but not yet with the ship.</summary>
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
