using Nimbrel.SaveGameSystem;
using Vantoria.Missions;
using Vantoria.Tutorial;

namespace Vantoria;

/// <summary>What the game does once its first scene stands, in this order. The program, the gallery and the tests share the list.</summary>
public static class LoadHooks
{
    public static void Install()
    {
        // A gun that is only tried, without a player, opens no save.
        ShipBulletTable.AttackPercent = () => SaveGame.IsDefaultLoggedIn ? VipDI.GetBenefitValue(VipBenefitLibrary.increase_percent_attack) : 0f;
        DayChange.steps =
        [
            TimeOnlineDI.ResetTimeOnline,
            OpenGameDI.IncreaseNumberOfDayOpenGame,
            DailyMissionDI.ResetNewDay,
            PriceAdsDI.ResetAllBuyWithAdsInfo,
            EnergyDI.ResetNewDay,
            LuckyWheelDI.ResetNewDay,
        ];
        // What each kind of product gives, by its category in the catalogue.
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
        MenuRoutes.Install();
        MenuRoutes.isNeededAtHome = () => TutorialManager.IsUpgradeWaiting;
        Store.Install();
        PopupRateManager.openStorePage = () => OpenAppCrossPlatform.OpenAppMarket(AppInfo.Identifier);
        // What shows itself: to who comes to the menu, and after a win.
        MainMenuManager.showers.AddRange(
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
        App.LoadHooks.Add(NimbrelRx.AutoInitialize);
        App.LoadHooks.Add(GameConfigLibrary.AutoInitGameConfigLibrary);
        App.LoadHooks.Add(AnalyticsConfigLibrary.AutoInitAnalyticsConfigLibrary);
        App.LoadHooks.Add(BackManager.AutoCreate);
        App.LoadHooks.Add(LayerLibrary.MeetEachOther);
    }
}
