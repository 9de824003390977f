using Nimbrel.LocalizationSystem;

namespace Vantoria.Content.UI;

/// <summary>Menu page with a card for each kind of chest.</summary>
public static class GachaLook
{
    internal static readonly LiveCondition OwnsChest = new(
        () => GachaTable.Rows.Exists(row => GameItemDI.GetAmount(row.Id) > 0f), changed => GameItemDI.onAmountChanged.Subscribe(_ => changed()));

    private const float CardHeight = 506f, ButtonHeight = 78f, BetweenButtons = 8f;

    /// <summary>Height of the space above a chest's picture. It contains the chest's name.</summary>
    private const float SpaceAbove = 78f;

    /// <summary>Height of the space below a chest's buttons.</summary>
    private const float SpaceBelow = 22f;

    /// <summary>Height of a chest's picture when there are two buttons below it.</summary>
    private const float PictureHeight = 238f;

    private static readonly Color[] Lights = [Color.Hex("#6fb4ff"), Color.Hex("#a86bff"), Color.Hex("#ff6a6a"), Color.Hex("#3fe0b0")];

    [Template("View/gacha")]
    public static readonly Template<GachaViewManager> View = new(() =>
    {
        var list = Kit.List(UiRect.Fill(0f, 4f, 0f, 84f),
            new GridLayout { Columns = 2, CellSize = new(328f, CardHeight), Spacing = new(16f), Padding = new Padding(24f, 12f), Align = Align.Top });
        var cells = GachaTable.Rows.Select(Card).ToList();
        foreach (var cell in cells) list.Find("content")!.Add(cell.Object);
        var view = Kit.PageView();
        return Kit.Page("chests", view,
            new GachaViewManager { viewAnim = view, listChestItemUI = cells }, list);
    });

    private static GachaChestItemUI Card(GachaRow row, int number)
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Center(210f, 210f, y: -2f));
        var name = Kit.Text(new UiText(row.KeyName, TextGroup.Name), 33f, UiRect.Along(Align.Top, 44f, inset: 26f, margin: 22f));
        var info = Kit.RoundButton("icon/info", at: UiRect.At(Align.TopRight, -24f, -84f, 56f, 59f));
        var buttons = ChestButtonsLook.Build(UiRect.Along(Align.Bottom, 2f * ButtonHeight + BetweenButtons, inset: SpaceBelow, margin: 32f),
            new VerticalLayout { Align = Align.Bottom, Spacing = BetweenButtons, ChildWidth = ChildSize.Expand }, ButtonHeight, 34f);
        var chest = new SceneObject("chest") { UiRect.Center(), Kit.Picture("fx/shadow", UiRect.Center(230f, 40f, y: -92f)), icon };
        var showcase = Kit.Showcase(UiRect.Along(Align.Top, PictureHeight, inset: SpaceAbove, margin: 18f), Lights[number % Lights.Length], chest);
        var card = new GachaChestItemUI
        {
            id = row.Id, imageIcon = icon.Require<Image>(), textName = name.Require<TextLabelLocalization>(), buttonInfo = info.Require<Button>(),
            buttons = buttons,
        };
        buttons.onShown = FillFreeSpace;
        Kit.Panel("card_blue", new UiRect(), card, name, showcase, info, buttons.Object);
        return card;

        // If only one button is shown, the chest grows into the space of the other.
        void FillFreeSpace()
        {
            var freeHeight = buttons switch
            {
                { buttonsPanel.Active: false } => 2f * ButtonHeight + BetweenButtons - ChestButtonsLook.WaitHeight,
                { buttonOpen.Object.Active: true, buttonBuy.Object.Active: true } => 0f,
                _ => ButtonHeight + BetweenButtons,
            };
            showcase.Rect!.Height = PictureHeight + freeHeight;
            // Use only 60 % of the free height, because a larger chest would touch the sides of its panel.
            chest.Transform.LocalScale = new Vector2(1f + 0.6f * freeHeight / PictureHeight);
        }
    }
}
