using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Announces a ship that became available with the last win. Has a button to the hangar.</summary>
public sealed class PopupAdvertiseNewShipCanUnlock : Component
{
    private string shipId = "";

    public required ViewAnim viewAnim { get; init; }
    public required Image shipIcon { get; init; }
    public required Button buttonGoToUnlock { get; init; }
    public required TextLabelLocalization textName { get; init; }

    public static void Show(string shipId) =>
        ViewResources.Instance.Require<PopupAdvertiseNewShipCanUnlock>("popup advertise new ship can unlock").ShowForShip(shipId);

    public void ShowForShip(string shipId)
    {
        this.shipId = shipId;
        shipIcon.Sprite = ShipTable.GetIcon(shipId);
        textName.SetKey(GameItemTable.GetKeyName(shipId), TextGroup.Name);
        viewAnim.Open();
    }

    protected override void OnWake() => buttonGoToUnlock.Clicked.Add(() => MenuRoutes.OpenHangar(TryModeType.Ship, shipId));
}
