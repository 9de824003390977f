/*
 * Gives a ship two child objects, mirrored 1.2 units to either side and slightly below its centre,
 * and a DroneManager that holds their transforms in the array's order.
 */
namespace Vantoria.Content.Drones;

/// <summary>Where drones fly beside the player's ship.</summary>
internal static class DronePlaces
{
    private static readonly Vector2[] Places = [new(-1.2f, -0.35f), new(1.2f, -0.35f)];

    public static void AddTo(SceneObject ship)
    {
        var drones = new DroneManager { ownerObject = ship, listPlaceHolder = [] };
        foreach (var at in Places)
        {
            var place = new SceneObject("drone place").Placed(at.X, at.Y);
            ship.Add(place);
            drones.listPlaceHolder.Add(place.Transform);
        }
        ship.Add(drones);
    }
}
