using System.Globalization;
using Vantoria.Gallery;

namespace Vantoria.Pilot;

/// <summary>Decides what the simulated player buys: ships first, then upgrades, then chests.</summary>
internal sealed class Shopping(Senses senses)
{
    /// <summary>The player buys a consumable only if they have at least this many times its price.</summary>
    private const float ComfortFactor = 15f;

    private const int MaxLessonTaps = 6;

    /// <summary>Currencies that the player saves for the next ship or for upgrades of the main ship.</summary>
    private readonly HashSet<MoneyType> savedCurrencies = [];

    private Fingers Fingers => senses.Fingers;

    public void Visit()
    {
        savedCurrencies.Clear();
        GoTo("upgrade/ship");
        if (Scenes.Find<UpgradeShipViewManager>() is { } ships) BuyForShips(ships);
        GoTo("upgrade/drone");
        if (Scenes.Find<UpgradeDroneViewManager>() is { } drones) BuyForDrones(drones);
        GoTo("chests");
        foreach (var chest in Scenes.FindAll<GachaChestItemUI>())
            if (!savedCurrencies.Contains(MoneyType.Gem) && MoneyDI.Gem >= GachaTable.GetRowById(chest.Id)!.PriceGem) Buy(chest.ButtonBuy);
        Fingers.GoHome(() => senses.HasFault);
    }

    /// <summary>Selects the strongest usable ship, and all boosters that are owned or easily affordable.</summary>
    public void Equip(PopupPreBattle before)
    {
        var best = ShipDI.GetListShipUnlocked()
            .Where(id => ShipDI.CanFly(id) || CanEasilyAfford(ShipTable.GetTicketUsePrice(id)))
            .MaxBy(id => OwnedShip.FromSave(id).Damage);
        if (best is not null && before.shipSelector.GetShipIdSelected() != best)
            SelectOrBuy(Scenes.FindAll<ShipItemUiForPreBattle>().Find(x => x.Id == best)!.button, before.shipSelector.scrollRect, before);
        foreach (var cell in Scenes.FindAll<ItemBoosterUI>())
        {
            if (before.itemBoosterSelector.GetListSelected().Contains(cell.id)) continue;
            if (CampaignLevelDI.MaxLevelCompleted < BoosterTable.GetCampaignLevelRequired(cell.id)) continue;
            if (GameItemDI.GetAmountInt(cell.id) > 0 || CanEasilyAfford(BoosterTable.GetPriceCoin(cell.id)))
                SelectOrBuy(cell.ButtonAttached!, null, before);
        }
    }

    private static bool CanEasilyAfford(float coins) => MoneyDI.Coin >= coins * ComfortFactor;

    /// <summary>Selects a ship or booster. If the player has no such booster, or no ticket for the ship, buys one first.</summary>
    private void SelectOrBuy(Button cell, ScrollView? strip, PopupPreBattle before)
    {
        Choose(cell, strip);
        var (ticket, booster) = (Scenes.Find<PopupBuyTicketUseShipManager>(), Scenes.Find<PopupBuyBoosterManager>());
        if (Fingers.FirstSeen(ticket?.buttonBuy, booster?.buttonBuyWithCoin) is { } buy)
        {
            Fingers.Tap(buy);
            senses.Wait(1.5f);
        }
        senses.CloseAll(() => Senses.TopView == before.viewAnim);
    }

    private void BuyForShips(UpgradeShipViewManager ships)
    {
        var next = ShipTable.Rows.Find(row => !ShipDI.IsShipUnlocked(row.Id))?.Id;
        var owned = ShipTable.Rows.Select(row => row.Id).Where(ShipDI.IsShipUnlocked).Reverse().ToList();
        // Until the default ship has evolved, it is the main one to upgrade.
        var main = ShipDI.GetShipDataUnlocked(ShipDI.defaultShipId) is { evolutionLevel: 1 } ? ShipDI.defaultShipId : owned[0];
        foreach (var id in owned.Prepend(main).Prepend(next).OfType<string>().Distinct())
        {
            Choose(ships.listShipBottomUI.GetShipItemUiById(id)!.button, ships.listShipBottomUI.listShipScrollRect);
            var isMinor = id != next && id != main;
            BuyAll(isMinor, ships.unlockShipUI.buttonBuyWithFragment, ships.unlockShipUI.buttonBuyWithCoin);
            if (ShipDI.IsShipUnlocked(id) && Fingers.FirstSeen(ships.shipEvolutionUI.buttonEvolve) is { Interactable: true } evolve) Buy(evolve);
            BuyAll(isMinor, ships.shipUpgradePowerUI.buttonUpgradeWithFragment, ships.shipUpgradePowerUI.buttonUpgradeWithCoin,
                ships.shipUpgradeBulletUI.buttonUpgradeWithFragment, ships.shipUpgradeBulletUI.buttonUpgradeWithGem);
            if (senses.HasFault) return;
        }
    }

