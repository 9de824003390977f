using Nimbrel.SaveGameSystem;
using Vantoria.Missions;
using Vantoria.Tutorial;

namespace Vantoria;

/// <summary>What happens when; each list runs from top to bottom. The program, the gallery and the tests share it.</summary>
public static class Wiring
{
    public static void Install()
    {
        AtMidnight();
        WithPurchase();
        OnComingHome();
        AfterWin();
        AnswerRoomsBelow();
        WithFirstScene();
    }

    /// <summary>Also on coming back on another day.</summary>
    private static void AtMidnight() => DayChange.steps =
    [
        TimeOnlineDI.ResetTimeOnline,
        OpenGameDI.IncreaseNumberOfDayOpenGame,
        DailyMissionDI.ResetNewDay,
        PriceAdsDI.ResetAllBuyWithAdsInfo,
        EnergyDI.ResetNewDay,
        LuckyWheelDI.ResetNewDay,
    ];

    /// <summary>What each kind of product gives, by its category in the catalogue.</summary>
    private static void WithPurchase()
    {
        ProcessPurchase.RegisterProduct(RemoveAdsProduct.Id, RemoveAdsProduct.GoodsOf, inAnyCategory: true);
        ProcessPurchase.Register("gem", GemProducts.GoodsOf);
        ProcessPurchase.Register("ship", ShipProducts.GoodsOf);
        ProcessPurchase.Register("pack_misc", PackProducts.GoodsOfPack);
        ProcessPurchase.Register("pack_chapter", PackProducts.GoodsOfPack);
        ProcessPurchase.Register("pack_subs", PackProducts.GoodsOfSubscription);
        ProcessPurchase.Register("campaign_pass", PassProducts.GoodsOf);
        ProcessPurchase.Register("piggy_bank", PiggyBankProducts.GoodsOf);
        ProcessPurchase.RegisterProduct(NewbieGiftProduct.Id, NewbieGiftProduct.GoodsOf);
        ProcessPurchase.withEach.Add(VipPoints.PlusFor);
    }

    /// <summary>What greets the player in the menu.</summary>
    private static void OnComingHome() => MainMenuManager.showers.AddRange(
    [
        LatePurchaseShower.CheckAndShow,
        DailyRewardShower.CheckAndShow,
        VipDailyRewardShower.CheckAndShow,
        SubscriptionDailyRewardShower.CheckAndShow,
        () => MainMenuManager.IsOpenAtAskedTab ? null : Shower.FirstOf(
            NewbieGiftShower.CheckAndShow,
            StarterPackPopupShower.CheckAndShow,
            SalePackPopupShower.CheckAndShow,
            ShopPackSubscriptionPopupShower.CheckAndShow),
    ]);

    /// <summary>What a win brings besides its rewards, and what shows itself after them.</summary>
    private static void AfterWin()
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

    /// <summary>What a room asks without knowing who answers.</summary>
    private static void AnswerRoomsBelow()
    {
        // A gun that is only tried, without a player, opens no save.
        ShipBulletTable.AttackPercent = () => SaveGame.IsDefaultLoggedIn ? VipDI.GetBenefitValue(VipBenefitLibrary.increase_percent_attack) : 0f;
        MenuRoutes.Install();
        MenuRoutes.leadsToHangar = () => TutorialManager.IsUpgradeWaiting;
        Store.Install();
        PopupRateManager.openStorePage = () => OpenAppCrossPlatform.OpenAppMarket(AppInfo.Identifier);
    }

    private static void WithFirstScene() => App.LoadHooks.AddRange(
    [
        NimbrelRx.AutoInitialize,
        GameConfigLibrary.AutoInitGameConfigLibrary,
        AnalyticsConfigLibrary.AutoInitAnalyticsConfigLibrary,
        BackManager.AutoCreate,
        LayerLibrary.MeetEachOther,
    ]);
}
