namespace Vantoria.UI;

/// <summary>Lets the player select a ship for a battle. Sells tickets for ships that need one.</summary>
public sealed class ShipSelectorForPreBattle : Component
{
    private const float ScrollSeconds = 0.25f;

    private readonly Dictionary<string, ShipItemUiForPreBattle> dictShipItemUI = [];

    public required SceneObject shipItemUiContainer { get; init; }
    public required Template<ShipItemUiForPreBattle> shipItemUiTemplate { get; init; }
    public required ScrollView scrollRect { get; init; }

    /// <summary>Called with the id of a ship when it is selected.</summary>
    public Action<string>? onShipSelected { get; set; }

    public string? GetShipIdSelected() => dictShipItemUI.Values.FirstOrDefault(cell => cell.IsSelected)?.Id;

    public void ShipItemUI_OnClick(ShipItemUiForPreBattle ui)
    {
        var previous = GetShipIdSelected();
        SelectShip(ui.Id);
        if (GetShipIdSelected() != previous) ShopSounds.Equipped.Play();
    }

    public void SelectShip(string shipId)
    {
        if (ShipTable.GetRowById(shipId) is null)
        {
            Log.Error("Không có shipId này trong csdl: " + shipId);
            return;
        }
        if (!ShipDI.CanFly(shipId))
        {
            PopupBuyTicketUseShipManager.OpenStatic(shipId).ViewAnim.ViewActionOnce.OnClose += _ =>
            {
                if (ShipDI.CanFly(shipId)) SelectShip(shipId);
            };
            return;
        }
        foreach (var cell in dictShipItemUI.Values)
        {
            cell.SetSelected(cell.Id == shipId);
            if (cell.Id != shipId) continue;
            scrollRect.ScrollHorizontalTo(cell.Object.Rect!, ScrollSeconds);
            onShipSelected?.TryInvoke(shipId, this);
        }
    }

    protected override void OnWake()
    {
        shipItemUiContainer.Transform.DestroyAllChild();
        foreach (var row in ShipTable.Rows)
        {
            var cell = shipItemUiTemplate.Create(parent: shipItemUiContainer);
            cell.Id = row.Id;
            cell.UpdateUI();
            cell.SetSelected(false);
            cell.ButtonAttached.Clicked.AddListener(() => ShipItemUI_OnClick(cell));
            dictShipItemUI[row.Id] = cell;
        }
    }
}

/// <summary>UI of one ship in the list. Shows the number of tickets, which let the player fly a ship without owning it.</summary>
public sealed class ShipItemUiForPreBattle : Component
{
    public required Image imageShip { get; init; }
    public required Label textTier { get; init; }
    public required Image imageTier { get; init; }
    public required Button button { get; init; }
    public required SceneObject imageSelected { get; init; }
    public required Label textTicketUseShipAmount { get; init; }

    /// <summary>Shown for a ship that needs no tickets.</summary>
    public required SceneObject imageTicketUseShipUnLimited { get; init; }

    /// <summary>Shown for a ship that the player does not own and has no ticket for.</summary>
    public required SceneObject lockMark { get; init; }

    public required UiGroup groupAlpha { get; init; }

    public Button ButtonAttached => button;
    public string Id { get; set; } = "";
    public bool IsSelected { get; private set; }

    public void UpdateUI()
    {
        if (ShipTable.GetRowById(Id) is not { } row) return;
        imageShip.Sprite = row.Icon;
        textTier.Text = row.Tier;
        imageTier.Color = row.TierColor;
        UpdateTicketUseAmount();
    }

    public void UpdateTicketUseAmount()
    {
        var isFree = ShipDI.IsUseFree(Id);
        imageTicketUseShipUnLimited.Active = isFree;
        textTicketUseShipAmount.Object.Active = !isFree;
        if (!isFree) textTicketUseShipAmount.Text = ShipDI.GetTicketUseShipAmount(Id).ToString();
        lockMark.Active = !ShipDI.IsShipUnlocked(Id) && !ShipDI.CanFly(Id);
        groupAlpha.Alpha = lockMark.Active ? PopupPreBattle.LockedAlpha : 1f;
    }

    public void SetSelected(bool isSelected)
    {
        IsSelected = isSelected;
        imageSelected.Active = isSelected;
    }

    protected override void OnWake() => GameItemDI.onAmountChanged.SubscribeUntilDestroy(change =>
    {
        if (Id.Length > 0 && change.id == ShipTable.GetTicketUseId(Id)) UpdateTicketUseAmount();
    }, this);

    /// <summary>Updates the ticket display, because a new VIP level may have made the ship free to use in the meantime.</summary>
    protected override void OnEnabled()
    {
        if (Id.Length > 0) UpdateTicketUseAmount();
    }
}
