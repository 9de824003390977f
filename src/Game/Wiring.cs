using Nimbrel.SaveGameSystem;
using Vantoria.Missions;

namespace Vantoria;

/// <summary>Connects features that do not reference each other. Callbacks for one event run in the order added here.</summary>
public static class Wiring
{
    public static void Install()
    {
        SetDailySteps();
        RegisterProducts();
        AddMenuPopups();
        AddAfterWin();
        SetCallbacks();
        AddLoadHooks();
    }

    /// <summary>Registers the steps that run once a day.</summary>
    private static void SetDailySteps() => DayChange.steps =
    [
        OpenGameDI.IncreaseNumberOfDayOpenGame,
        DailyMissionDI.ResetNewDay,
        PriceAdsDI.ResetAllBuyWithAdsInfo,
        EnergyDI.ResetNewDay,
        LuckyWheelDI.ResetNewDay,
    ];

    /// <summary>Registers what the player receives for the products of each category. Some products are registered individually.</summary>
    private static void RegisterProducts()
    {
        ProcessPurchase.RegisterProduct(RemoveAdsProduct.Id, RemoveAdsProduct.GoodsOf, overridesCategory: true);
        ProcessPurchase.Register("gem", GemProducts.GoodsOf);
        ProcessPurchase.Register("ship", ShipProducts.GoodsOf);
        ProcessPurchase.Register("pack_misc", PackProducts.GoodsOfPack);
        ProcessPurchase.Register("pack_chapter", PackProducts.GoodsOfPack);
        ProcessPurchase.Register("pack_subs", PackProducts.GoodsOfSubscription);
        ProcessPurchase.Register("campaign_pass", PassProducts.GoodsOf);
        ProcessPurchase.Register("piggy_bank", PiggyBankProducts.GoodsOf);
        ProcessPurchase.RegisterProduct(NewbieGiftProduct.Id, NewbieGiftProduct.GoodsOf);
        ProcessPurchase.onEachPurchase.Add(VipPoints.PlusFor);
    }

    /// <summary>Registers the popups that can open when the player enters the menu.</summary>
    private static void AddMenuPopups() => MainMenuManager.showers.AddRange(
    [
        LatePurchaseShower.CheckAndShow,
        DailyRewardShower.CheckAndShow,
        VipDailyRewardShower.CheckAndShow,
        SubscriptionDailyRewardShower.CheckAndShow,
        NewbieGiftShower.CheckAndShow,
        StarterPackPopupShower.CheckAndShow,
        SalePackPopupShower.CheckAndShow,
        ShopPackSubscriptionPopupShower.CheckAndShow,
    ]);

    /// <summary>Registers what happens after a won battle: the piggy bank's progress, then popups.</summary>
    private static void AddAfterWin()
    {
        BattleExits.withWin.Add(win =>
        {
            if (win.IsNewInCampaign) PiggyBankShower.PlusProgressWithWin();
        });
        BattleExits.afterWin.AddRange(
        [
            FirstWinRewards.CheckAndShow,
            win => win.mode == GameModeType.Campaign ? PopupRateShower.CheckAndShow(win.level) : null,
            win => win.IsNewInCampaign ? PiggyBankShower.CheckAndShowAndPlusProgress() : null,
            _ => HotSalePopupShower.CheckAndShow(),
        ]);
    }

    /// <summary>Sets the callbacks through which lower layers use features that they must not reference.</summary>
    private static void SetCallbacks()
    {
        // Guns get no VIP bonus before the login, because reading it would open the save.
        ShipBulletTable.AttackPercent = () => SaveGame.IsDefaultLoggedIn ? VipDI.GetBenefitValue(VipBenefitLibrary.increase_percent_attack) : 0f;
        MenuRoutes.Install();
        Store.Install();
        PopupRateManager.openStorePage = () => OpenAppCrossPlatform.OpenAppMarket(AppInfo.Identifier);
    }

    private static void AddLoadHooks() => App.LoadHooks.AddRange(
    [
        NimbrelRx.AutoInitialize,
        GameConfigLibrary.AutoInitGameConfigLibrary,
        AnalyticsConfigLibrary.AutoInitAnalyticsConfigLibrary,
        BackManager.AutoCreate,
        LayerLibrary.SetLayerCollisions,
    ]);
}
