using Nimbrel.LocalizationSystem;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup with the possible contents of a chest and their probabilities.</summary>
public static class PopupGachaChestInfoLook
{
    private static readonly Template<ChestSlotItemUI> SlotItem = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Fill(10f, 44f, 10f, 10f));
        var amount = Kit.Text("", 34f, UiRect.Along(Align.Bottom, 40f, inset: 8f, margin: 8f));
        var chance = Kit.Text("", 36f, UiRect.Along(Align.Bottom, 50f, inset: 4f));
        var rare = Kit.Mark("slot_violet");
        return Kit.Group("item", UiRect.Center(150f, 212f), Kit.Panel("slot_blue", UiRect.Along(Align.Top, 148f), rare, icon, amount), chance,
            new ChestSlotItemUI
            {
                imageItemIcon = icon.Require<Image>(), textAmount = amount.Label(), textProbability = chance.Label(), markRare = rare,
            });
    });

    private static readonly Template<ChestSlotInfoUI> Slot = new(() =>
    {
        var items = Kit.Group("items", UiRect.Fill(8f),
            new HorizontalLayout { Align = Align.Center, Spacing = 8f, ChildWidth = ChildSize.Expand });
        return Kit.Panel("panel_inner", UiRect.Center(height: 232f), items,
            new ChestSlotInfoUI { itemUiContainer = items, itemUiTemplate = SlotItem });
    });

    [Template("View/popup gacha chest info")]
    public static readonly Template<PopupGachaChestInfoManager> View = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.At(Align.Left, 28f, 4f, 176f, 176f));
        var list = Kit.List(UiRect.Fill(10f, 22f, 10f, 296f),
            new VerticalLayout { Spacing = 10f, Padding = new Padding(10f, 4f), ChildWidth = ChildSize.Expand }).With(new StartsAtTop());
        var popup = Kit.Popup(new UiText("chest_1", TextGroup.Name), 672f, 1056f,
            Kit.Panel("card_violet", UiRect.Along(Align.Top, 196f, inset: 94f, margin: 20f),
                Kit.Group("light", UiRect.Fill(12f), new Mask(),
                    Kit.Picture("fx/rays", UiRect.At(Align.Left, -150f, 0f, 520f, 520f), Color.Hex("#ffe9a870"))),
                icon,
                Kit.Text("one from each row", 42f, UiRect.At(Align.Left, 232f, 28f, 380f, 54f), align: Align.Left),
                Kit.Text("is always yours", 42f, UiRect.At(Align.Left, 232f, -26f, 380f, 54f), Kit.Gold, Align.Left)),
            list);
        return popup.With(new PopupGachaChestInfoManager
        {
            viewAnim = popup.Require<ViewAnim>(),
            textChestName = popup.Find("content/title")!.Require<TextLabelLocalization>(),
            imageChestIcon = icon.Require<Image>(),
            slotInfoUiContainer = list.Find("content")!,
            slotInfoUiTemplate = Slot,
        });
    });
}
