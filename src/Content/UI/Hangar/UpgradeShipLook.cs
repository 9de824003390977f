using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Tab of the hangar where ships are unlocked, upgraded and evolved.</summary>
public static class UpgradeShipLook
{
    /// <summary>Visible height of the world, in units. The visible width follows from it, and must fit the wings of fully evolved ships.</summary>
    private const float WorldHeight = 3.6f;

    private static readonly Template<ShipItemUI> Cell = new(() =>
    {
        var (button, frame) = (new Button(), Kit.Mark("frame_select", 8f).With(new Bounce()));
        var parts = HangarParts.Cell(cell => cell.With(button, new ButtonClickEffect_Scale(), frame));
        return parts.Cell.With(new ShipItemUI
        {
            imageShip = parts.Picture, textTier = parts.TierName, imageTier = parts.Tier, imageLock = parts.Lock, imageOverlay = parts.Overlay,
            button = button, imageSelected = frame,
        });
    });

    [Template("View/upgrade ship")]
    public static readonly Template<UpgradeShipViewManager> View = new(() =>
    {
        var (stars, icon, light) = (new ProgressBar(), new Image(), new LightBurst());
        var (name, starRow) = Kit.CraftTitle(stars);
        var shipPicture = ShipPicture();
        var (strip, cells, scroll) = HangarParts.Strip();
        var list = new ListShipUI { listShipItemUiContainer = cells, shipItemUiTemplate = Cell, listShipScrollRect = scroll };
        var (previous, next, skins, tryButton) =
            (HangarParts.PreviousButton(), HangarParts.NextButton(), HangarParts.SkinsButton(), HangarParts.TryButton());
        var stones = Kit.Text("", 30f, UiRect.Fill(50f, 4f, 52f, 4f));
        var stone = Kit.Picture((Sprite?)null, UiRect.At(Align.Left, -10f, 0f, 58f, 58f));
        var fuse = Kit.RoundButton("icon/plus", tone: Tone.Amber, at: UiRect.At(Align.Right, -2f, -1f, 46f, 48f));
        var (power, bullet, unlock, evolution) = (Power(light), Bullet(light), Unlock(), Evolution());
        var view = Kit.PageView();
        return Kit.Page("upgrade ship", view,
            HangarParts.Stage(icon, () => list.shipIdSelected is { } ship ? ShipTable.GetRowById(ship)?.TierColor : null, shipPicture, light),
            HangarParts.Title(icon, name, starRow), previous, next, skins, tryButton,
            HangarParts.StockPill(stones, stone, fuse),
            power.Object, bullet.Object, unlock.Object, evolution.Object,
            strip.With(list),
            new UpgradeShipViewManager
            {
                viewAnim = view,
                imageShip = icon,
                textShipName = name.Localization(),
                shipStarProgressor = stars,
                textEvolutionStoneAmount = stones.Require<Label>(),
                imageEvolutionStone = stone.Require<Image>(),
                buttonOpenFusionEvolutionStone = fuse.Require<Button>(),
                listShipBottomUI = list,
                buttonPrev = previous.Require<Button>(),
                buttonNext = next.Require<Button>(),
                shipUpgradePowerUI = power,
                shipUpgradeBulletUI = bullet,
                unlockShipUI = unlock,
                shipEvolutionUI = evolution,
                buttonTry = tryButton.Require<Button>(),
                buttonSkin = skins.Require<Button>(),
            });
    });

    /// <summary>Returns a picture of the selected ship in flight.</summary>
    internal static LivePicture ShipPicture() => new(() => ShipPreviewer.Instance?.Object, WorldHeight);

    private static SceneObject Panel(Align side) =>
        Kit.Panel("panel", UiRect.At(side, 0f, -HangarParts.PanelTop, side == Align.Top ? 672f : 328f, HangarParts.PanelHeight));

    private static ShipUpgradePowerUI Power(LightBurst light)
    {
        var (bar, maxLevel) = (new ProgressBar(), HangarParts.MaxLevel());
        var (coins, fragments) = (Price(GameItemIdCommon.coin), Price(GameItemIdCommon.fragment));
        var all = new ShipUpgradePowerUI
        {
            progressor = bar, maxLevelUI = maxLevel,
            buttonUpgradeWithCoin = coins, buttonUpgradeWithFragment = fragments, upgradeVfx = () => HangarParts.Celebrate(light),
        };
        Panel(Align.TopLeft).With(
            [.. HangarParts.UpgradeHead("item/power", "power", bar, Tone.Amber), maxLevel, coins.Object, fragments.Object, all]);
        return all;

        static ButtonBuyRequireLevel Price(string item) => HangarParts.LevelPrice(item, UiRect.Along(Align.Bottom, 82f, inset: 10f, margin: 16f));
    }