    private void BuyForDrones(UpgradeDroneViewManager drones)
    {
        var next = DroneTable.Rows.Find(row => !DroneDI.IsDroneUnlocked(row.Id))?.Id;
        foreach (var id in DroneDI.GetListDroneUnlocked().Prepend(next).OfType<string>())
        {
            if (Scenes.FindAll<DroneItemUI>().Find(x => x.Id == id) is not { } cell) continue;
            Choose(cell.button, drones.listDroneBottomUI.listDroneScrollRect);
            foreach (var price in Scenes.FindAll<DronePriceUI>().FindAll(x => x.currentDroneId == id))
            {
                var (fragments, coins) = (price.buttonWithFragmentGreyEffect, price.buttonWithCoinGreyEffect);
                while (!fragments.IsGrey && Buy(fragments.ButtonAttached!)) { }
                if (id != next && savedCurrencies.Contains(MoneyType.Coin)) continue;
                while (!coins.IsGrey && MoneyDI.Coin >= price.priceCoin && Buy(coins.ButtonAttached!)) { }
            }
            if (senses.HasFault) return;
        }
    }

    private void GoTo(string tab)
    {
        MainMenuManager.OpenTabByPath(tab);
        senses.Wait(1.5f);
        // If a tutorial starts here, the menu accepts only taps on the highlighted buttons.
        for (var taps = 0; taps < MaxLessonTaps && Senses.HighlightedButton is { } lit; taps++)
        {
            Fingers.Tap(lit.ScreenPosition);
            senses.Wait(1.5f);
            senses.CloseAll(() => BackManager.Topmost is null or MainMenuManager || Senses.HighlightedButton is not null);
            if (Senses.HighlightedButton is null) MainMenuManager.OpenTabByPath(tab);
            senses.Wait(1f);
        }
    }

    /// <summary>Scrolls until the cell is visible, and taps it.</summary>
    private void Choose(Button cell, ScrollView? strip)
    {
        strip?.ScrollHorizontalTo(cell.Object.Rect!, 0.1f).SetUnscaled();
        senses.Wait(0.3f);
        if (!Fingers.IsSeen(cell)) return;
        Fingers.Tap(cell);
        senses.Wait(0.6f);
    }

    private void BuyAll(bool isMinor, params ReadOnlySpan<ButtonBuyRequireLevel> offers)
    {
        foreach (var offer in offers)
            while (!offer.greyEffect.IsGrey && Fingers.IsSeen(offer.button) && CanPay(offer, isMinor) && Buy(offer.button)) { }
    }

    private bool CanPay(ButtonBuyRequireLevel offer, bool isMinor)
    {
        // A price that is not a number is in fragments, such as "3/10". BuyAll has already skipped unaffordable offers.
        if (!float.TryParse(offer.textPrice.Text, NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out var price)) return true;
        var gem = GameItemTable.GetIcon(GameItemIdCommon.gem);
        var money = offer.Object.GetAllInChildren<Image>().Exists(x => x.Sprite == gem) ? MoneyType.Gem : MoneyType.Coin;
        if (savedCurrencies.Contains(money)) return false;
        if (MoneyDI.IsEnoughMoney(money, price)) return true;
        if (!isMinor) savedCurrencies.Add(money);
        return false;
    }

    /// <summary>Taps a button that sells something. Returns false if nothing was bought.</summary>
    private bool Buy(Button button)
    {
        if (!Fingers.IsSeen(button)) return false;
        var before = senses.Gains;
        Fingers.Tap(button);
        senses.Wait(0.8f);
        // A celebration or a confirmation may now cover the menu.
        senses.CloseAll(() => BackManager.Topmost is null or MainMenuManager);
        return senses.Gains > before && !senses.HasFault;
    }
}
