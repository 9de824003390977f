using Nimbrel.LocalizationSystem;
using Vantoria.Content.UI;

namespace Game.Tests.UI;

/// <summary>Tests the conditions under which the hangar sells ships and upgrades, and that the player never pays without getting them.</summary>
public sealed class HangarTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public HangarTests()
    {
        LocalizationManager.SetLanguage("en");
        ShipDI.UnlockShip("ship_1");
        ShipDI.UnlockShip("ship_2");
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_hangar_opens_on_the_first_ship_unless_another_one_was_requested()
    {
        ShipDI.shipIdSelected = "ship_2";
        UpgradeShipViewManager.selectShipIdWhenOpen = "ship_5";
        var screen = OpenShips();
        Assert.Equal(("ship_5", "Petrel"), (screen.currentShipId, screen.textShipName.textComponent.Text));
        Assert.Equal((ShipTable.GetIcon("ship_5"), true), (screen.imageShip.Sprite, screen.imageShip.IsActiveAndEnabled));
        Assert.True(screen.unlockShipUI.Object.Active);
        screen.viewAnim.Close();
        host.Run(0.5);
        screen = OpenShips();
        Assert.Equal("ship_1", screen.currentShipId);
        Assert.Equal((false, true), (screen.buttonPrev.Object.Active, screen.buttonNext.Object.Active));
        screen.SelectShip(ShipTable.Rows[^1].Id);
        Assert.Equal((true, false), (screen.buttonPrev.Object.Active, screen.buttonNext.Object.Active));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_gun_upgrade_charges_nothing_if_either_gems_or_stones_are_missing()
    {
        Win(20);
        var panel = OpenShips().shipUpgradeBulletUI;
        var button = panel.buttonUpgradeWithGem.ButtonAttached;
        MoneyDI.PlusGem(1000f);
        button.Click();
        Assert.Equal((1000f, 10, false), (MoneyDI.Gem, Ship("ship_1").maxBulletLevel, button.Interactable));
        var (next, following) = (ShipUpgradeBulletTable.GetRowById("ship_1", 11)!, ShipUpgradeBulletTable.GetRowById("ship_1", 12)!);
        Assert.Equal($"Required: {next.EvolutionStone}", panel.textRequiredEvolutionStone.textComponent.Text);

        GameItemDI.PlusItem("evolution_stone_1", next.EvolutionStone);
        Assert.True(button.Interactable);
        button.Click();
        Assert.Equal((1000f - next.PriceDataGameItem!.amount, 0f, 11),
            (MoneyDI.Gem, GameItemDI.GetAmount("evolution_stone_1"), Ship("ship_1").maxBulletLevel));
        // The next level costs fragments instead of gems.
        Assert.Equal((false, true, $"0/{following.PriceDataGameItem!.amount}"),
            (button.Object.Active, panel.buttonUpgradeWithFragment.Object.Active, panel.buttonUpgradeWithFragment.textPrice.Text));
    }

    [Fact]
    public void A_price_is_red_only_while_the_player_has_too_few_coins()
    {
        var button = OpenShips().shipUpgradePowerUI.buttonUpgradeWithCoin;
        var red = button.textPrice.Color;
        MoneyDI.PlusCoin(100_000f);
        Assert.NotEqual(red, button.textPrice.Color);
        MoneyDI.MinusCoin(100_000f);
        Assert.Equal((red, true), (button.textPrice.Color, button.ButtonAttached.Interactable));
    }

    [Fact]
    public void A_double_tap_on_upgrade_buys_only_one_level()
    {
        Win(20);
        MoneyDI.PlusCoin(100_000f);
        var panel = OpenShips().shipUpgradePowerUI;
        var price = ShipUpgradePowerTable.GetRowById("ship_1", 2)!.PriceDataGameItem!.amount;
        panel.buttonUpgradeWithCoin.ButtonAttached.Click();
        host.Run(0.1);
        panel.buttonUpgradeWithCoin.ButtonAttached.Click();
        Assert.Equal((100_000f - price, 2), (MoneyDI.Coin, Ship("ship_1").powerLevel));
        host.Run(0.3);
        panel.buttonUpgradeWithCoin.ButtonAttached.Click();
        Assert.Equal(3, Ship("ship_1").powerLevel);
    }

    [Fact]
    public void Rapid_taps_on_upgrade_stop_buying_when_the_next_level_costs_another_currency()
    {
        Win(20);
        MoneyDI.PlusCoin(100_000f);
        GameItemDI.PlusItem(GameItemIdCommon.fragment, 40f);
        var panel = OpenShips().shipUpgradePowerUI;
        for (var taps = 0; taps < 12; taps++)
        {
            (panel.buttonUpgradeWithCoin.Object.Active ? panel.buttonUpgradeWithCoin : panel.buttonUpgradeWithFragment).ButtonAttached.Click();
            host.Run(0.3);
        }
        Assert.Equal((8, 40f, true), (Ship("ship_1").powerLevel, GameItemDI.GetAmount("fragment"), panel.buttonUpgradeWithFragment.Object.Active));
        host.Run(0.3);
        panel.buttonUpgradeWithFragment.ButtonAttached.Click();
        Assert.Equal(9, Ship("ship_1").powerLevel);
    }

    [Fact]
    public void A_double_tap_on_unlock_does_not_also_buy_an_upgrade()
    {
        MoneyDI.PlusCoin(1_000_000f);
        GameItemDI.PlusItem(GameItemIdCommon.droneTicket, 100f);
        var screen = Open<UpgradeDroneViewManager>("upgrade drone");
        screen.unlockDroneUI.buttonWithCoinGreyEffect.ButtonAttached!.Click();
        var upgrade = screen.droneUpgradePowerUI.buttonWithCoinGreyEffect.ButtonAttached!;
        host.Run(0.7);
        upgrade.Click();
        Assert.Equal((1, 1_000_000f - DroneTable.Rows[0].Coin), (DroneDI.GetDroneDataUnlocked("drone_1")!.powerLevel, MoneyDI.Coin));
        host.Run(0.6);
        upgrade.Click();
        Assert.Equal(2, DroneDI.GetDroneDataUnlocked("drone_1")!.powerLevel);
    }

    [Fact]
    public void A_locked_ship_can_be_bought_with_gems_before_the_player_reaches_its_level()
    {
        var price = ShipTable.GetRowById("ship_4")!.ListPriceData.Select(x => x.priceData).OfType<PriceData_GameItem>()
            .First(x => x.gameItemId == GameItemIdCommon.gem).amount;
        var screen = OpenShips();
        screen.SelectShip("ship_4");
        var unlock = screen.unlockShipUI;
        var (coins, gems, fragments) = (unlock.buttonBuyWithCoin, unlock.buttonBuyWithGem, unlock.buttonBuyWithFragment);
        Assert.Equal($"Require level {ShipTable.GetRequiredCampaignLevelToUnlock("ship_4")}", coins.textRequireLevel.textComponent.Text);
        Assert.Equal((false, true, false),
            (coins.ButtonAttached.Interactable, gems.ButtonAttached.Interactable, fragments.ButtonAttached.Interactable));
        gems.ButtonAttached.Click();
        Assert.False(ShipDI.IsShipUnlocked("ship_4"));
        host.Frame();
        Assert.StartsWith("Not enough gems", Scenes.Find<PopupAskGetMore>()!.textContent.textComponent.Text);

        MoneyDI.PlusGem(price);
        gems.ButtonAttached.Click();
        Assert.Equal((true, 0f), (ShipDI.IsShipUnlocked("ship_4"), MoneyDI.Gem));
        Assert.Equal((false, true), (screen.unlockShipUI.Object.Active, screen.shipUpgradePowerUI.Object.Active));
    }

    [Fact]
    public void A_fully_upgraded_ship_can_be_evolved()
    {
        Win(120);
        MoneyDI.PlusCoin(10_000_000f);
        while (!ShipDI.IsReachMaxBulletLevel("ship_1")) ShipDI.UpgradeMaxBulletLevel("ship_1");
        for (var max = ShipUpgradePowerTable.GetMaxPowerLevel("ship_1"); Ship("ship_1").powerLevel < max - 1;) ShipDI.UpgradePowerLevel("ship_1");
        var screen = OpenShips();
        Assert.True(screen.shipUpgradeBulletUI.maxLevelUI.Active);
        GameItemDI.PlusItem("fragment", 1000f);
        var power = screen.shipUpgradePowerUI;
        (power.buttonUpgradeWithCoin.Object.Active ? power.buttonUpgradeWithCoin : power.buttonUpgradeWithFragment).ButtonAttached.Click();
        Assert.Equal((false, true), (power.Object.Active, screen.shipEvolutionUI.Object.Active));

        var evolution = screen.shipEvolutionUI;
        evolution.buttonEvolve.Click();
        Assert.Equal(1, ShipDI.GetEvolutionLevel("ship_1"));
        GameItemDI.PlusItem("evolution_stone_1", ShipEvolutionLevelTable.GetEvolutionStoneRequired("ship_1", 1) + 1f);
        host.Run(0.7);
        evolution.buttonEvolve.Click();
        Assert.Equal(1, ShipDI.GetEvolutionLevel("ship_1"));
        host.Run(0.6);
        evolution.buttonEvolve.Click();
        Assert.Equal((2, 1f), (ShipDI.GetEvolutionLevel("ship_1"), GameItemDI.GetAmount("evolution_stone_1")));
        Assert.Equal([true, false, false, false], evolution.listEvolutionFeatureCellUI.Select(cell => cell.unlockMark.Active));

        // A second tap after closing the celebration must not buy the next evolution.
        GameItemDI.PlusItem("evolution_stone_1", 100f);
        host.Run(3);
        Scenes.Find<EvolutionCeremony>()!.close.Click();
        host.Run(0.4);
        evolution.buttonEvolve.Click();
        Assert.Equal(2, ShipDI.GetEvolutionLevel("ship_1"));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Ships_in_the_hangar_never_show_the_parts_of_later_evolutions()
    {
        var preview = ShipPreviewer.Instance!;
        foreach (var id in ShipTable.Rows.Select(row => row.Id))
        {
            preview.SwitchShip(id);
            host.Frame();
            Assert.InRange(preview.ship.GetInChildren<ShipSkin>()!.Object.Find("plume 4 right")!.Transform.LocalScale.X, 0f, 0.01f);
        }
    }

    [Fact]
    public void An_evolved_ship_swells_and_gets_its_new_parts_at_the_flash()
    {
        var preview = ShipPreviewer.Instance!;
        preview.SwitchShip("ship_1");
        host.Run(0.5);
        var newPart = preview.ship.GetInChildren<ShipSkin>()!.Object.Find("plume 0 right")!.Transform;
        ShipDI.Evolve("ship_1");
        preview.SetEvolutionLevel(2);
        EvolutionCeremony.Show("ship_1");
        var ceremony = Scenes.Find<EvolutionCeremony>()!;
        Assert.True(host.RunUntil(() => ceremony.news.Active || newPart.LocalScale.X > 0.01f));
        Assert.True(ceremony.news.Active, "The new part appears before the flash.");
        Assert.Equal(new Vector2(1.6f), ceremony.ship.Transform.LocalScale);
        host.Run(0.5);
        Assert.True(newPart.LocalScale.X > 0.5f);
    }

    [Fact]
    public void A_drone_can_be_unlocked_only_after_the_previous_one()
    {
        var (first, second) = (DroneTable.GetRowById("drone_1")!.Fragment, DroneTable.GetRowById("drone_2")!.Fragment);
        GameItemDI.PlusItem("fragment", first + second);
        var screen = Open<UpgradeDroneViewManager>("upgrade drone");
        screen.SelectDrone("drone_2");
        var unlock = screen.unlockDroneUI;
        Assert.Equal(("<color=red>Require unlock</color> Firefly", $"{first + second}/{second}", false),
            (unlock.textRequiredPrevDrone.textComponent.Text, unlock.textPriceFragment.Text,
                unlock.buttonWithFragmentGreyEffect.ButtonAttached!.Interactable));
        screen.SelectDrone("drone_1");
        unlock.buttonWithFragmentGreyEffect.ButtonAttached!.Click();
        Assert.Equal((true, second), (DroneDI.IsDroneUnlocked("drone_1"), GameItemDI.GetAmount("fragment")));
        var price = DroneUpgradeTable.GetRowById("drone_1")!.Fragment;
        Assert.Equal((true, $"{price}/{second}"), (screen.droneUpgradePowerUI.Object.Active, screen.droneUpgradePowerUI.textPriceFragment.Text));
        screen.SelectDrone("drone_2");
        Assert.True(unlock.buttonWithFragmentGreyEffect.ButtonAttached!.Interactable);
    }

    private static ShipSgData Ship(string id) => ShipDI.GetShipDataUnlocked(id)!;

    private static void Win(int levels)
    {
        for (var level = 1; level <= levels; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
    }

    private UpgradeShipViewManager OpenShips() => Open<UpgradeShipViewManager>("upgrade ship");

    private T Open<T>(string view) where T : Component
    {
        var opened = ViewResources.Instance.GetViewForce(view)!;
        opened.Open();
        host.Run(0.5);
        return opened.Object.Require<T>();
    }
}
