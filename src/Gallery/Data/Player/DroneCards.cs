using Nimbrel.LocalizationSystem;

namespace Vantoria.Gallery;

/// <summary>One card per drone, on which the player spends fragments to unlock or upgrade the drone.</summary>
internal static class DroneCards
{
    public static SceneObject All() => Kit.Cells(UiRect.Fill(8f, 14f, 8f, 14f),
        () => DroneTable.Rows.Select(row => (Row: row, Drone: DroneDI.GetDroneDataUnlocked(row.Id))),
        craft => Card(craft.Row, craft.Drone), columns: 3, size: Kit.CardSize + new Vector2(0f, 14f));

    private static SceneObject Card(DroneRow row, DroneSgData? drone)
    {
        if (drone is null)
        {
            var unlock = Offer(row.Fragment, () => DroneDI.UnlockDrone(row.Id), "unlock drone success");
            return Card(Tone.Grey, new UiText(row.Id, TextGroup.Name), unlock);
        }
        var price = DroneUpgradeTable.GetRowById(row.Id)!.Fragment;
        var upgrade = Offer(price, () => DroneDI.UpgradePowerLevel(row.Id), $"Power {drone.powerLevel + 1}");
        return Card(Tone.Blue, $"{row.Name} {drone.powerLevel}", drone.powerLevel < DroneDI.maxPowerLevel ? upgrade : null);

        SceneObject Card(Tone tone, UiText title, Offer? offer) => Kit.Card(tone, row.Icon, title, offer?.Button()).With(new Spring());
    }

    private static Offer Offer(int fragments, Func<bool> deliver, UiText success) =>
        new([new(GameItemIdCommon.fragment, fragments)], deliver, "drone", success);
}
