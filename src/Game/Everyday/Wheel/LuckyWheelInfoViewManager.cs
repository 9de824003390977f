using System.Globalization;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>The view that lists the prizes of the wheel with their probabilities.</summary>
public sealed class LuckyWheelInfoViewManager : Component
{
    public const string ViewName = "lucky wheel info";

    private readonly List<LuckyWheelItemInfoUI> listItemUI = [];

    public required ViewAnim viewAnim { get; init; }
    public required SceneObject itemUiContainer { get; init; }
    public required Template<LuckyWheelItemInfoUI> itemUiTemplate { get; init; }

    public string luckyWheelCategory { get; private set; } = "default";

    protected override void OnWake()
    {
        for (var i = 0; i < LuckyWheelViewManager.numberItem; i++) listItemUI.Add(itemUiTemplate.Create(parent: itemUiContainer));
        viewAnim.ViewEvent.OnOpen.Add(_ => UpdateUI());
    }

    private void UpdateUI()
    {
        luckyWheelCategory = LuckyWheelDI.GetCategory();
        foreach (var (row, cell) in LuckyWheelTable.GetListRowByCategory(luckyWheelCategory).Zip(listItemUI))
        {
            cell.SetIcon(GameItemTable.GetIcon(row.Item.id));
            cell.SetKeyName(GameItemTable.GetKeyName(row.Item.id));
            cell.SetAmount(row.Item.amount);
            cell.SetProbability(row.Probability);
        }
    }
}

/// <summary>UI of one slot of the wheel, with its probability.</summary>
public sealed class LuckyWheelItemInfoUI : Component
{
    public required Image imageIcon { get; init; }
    public required TextLabelLocalization textName { get; init; }
    public required Label textAmount { get; init; }
    public required Label textProbability { get; init; }

    public void SetIcon(Sprite? icon) => imageIcon.Sprite = icon;

    public void SetKeyName(string keyName) => textName.SetKey(keyName, TextGroup.Name);

    public void SetAmount(float amount) => textAmount.Text = StringFormat.Amount(amount);

    public void SetProbability(float percent) => textProbability.Text = percent.ToString(CultureInfo.InvariantCulture) + "%";
}
