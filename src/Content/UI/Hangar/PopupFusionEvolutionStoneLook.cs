using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup in which three stones are fused into one.</summary>
public static class PopupFusionEvolutionStoneLook
{
    internal const float SlotSize = 112f;

    private const float StoneSpacing = 14f;

    private static readonly Template<EvolutionStoneCellUI> Stone = new(() =>
    {
        var cell = Kit.ItemCell(Tone.Blue, null, at: UiRect.Center(104f, 108f));
        var (button, frame) = (new Button(), Kit.Mark("frame_select", 8f).With(new Bounce()));
        return cell.With(button, new ButtonClickEffect_Scale(), frame,
            new EvolutionStoneCellUI { button = button, imageIcon = cell.Icon(), textAmount = cell.Label(), markSelected = frame });
    });

    private static readonly Template<EvolutionResultRatioCellUI> Result = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Fill(14f, 40f, 14f, 10f));
        var ratio = Kit.Text("", 30f, UiRect.Along(Align.Bottom, 36f, inset: 6f, margin: 6f));
        return Kit.Panel("slot_violet", UiRect.Center(128f, 134f), icon, ratio,
            new EvolutionResultRatioCellUI
            {
                imageIcon = icon.Require<Image>(), failIcon = Art.Sprite("item/failed"), textRatio = ratio.Require<Label>()
            });
    });

    private static readonly Template<EvolutionMaterialCellUI> Material = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Fill(16f));
        return Kit.Panel("slot_amber", UiRect.Center(SlotSize, SlotSize), icon, new EvolutionMaterialCellUI { imageIcon = icon.Require<Image>() });
    });

    [Template("View/popup fusion evolution stone")]
    public static readonly Template<PopupFusionEvolutionStone> View = new(() =>
    {
        var stones = Kit.List(UiRect.Along(Align.Top, 124f, inset: 136f, margin: 22f),
            new HorizontalLayout { Spacing = 10f, Padding = new Padding(12f, 8f), Align = Align.Left }).WithSoftSides();
        var (results, materials) = (Row(302f, 146f, 12f), Row(496f, SlotSize, StoneSpacing));
        var (lucky, owned, luck) = Lucky(664f);
        var evolve = Kit.PriceButton(GameItemIdCommon.coin, at: UiRect.At(Align.Bottom, 0f, 32f, 420f, 108f), size: 42f);
        var (price, actionText) = (evolve.Label(), Kit.Text("fuse", 46f));
        evolve.Find("face")!.Add(actionText);
        actionText.SiblingIndex = 0;
        var grey = evolve.Require<GreyEffect>();
        // The grey button stays clickable, because a click shows what is missing.
        grey.m_deactiveButtonWhenGrey = false;
        var start = new ButtonEvolve { button = evolve.Require<Button>(), textPrice = price, greyEffect = grey };
        var (kinds, ratios, needed) = (
            new EvolutionStoneExplorer { cellUiContainer = stones.Find("content")!, cellUiTemplate = Stone },
            new EvolutionResultRatioExplorer { cellUiContainer = results, cellUiTemplate = Result },
            new EvolutionMaterialExplorer { cellUiContainer = materials, cellUiTemplate = Material });
        var popup = Kit.Popup("fusion", 672f, 1000f,
            Caption("choose stone", 96f), stones.With(kinds),
            Caption("possible results", 264f), results.With(ratios),
            Kit.Picture("icon/arrow_up", UiRect.At(Align.Top, 0f, -452f, 40f, 40f)), materials.With(needed),
            Caption("lucky materials", 616f), lucky.Object, evolve.With(start));
        return popup.With(new PopupFusionEvolutionStone
        {
            viewAnim = popup.Require<ViewAnim>(),
            evolutionStoneExplorer = kinds,
            evolutionResultRatioExplorer = ratios,
            evolutionMaterialExplorer = needed,
            luckyEvolutionMaterialExplorer = lucky,
            buttonEvolve = start,
            listGameItemUI = owned,
        });
    });

    private static SceneObject Caption(string key, float top) => Kit.Text(key, 28f, UiRect.Along(Align.Top, 38f, inset: top, margin: 34f), Kit.Soft);

    private static SceneObject Row(float top, float height, float spacing) =>
        Kit.Group("row", UiRect.Along(Align.Top, height, inset: top, margin: 22f), new HorizontalLayout { Align = Align.Center, Spacing = spacing });

    private static (LuckyEvolutionMaterialExplorer Picker, List<FusionGameItemCellUI> Owned, Label Ratio) Lucky(float top)
    {
        var (cells, owned) = (new List<LuckyEvolutionMaterialCellUI>(), new List<FusionGameItemCellUI>());
        var ratio = Kit.Text("", 46f, UiRect.At(Align.Top, 0f, -26f, 120f, 60f), Color.Hex("#8dff7a")).With(new Bounce());
        // The same spacing as between the stones above, so that all materials fly to the centre of the screen.
        var row = Row(top, 162f, StoneSpacing);
        for (var i = 0; i < 3; i++)
        {
            var (cell, stock) = LuckyCell();
            cells.Add(cell);
            owned.Add(stock);
            row.Add(Kit.Group("material", UiRect.Center(SlotSize, 160f), cell.Object, stock.Object));
        }
        var picker = new LuckyEvolutionMaterialExplorer { listCellUI = cells, textLuckyRatio = ratio.Require<Label>() };
        row.With(Kit.Group("luck", UiRect.Center(120f, 160f, x: 240f), ratio, new LayoutItem { IgnoresLayout = true }), picker);
        return (picker, owned, ratio.Require<Label>());
    }

    private static (LuckyEvolutionMaterialCellUI Cell, FusionGameItemCellUI Stock) LuckyCell()
    {
        var (icon, button) = (Kit.Picture((Sprite?)null, UiRect.Fill(14f)), new Button());
        var chosen = Kit.Group("chosen", UiRect.Fill(), Kit.Mark("frame_select", 8f),
            Kit.Panel("round_green", UiRect.At(Align.TopRight, 10f, 10f, 44f, 46f), Kit.Picture("icon/check", UiRect.Fill(8f, 11f, 8f, 6f))));
        var needed = Kit.Text("needed", 27f, UiRect.Along(Align.Bottom, 34f, inset: 6f, margin: 6f), Color.Hex("#ff9a8c"));
        var cell = new LuckyEvolutionMaterialCellUI
        {
            button = button, imageIcon = icon.Require<Image>(), markSelected = chosen, markRequired = needed
        };
        // The pivot is in the centre, because the flying copy of the material starts there.
        Kit.Panel("slot_green", UiRect.Center(SlotSize, SlotSize, y: 24f), button, new ButtonClickEffect_Scale(), icon, chosen, needed, cell);

        var small = Kit.Picture((Sprite?)null, UiRect.At(Align.Left, 6f, 0f, 34f, 34f));
        var (amount, free) = (Kit.Text("", 28f, UiRect.Fill(42f, 0f, 6f, 0f)), Kit.Picture("icon/endless", UiRect.Fill(44f, 4f, 8f, 4f)));
        var stock = new FusionGameItemCellUI { imageIcon = small.Require<Image>(), textAmount = amount.Require<Label>(), infinityAmountMark = free };
        Kit.Group("owned", UiRect.Along(Align.Bottom, 38f), small, amount, free, stock);
        return (cell, stock);
    }
}
