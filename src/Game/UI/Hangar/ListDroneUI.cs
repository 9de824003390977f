using Nimbrel.GroupButtonSystem;

namespace Vantoria.UI;

/// <summary>The scrolling list of all drones, in which one is selected.</summary>
public sealed class ListDroneUI : Component
{
    private const float ScrollSeconds = 0.25f;

    public required GroupButton listDroneGroupButton { get; init; }
    public required SceneObject listDroneItemUiContainer { get; init; }
    public required Template<DroneItemUI> droneItemUiTemplate { get; init; }
    public required ScrollView listDroneScrollRect { get; init; }
    public Action<DroneItemUI>? onClickDroneItemUI { get; set; }

    private IEnumerable<DroneItemUI> Cells => listDroneItemUiContainer.Children.Select(child => child.Require<DroneItemUI>());

    public string? GetDroneIdSelected() => listDroneGroupButton.GetButtonSelected()?.Get<DroneItemUI>()?.Id;

    public void SelectDrone(string droneId)
    {
        foreach (var cell in Cells.Where(cell => cell.Id == droneId).ToArray())
        {
            listDroneGroupButton.Select(cell.ButtonAttached);
            listDroneScrollRect.ScrollHorizontalTo(cell.Object.Rect!, ScrollSeconds).SetUnscaled();
        }
    }

    public void DroneItemUI_OnClick(DroneItemUI cell) => onClickDroneItemUI?.Invoke(cell);

    protected override void OnWake()
    {
        listDroneItemUiContainer.Transform.DestroyAllChildImmediate();
        var unlocked = DroneDI.GetListDroneUnlocked();
        foreach (var row in DroneTable.Rows)
        {
            var cell = droneItemUiTemplate.Create(parent: listDroneItemUiContainer);
            cell.SetDrone(row.Id);
            cell.SetUnlock(unlocked.Contains(row.Id));
            cell.ButtonAttached.Clicked.Add(() => DroneItemUI_OnClick(cell));
        }
        DroneDI.onUnlockDrone.SubscribeUntilDestroy(OnUnlockDrone, this);
    }

    private void OnUnlockDrone(string droneId)
    {
        if (Cells.FirstOrDefault(cell => cell.Id == droneId) is { } cell) cell.SetUnlock(true);
        else Log.Error("Thật kỳ lạ khi không tìm thấy ui với droneId: " + droneId);
    }
}

/// <summary>UI of one drone in the list.</summary>
public sealed class DroneItemUI : Component
{
    public required Image imageDrone { get; init; }
    public required Label textTier { get; init; }
    public required Image imageTier { get; init; }
    public required SceneObject imageLock { get; init; }
    public required SceneObject imageOverlay { get; init; }
    public required ElementButton button { get; init; }

    public ElementButton ButtonAttached => button;
    public string Id { get; private set; } = "";

    public void SetDrone(string droneId)
    {
        Id = droneId;
        if (DroneTable.GetRowByIdWithLog(droneId) is not { } row) return;
        imageDrone.Sprite = row.Icon;
        textTier.Text = row.Tier;
        imageTier.Color = row.TierColor;
    }

    public void SetUnlock(bool unlocked) => imageLock.Active = imageOverlay.Active = !unlocked;
}
