namespace Vantoria.Battle;

public enum TryModeType { Ship = 0, Drone = 1 }

/// <summary>A flight that costs nothing and cannot be lost, in a ship or with a drone that the player may not own yet.</summary>
public static class TryModeManager
{
    public const string SceneName = "TryMode";

    private const string FirstDrone = "drone_1";

    static TryModeManager() => Statics.OnReset(() => (tryModeType, droneIdToTry) = (TryModeType.Drone, FirstDrone));

    public static TryModeType tryModeType { get; set; } = TryModeType.Drone;
    public static string droneIdToTry { get; set; } = FirstDrone;

    public static void TryShip(string shipId) => Fly(TryModeType.Ship, shipId);

    public static void TryDrone(string droneId)
    {
        droneIdToTry = droneId;
        Fly(TryModeType.Drone, GlobalVariable.StarterShip);
    }

    private static void Fly(TryModeType type, string shipId)
    {
        GlobalVariable.Battle.Clear();
        GlobalVariable.Battle.SetListItemEquipped([shipId]);
        tryModeType = type;
        SceneTransitioner.Default.LoadSceneAsync(SceneName);
    }
}
