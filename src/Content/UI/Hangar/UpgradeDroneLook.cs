using Nimbrel.GroupButtonSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Tab of the hangar where drones are unlocked and upgraded.</summary>
public static class UpgradeDroneLook
{
    private const float WorldHeight = 2.65f;

    private static readonly Template<DroneItemUI> Cell = new(() =>
    {
        var parts = HangarParts.Cell(cell => cell.AsSelectable());
        return parts.Cell.With(new DroneItemUI
        {
            imageDrone = parts.Picture, textTier = parts.TierName, imageTier = parts.Tier, imageLock = parts.Lock, imageOverlay = parts.Overlay,
            button = parts.Cell.Require<ElementButton>(),
        });
    });

    [Template("View/upgrade drone")]
    public static readonly Template<UpgradeDroneViewManager> View = new(() =>
    {
        var (stars, icon, light) = (new ProgressBar(), new Image(), new LightBurst { Reach = 190f });
        var (name, starRow) = Kit.CraftTitle(stars);
        var (strip, cells, scroll) = HangarParts.Strip();
        var group = new GroupButton();
        cells.Add(group);
        var list = new ListDroneUI
        {
            listDroneGroupButton = group, listDroneItemUiContainer = cells, droneItemUiTemplate = Cell, listDroneScrollRect = scroll,
        };
        var (previous, next, skins, tryButton) =
            (HangarParts.PreviousButton(), HangarParts.NextButton(), HangarParts.SkinsButton(), HangarParts.TryButton());
        var tickets = Kit.Text("", 30f, UiRect.Fill(52f, 4f, 20f, 4f));
        var (power, unlock) = (Power(light), Unlock());
        var view = Kit.PageView();
        return Kit.Page("upgrade drone", view,
            HangarParts.Stage(icon, () => list.GetDroneIdSelected() is { } drone ? DroneTable.GetRowById(drone)?.TierColor : null,
                new LivePicture(() => DronePreviewer.Instance?.Object, WorldHeight), light),
            HangarParts.Title(icon, name, starRow), previous, next, skins, tryButton,
            HangarParts.StockPill(tickets,
                Kit.Picture(GameItemTable.GetIcon(GameItemIdCommon.droneTicket), UiRect.At(Align.Left, -10f, 0f, 58f, 58f))),
            power.Object, unlock.Object,
            strip.With(list),
            new UpgradeDroneViewManager
            {
                viewAnim = view,
                imageDrone = icon,
                textDroneName = name.Localization(),
                droneStarProgressor = stars,
                textDroneTicketAmount = tickets.Require<Label>(),
                listDroneBottomUI = list,
                buttonPrev = previous.Require<Button>(),
                buttonNext = next.Require<Button>(),
                droneUpgradePowerUI = power,
                unlockDroneUI = unlock,
                buttonTry = tryButton.Require<Button>(),
                buttonSkin = skins.Require<Button>(),
            });
    });

    private static SceneObject Panel() => Kit.Panel("panel", UiRect.Along(Align.Top, HangarParts.PanelHeight, inset: HangarParts.PanelTop));

    private static DroneUpgradePowerUI Power(LightBurst light)
    {
        var (bar, maxLevel, price) = (new ProgressBar(), HangarParts.MaxLevel(), new Prices());
        var all = new DroneUpgradePowerUI
        {
            progressor = bar, maxLevelUI = maxLevel,
            textPriceDroneTicket = price.Tickets, textPriceCoin = price.Coins, textPriceFragment = price.Fragments,
            buttonWithCoinGreyEffect = price.WithCoins, buttonWithFragmentGreyEffect = price.WithFragments,
            upgradeVfx = () => HangarParts.Celebrate(light),
        };
        Panel().With([.. HangarParts.UpgradeHead("item/power", "power", bar, Tone.Amber), maxLevel, price.Row, all]);
        return all;
    }

    private static UnlockDroneUI Unlock()
    {
        var requiredDrone = Kit.Text(new UiText("unlock x first", ""), 27f, color: Color.Hex("#ff9a8c"));
        var (head, title) = HangarParts.UnlockTitle(requiredDrone);
        var price = new Prices();
        var all = new UnlockDroneUI
        {
            textTitle = title, textRequiredPrevDrone = requiredDrone.Localization(),
            textPriceDroneTicket = price.Tickets, textPriceCoin = price.Coins, textPriceFragment = price.Fragments,
            buttonWithCoinGreyEffect = price.WithCoins, buttonWithFragmentGreyEffect = price.WithFragments,
        };
        Panel().With(head, price.Row, all);
        return all;
    }

    /// <summary>Buttons for the two alternative prices: coins and tickets, or fragments.</summary>
    private sealed class Prices
    {
        public Prices()
        {
            var coins = Kit.PriceButton(GameItemIdCommon.coin, at: UiRect.Center(376f, 82f), size: 36f);
            var fragments = Kit.PriceButton(GameItemIdCommon.fragment, at: UiRect.Center(252f, 82f), size: 36f, tone: Tone.Blue);
            var tickets = Kit.Text("", 36f);
            (Coins, Fragments, Tickets) = (coins.Label(), fragments.Label(), tickets.Require<Label>());
            coins.Find("face")!.With(Kit.Picture(GameItemTable.GetIcon(GameItemIdCommon.droneTicket), UiRect.Center(45f, 45f)), tickets);
            (WithCoins, WithFragments) = (coins.Require<GreyEffect>(), fragments.Require<GreyEffect>());
            Row = Kit.Group("prices", UiRect.Along(Align.Bottom, 84f, inset: 10f, margin: 16f),
                new HorizontalLayout { Align = Align.Center, Spacing = 12f }, coins, fragments);
        }

        public SceneObject Row { get; }
        public Label Coins { get; }
        public Label Tickets { get; }
        public Label Fragments { get; }
        public GreyEffect WithCoins { get; }
        public GreyEffect WithFragments { get; }
    }
}
