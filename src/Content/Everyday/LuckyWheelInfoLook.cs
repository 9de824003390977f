using Nimbrel.LocalizationSystem;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup with the rewards of the lucky wheel and their probabilities.</summary>
public static class LuckyWheelInfoLook
{
    private static readonly Template<LuckyWheelItemInfoUI> Chance = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Fill(10f, 36f, 10f, 8f));
        var amount = Kit.Text("", 28f, UiRect.Along(Align.Bottom, 36f, inset: 6f, margin: 8f));
        var name = Kit.Text(new UiText("coin", TextGroup.Name), 27f, UiRect.At(Align.TopRight, -10f, -26f, 168f, 66f), Kit.Soft);
        var chance = Kit.Text("", 44f, UiRect.At(Align.BottomRight, -10f, 26f, 168f, 56f));
        var slot = Kit.Panel("slot_blue", UiRect.At(Align.Left, 12f, 0f, 114f, 146f), icon, amount);
        return Kit.Panel("panel_inner", new UiRect(), slot, name, chance,
            new LuckyWheelItemInfoUI
            {
                imageIcon = icon.Require<Image>(), textName = name.Require<TextLabelLocalization>(),
                textAmount = amount.Label(), textProbability = chance.Label(),
            });
    });

    [Template("View/lucky wheel info")]
    public static readonly Template<LuckyWheelInfoViewManager> View = new(() =>
    {
        var list = Kit.List(UiRect.Fill(12f, 26f, 12f, 90f),
            new GridLayout { Columns = 2, CellSize = new(312f, 176f), Spacing = new(10f), Padding = 8f, Align = Align.Top });
        var popup = Kit.Popup("win rates", 672f, 1056f, list);
        return popup.With(new LuckyWheelInfoViewManager
        {
            viewAnim = popup.Require<ViewAnim>(), itemUiContainer = list.Find("content")!, itemUiTemplate = Chance,
        });
    });
}
