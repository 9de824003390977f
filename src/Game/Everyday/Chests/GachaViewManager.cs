using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>The view of all chests, where the player opens owned ones and buys others with gems.</summary>
public sealed class GachaViewManager : Component
{
    public const string ViewName = "Gacha";

    public required ViewAnim viewAnim { get; init; }
    public required List<GachaChestItemUI> listChestItemUI { get; init; }

    protected override void OnStart()
    {
        foreach (var cell in listChestItemUI)
        {
            cell.ButtonOpen.Clicked.Add(() => PopupOpenGachaChestManager.OpenOwned(cell.Id));
            cell.ButtonBuy.Clicked.Add(() => PopupOpenGachaChestManager.Buy(cell.Id));
            cell.ButtonInfo.Clicked.Add(() => PopupGachaChestInfoManager.ShowChestInfo(cell.Id));
        }
    }
}

/// <summary>The cell of one chest type, with its buttons to open or buy it.</summary>
public sealed class GachaChestItemUI : Component
{
    public required string id { get; init; }
    public required Image imageIcon { get; init; }
    public required TextLabelLocalization textName { get; init; }
    public required Button buttonInfo { get; init; }
    public required ChestButtons buttons { get; init; }

    public string Id => id;
    public Button ButtonBuy => buttons.buttonBuy;
    public Button ButtonOpen => buttons.buttonOpen;
    public Button ButtonInfo => buttonInfo;

    public void UpdateHardUI()
    {
        if (GachaTable.GetRowByIdWithLog(id) is not { } row) return;
        imageIcon.Sprite = GachaTable.GetIcon(id);
        textName.SetKey(row.KeyName, TextGroup.Name);
    }

    public void UpdateSoftUI() => buttons.Show(id);

    protected override void OnWake()
    {
        UpdateHardUI();
        GlobalStream.Gacha.onOpenChest.SubscribeUntilDestroy(opened => UpdateIfOwnChest(opened), this);
        GameItemDI.onAmountChanged.SubscribeUntilDestroy(change => UpdateIfOwnChest(change.id), this);
    }

    protected override void OnEnabled() => UpdateSoftUI();

    private void UpdateIfOwnChest(string chestId)
    {
        if (chestId == id) UpdateSoftUI();
    }
}
