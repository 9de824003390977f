using Nimbrel.LocalizationSystem;
using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Vantoria.Content.UI;

/// <summary>The chests: where they stand, how one opens, and what is in them.</summary>
public static class GachaLook
{
    internal static readonly Sign OwnedWaits = new(
        () => GachaTable.Rows.Exists(row => GameItemDI.GetAmount(row.Id) > 0f), changed => GameItemDI.onAmountChanged.Subscribe(_ => changed()));

    private static readonly Color[] Lights = [Color.Hex("#6fb4ff"), Color.Hex("#a86bff"), Color.Hex("#ff6a6a"), Color.Hex("#3fe0b0")];

    private static readonly Template<ChestSlotItemUI> SlotItem = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Fill(10f, 44f, 10f, 10f));
        var amount = Kit.Text("", 34f, UiRect.Along(Align.Bottom, 40f, inset: 8f, margin: 8f));
        var chance = Kit.Text("", 36f, UiRect.Along(Align.Bottom, 50f, inset: 4f));
        var rare = Kit.Mark("slot_violet");
        return Kit.Group("item", UiRect.Center(150f, 212f), Kit.Panel("slot_blue", UiRect.Along(Align.Top, 148f), rare, icon, amount), chance,
            new ChestSlotItemUI
            {
                imageItemIcon = icon.Need<Image>(), textAmount = amount.Label(), textProbability = chance.Label(), markRare = rare,
            });
    });

    private static readonly Template<ChestSlotInfoUI> Slot = new(() =>
    {
        var items = Kit.Group("items", UiRect.Fill(8f),
            new HorizontalLayout { Align = Align.Center, Spacing = 8f, ChildWidth = ChildSize.Expand });
        return Kit.Panel("panel_inner", UiRect.Center(height: 232f), items,
            new ChestSlotInfoUI { itemUiContainer = items, itemUiTemplate = SlotItem });
    });

    [Template("View/gacha")]
    public static readonly Template<GachaViewManager> View = new(() =>
    {
        var list = Kit.List(UiRect.Fill(0f, 4f, 0f, 84f),
            new GridLayout { Columns = 2, CellSize = new(328f, 506f), Spacing = new(16f), Padding = new Padding(24f, 12f), Align = Align.Top });
        var cells = GachaTable.Rows.Select(Card).ToList();
        foreach (var cell in cells) list.Find("content")!.Add(cell.Object);
        var view = new ViewAnimTween { OpenDuration = 0.2f, CloseDuration = 0.1f };
        return new SceneObject("chests")
        {
            UiRect.Fill(), new GroupAlpha(), new FadeAndScaleProvider { minScale = 0.97f, maxScale = 1f }, view,
            new GachaViewManager { viewAnim = view, listChestItemUI = cells }, list,
        };
    });

    [Template("View/popup gacha chest info")]
    public static readonly Template<PopupGachaChestInfoManager> Info = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.At(Align.Left, 28f, 4f, 176f, 176f));
        var list = Kit.List(UiRect.Fill(10f, 22f, 10f, 296f),
            new VerticalLayout { Spacing = 10f, Padding = new Padding(10f, 4f), ChildWidth = ChildSize.Expand });
        var popup = Kit.Popup(new Words("chest_1", TextGroup.Name), 672f, 1056f,
            Kit.Panel("card_violet", UiRect.Along(Align.Top, 196f, inset: 94f, margin: 20f),
                Kit.Group("light", UiRect.Fill(12f), new Mask(),
                    Kit.Picture("fx/rays", UiRect.At(Align.Left, -150f, 0f, 520f, 520f), Color.Hex("#ffe9a870"))),
                icon,
                Kit.Text("one from each row", 42f, UiRect.At(Align.Left, 232f, 28f, 380f, 54f), align: Align.Left),
                Kit.Text("is always yours", 42f, UiRect.At(Align.Left, 232f, -26f, 380f, 54f), Kit.Gold, Align.Left)),
            list);
        return popup.With(new PopupGachaChestInfoManager
        {
            viewAnim = popup.Need<ViewAnim>(),
            textChestName = popup.Find("content/title")!.Need<TextLabelLocalization>(),
            imageChestIcon = icon.Need<Image>(),
            slotInfoUiContainer = list.Find("content")!,
            slotInfoUiTemplate = Slot,
        });
    });

    private static GachaChestItemUI Card(GachaRow row, int number)
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Center(210f, 210f, y: -2f));
        var name = Kit.Text(new Words(row.KeyName, TextGroup.Name), 33f, UiRect.At(Align.TopLeft, 26f, -26f, 220f, 44f), align: Align.Left);
        var info = Kit.RoundButton("icon/info", at: UiRect.At(Align.TopRight, -16f, -13f, 60f, 63f));
        var ways = Ways(UiRect.Along(Align.Bottom, 166f, inset: 22f, margin: 32f),
            new VerticalLayout { Align = Align.Center, Spacing = 8f, ChildWidth = ChildSize.Expand }, 78f, 34f);
        var card = new GachaChestItemUI
        {
            id = row.Id, imageIcon = icon.Need<Image>(), textName = name.Need<TextLabelLocalization>(), buttonInfo = info.Need<Button>(),
            buttons = ways,
        };
        Kit.Panel("card_blue", new UiRect(), card, name,
            Kit.Showcase(UiRect.Along(Align.Top, 238f, inset: 78f, margin: 18f), Lights[number % Lights.Length],
                Kit.Picture("fx/shadow", UiRect.Center(230f, 40f, y: -92f)), icon),
            info, ways.Object);
        return card;
    }

    /// <summary>The buttons that open or buy a chest; the time until the next one can be bought takes their place.</summary>
    internal static ChestButtons Ways(UiRect at, LayoutGroup layout, float height, float size)
    {
        ChestButtons? ways = null;
        var open = Kit.Button(new Words("open x/y", 1, 0), at: UiRect.Center(264f, height), icon: "item/key", size: size);
        var buy = Kit.PriceButton(GameItemIdCommon.gem, at: UiRect.Center(264f, height), size: size);
        var buttons = Kit.Group("buttons", UiRect.Fill(), layout, open, buy);
        var wait = Kit.Panel("panel_inner", UiRect.Center(264f, 104f),
            Kit.Text("next purchase in", 25f, UiRect.Along(Align.Top, 36f, inset: 10f, margin: 8f), Kit.Soft),
            Kit.Countdown(() => ways!.NextPurchase, 34f, UiRect.At(Align.Bottom, 0f, 10f, 240f, 48f), ended: () => ways!.UpdateSoftUI()));
        (buttons.Active, wait.Active) = (false, false);
        ways = new ChestButtons
        {
            buttonsPanel = buttons,
            buttonBuy = buy.Need<Button>(),
            textPrice = buy.Label(),
            buttonOpen = open.Need<Button>(),
            textOpen = open.Label().Get<TextLabelLocalization>()!,
            limitBuyInfoPanel = wait,
        };
        Kit.Group("ways", at, buttons, wait, ways);
        return ways;
    }
}
