/*
 * Attaches two mirrored child objects to a ship, 1.32 units to either side, and hands their
 * transforms to a DroneManager.
 */
namespace Vantoria.Content.Drones;

/// <summary>Adds the positions beside the player's ship where drones fly.</summary>
internal static class DroneSlots
{
    private static readonly Vector2[] Positions = [new(-1.32f, -0.35f), new(1.32f, -0.35f)];

    public static void AddTo(SceneObject ship)
    {
        var drones = new DroneManager { ownerObject = ship, listPlaceHolder = [] };
        foreach (var position in Positions)
        {
            var slot = new SceneObject("drone place").Placed(position.X, position.Y);
            ship.Add(slot);
            drones.listPlaceHolder.Add(slot.Transform);
        }
        // The manager joins the ship last, when its list already holds both transforms.
        ship.Add(drones);
    }
}
