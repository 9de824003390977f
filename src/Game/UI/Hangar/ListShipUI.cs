using Nimbrel.ToastSystem;

namespace Vantoria.UI;

/// <summary>The scrolling list of all ships, in which one is selected.</summary>
public sealed class ListShipUI : Component
{
    private const float ScrollSeconds = 0.25f;

    private readonly OrderedDictionary<string, ShipItemUI> shipItemUiLookUp = [];

    public required SceneObject listShipItemUiContainer { get; init; }
    public required Template<ShipItemUI> shipItemUiTemplate { get; init; }
    public required ScrollView listShipScrollRect { get; init; }
    public bool isCanSelectShipLock { get; init; } = true;
    public bool selectFirstShipOnStart { get; init; } = true;

    /// <summary>Called with the id of a ship when it is selected.</summary>
    public Action<string>? onShipSelected { get; set; }

    public string? shipIdSelected { get; private set; }

    public ShipItemUI? GetShipItemUiById(string shipId)
    {
        if (shipItemUiLookUp.TryGetValue(shipId, out var cell)) return cell;
        Log.Error("Không tìm thấy ship item ui với id này: " + shipId);
        return null;
    }

    public void ShipItemUI_OnClick(ShipItemUI cell) => SelectShip(cell.id);

    public void SelectShip(string shipId)
    {
        if (!ShipTable.DictRow.ContainsKey(shipId))
        {
            Log.Error("Không có shipId này trong csdl: " + shipId);
            return;
        }
        if (!isCanSelectShipLock && !ShipDI.IsShipUnlocked(shipId))
        {
            ToastMultiple.Show_L_UI("thong bao khong the chon ship lock");
            Log.Info("Không thể chọn ship lock");
            return;
        }
        shipIdSelected = shipId;
        foreach (var (id, cell) in shipItemUiLookUp) cell.SetSelected(id == shipId);
        if (GetShipItemUiById(shipId) is { } chosen) listShipScrollRect.ScrollHorizontalTo(chosen.Object.Rect!, ScrollSeconds).SetUnscaled();
        onShipSelected?.TryInvoke(shipId, this);
    }

    protected override void OnWake()
    {
        listShipItemUiContainer.Transform.DestroyAllChildImmediate();
        var unlocked = ShipDI.GetListShipUnlocked();
        foreach (var row in ShipTable.Rows)
        {
            var cell = shipItemUiTemplate.Create(parent: listShipItemUiContainer);
            (cell.id, cell.isUnlocked) = (row.Id, unlocked.Contains(row.Id));
            cell.UpdateUI();
            cell.SetSelected(false);
            cell.ButtonAttached.Clicked.Add(() => ShipItemUI_OnClick(cell));
            shipItemUiLookUp[row.Id] = cell;
        }
        ShipDI.onUnlockShip.SubscribeUntilDestroy(OnUnlockShip, this);
    }

    protected override void OnStart()
    {
        if (selectFirstShipOnStart && shipIdSelected is null) SelectShip(ShipTable.Rows[0].Id);
    }

    private void OnUnlockShip(string shipId)
    {
        if (!shipItemUiLookUp.TryGetValue(shipId, out var cell))
        {
            Log.Error("Thật kỳ lạ khi không tìm thấy ui với shipId: " + shipId);
            return;
        }
        cell.isUnlocked = true;
        cell.UpdateUI();
    }
}

/// <summary>Cell of the ship list. Shows a ship's image and tier, and whether the ship is locked.</summary>
public sealed class ShipItemUI : Component
{
    public required Image imageShip { get; init; }
    public required Label textTier { get; init; }
    public required Image imageTier { get; init; }
    public required SceneObject imageLock { get; init; }
    public required SceneObject imageOverlay { get; init; }
    public required Button button { get; init; }
    public required SceneObject imageSelected { get; init; }

    public Button ButtonAttached => button;
    public string id { get; set; } = "";
    public bool isUnlocked { get; set; }

    public void UpdateUI()
    {
        if (ShipTable.GetRowByIdWithLog(id) is not { } row) return;
        imageShip.Sprite = row.Icon;
        textTier.Text = row.Tier;
        imageTier.Color = row.TierColor;
        imageLock.Active = imageOverlay.Active = !isUnlocked;
    }

    public void SetSelected(bool isSelected) => imageSelected.Active = isSelected;
}
