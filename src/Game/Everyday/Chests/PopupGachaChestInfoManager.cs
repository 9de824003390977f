using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Popup that lists the possible contents of a chest, with their probabilities.</summary>
public sealed class PopupGachaChestInfoManager : Component
{
    private const string ViewName = "popup gacha chest info";
    private const float GuaranteedPercent = 100f;

    public required ViewAnim viewAnim { get; init; }
    public required TextLabelLocalization textChestName { get; init; }
    public required Image imageChestIcon { get; init; }
    public required SceneObject slotInfoUiContainer { get; init; }
    public required Template<ChestSlotInfoUI> slotInfoUiTemplate { get; init; }

    public List<ChestSlotInfoUI> listSlotInfoUI { get; } = [];
    public string chestId { get; private set; } = "";

    public static void ShowChestInfo(string chestId) => ViewResources.Instance.Require<PopupGachaChestInfoManager>(ViewName).ShowInfo(chestId);

    public void ShowInfo(string chestId)
    {
        this.chestId = chestId;
        UpdateUI();
        viewAnim.Open();
    }

    private void UpdateUI()
    {
        if (GachaTable.GetRowByIdWithLog(chestId) is not { } row) return;
        textChestName.SetKey(row.KeyName, TextGroup.Name);
        imageChestIcon.Sprite = GachaTable.GetIcon(chestId);
        // Slots that can stay empty are not shown.
        var slots = GachaSlotTable.GetListSlot(chestId).FindAll(slot => slot.Probability >= GuaranteedPercent);
        listSlotInfoUI.ShowCount(slots.Count, () => slotInfoUiTemplate.Create(parent: slotInfoUiContainer));
        foreach (var (slot, cell) in slots.Zip(listSlotInfoUI)) cell.Show(chestId, slot.Slot);
    }
}

/// <summary>UI of one slot of a chest. Opening the chest gives one of the items shown, or nothing.</summary>
public sealed class ChestSlotInfoUI : Component
{
    public required SceneObject itemUiContainer { get; init; }
    public required Template<ChestSlotItemUI> itemUiTemplate { get; init; }

    public List<ChestSlotItemUI> listItemUI { get; } = [];
    public string chestId { get; private set; } = "";
    public int chestSlot { get; private set; }

    public void Show(string chestId, int slot)
    {
        (this.chestId, chestSlot) = (chestId, slot);
        var items = GachaSlotTable.GetListItemOfSlot(chestId, slot) ?? [];
        listItemUI.ShowCount(items.Count, () => itemUiTemplate.Create(parent: itemUiContainer));
        foreach (var (item, cell) in items.Zip(listItemUI)) cell.Show(item);
    }
}

public sealed class ChestSlotItemUI : Component
{
    private const float MaxRarePercent = 15f;

    public required Image imageItemIcon { get; init; }
    public required Label textAmount { get; init; }
    public required Label textProbability { get; init; }
    public required SceneObject markRare { get; init; }

    public float probability { set => textProbability.Text = FormattableString.Invariant($"{value:00.00}%"); }
    public Sprite? icon { set => imageItemIcon.Sprite = value; }

    public void Show(GameItemProbability item)
    {
        (icon, textAmount.Text, probability) = (GameItemTable.GetIcon(item.id), StringFormat.Amount(item.amount), item.probability);
        markRare.Active = item.probability <= MaxRarePercent;
    }
}
