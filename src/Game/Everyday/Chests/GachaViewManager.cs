using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>The chests, to be opened with what the player owns or bought for gems.</summary>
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

/// <summary>One kind of chest: how it can be had now, or when.</summary>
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
        GlobalStream.Gacha.onOpenChest.SubscribeUntilDestroy(opened => UpdateIfMine(opened), this);
        GameItemDI.onAmountChanged.SubscribeUntilDestroy(change => UpdateIfMine(change.id), this);
    }

    protected override void OnEnabled() => UpdateSoftUI();

    private void UpdateIfMine(string chestId)
    {
        if (chestId == id) UpdateSoftUI();
    }
}