    private static ShipUpgradeBulletUI Bullet(LightBurst light)
    {
        var (bar, maxLevel) = (new ProgressBar(), HangarParts.MaxLevel());
        var (gems, fragments) = (Price(GameItemIdCommon.gem), Price(GameItemIdCommon.fragment));
        var stone = Kit.Picture((Sprite?)null, UiRect.At(Align.Top, 0f, 0f, 46f, 46f));
        var enough = Kit.Text("", 30f, UiRect.Along(Align.Bottom, 46f));
        var missing = Kit.Text(new UiText("needs x", 0), 27f, UiRect.Along(Align.Bottom, 46f), Color.Hex("#ff9a8c"));
        var stones = Kit.Group("stones", UiRect.At(Align.BottomRight, -14f, 6f, 116f, 92f), stone, enough, missing);
        var all = new ShipUpgradeBulletUI
        {
            progressor = bar, maxLevelUI = maxLevel,
            buttonUpgradeWithGem = gems, buttonUpgradeWithFragment = fragments, upgradeVfx = () => HangarParts.Celebrate(light),
            textRequiredEvolutionStone = missing.Localization(), imageEvolutionStone = stone.Require<Image>(),
            stonePrice = stones, textStonePrice = enough.Require<Label>(),
        };
        Panel(Align.TopRight).With(
            [
                .. HangarParts.UpgradeHead("item/bullet_level_up", "bullet", bar, Tone.Blue),
                maxLevel, gems.Object, fragments.Object, stones, all
            ]);
        return all;

        static ButtonBuyRequireLevel Price(string item) => HangarParts.LevelPrice(item, UiRect.At(Align.BottomLeft, 14f, 10f, 178f, 82f));
    }

    private static UnlockShipUI Unlock()
    {
        var (coins, gems, fragments) = (Price(GameItemIdCommon.coin), Price(GameItemIdCommon.gem), Price(GameItemIdCommon.fragment));
        var money = HangarParts.StorePrice(UiRect.Center(204f, 88f), 34f);
        var (head, title) = HangarParts.UnlockTitle();
        var all = new UnlockShipUI
        {
            textTitle = title,
            buttonBuyWithCoin = coins, buttonBuyWithGem = gems, buttonBuyWithFragment = fragments, buttonBuyWithIAP = money,
        };
        Panel(Align.Top).With(
            head,
            Kit.Group("prices", UiRect.Along(Align.Bottom, 92f, inset: 14f, margin: 18f),
                new HorizontalLayout { Align = Align.Center, Spacing = 12f }, coins.Object, gems.Object, fragments.Object, money.Object),
            all);
        return all;

        static ButtonBuyRequireLevel Price(string item) => HangarParts.LevelPrice(item, UiRect.Center(204f, 88f), 34f);
    }

    private static ShipEvolutionUI Evolution()
    {
        const float Gap = 10f, Width = 318f, Height = 64f;
        var complete = Kit.Text("max evolution", 40f, UiRect.At(Align.Bottom, 0f, 8f, 440f, 78f), Kit.Gold);
        var evolve = Kit.Button(
            $" ", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 8f, 440f, 78f), icon: "item/evolution_stone_1", size: 38f);
        var (price, stone, actionText) = (evolve.Label(), evolve.Icon(), Kit.Text("evolve", 36f));
        evolve.Find("face")!.Add(actionText);
        actionText.SiblingIndex = 0;
        var features = new List<EvolutionFeatureCellUI>();
        var panel = Panel(Align.Top);
        for (var i = 0; i < 4; i++)
        {
            var at = UiRect.At(Align.TopLeft, 12f + i % 2 * (Width + Gap), -9f - i / 2 * (Height + 4f), Width, Height);
            features.Add(Feature($"evolution_{i + 2}", at));
            panel.Add(features[i].Object);
        }
        var all = new ShipEvolutionUI
        {
            textTitleMaxEvolution = complete, buttonEvolve = evolve.Require<Button>(), textPrice = price, imageEvolutionStoneIcon = stone,
            listEvolutionFeatureCellUI = features, upgradeVfx = EvolutionCeremony.Show,
        };
        panel.With(complete, evolve, all);
        return all;
    }

    private static EvolutionFeatureCellUI Feature(string key, UiRect at)
    {
        var title = Kit.Text(new UiText(key, TextGroup.Name), 27f, UiRect.Along(Align.Top, 34f), align: Align.Left);
        var description = Kit.Text(new UiText(key, TextGroup.Description), 27f, UiRect.Along(Align.Bottom, 34f), align: Align.Left);
        // An outline would cover the dots below the title's Vietnamese letters.
        description.Label().OutlineWidth = 0f;
        var (closed, open) = (Sign("icon/lock"), Sign("icon/check"));
        var cell = new EvolutionFeatureCellUI
        {
            textTitle = title.Require<Label>(), textDescription = description.Require<Label>(), lockMark = closed, unlockMark = open,
            textColorLock = Color.Hex("#aebff2"), textColorUnlock = Color.Hex("#8dff7a"),
        };
        Kit.Panel("panel_inner", at, closed, open, Kit.Group("words", UiRect.Fill(56f, 0f, 10f, 0f), title, description), cell);
        return cell;

        static SceneObject Sign(string art) => Kit.Picture(art, UiRect.At(Align.Left, 10f, 0f, 38f, 38f));
    }
}
