using DataSystem.Language;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.TutorialSystem;
using Nimbrel.UserEventHistorySystem;
using Vantoria.Missions;
using Vantoria.OldSaves;

namespace Vantoria.Gallery;

/// <summary>Creates a legacy save, and lists the values that must exist after its migration.</summary>
public static class OldPlayer
{
    /// <summary>A value of the legacy save, and a function that reads its migrated copy.</summary>
    public sealed record Value(string Group, string What, object Old, Func<object?> Now);

    private static DateTime Today => Clock.Today;

    /// <summary>Returns the time some hours before the start of today. Has no milliseconds, because the legacy save would lose them.</summary>
    private static DateTime Before(int hours) => Today.AddHours(-hours);

    public static List<Value> Values =>
    [
        new("achievement", "progress", 250f, () => AchievementDI.GetProgressPure("achie_kill")),
        new("achievement", "claimed to level", 2, () => AchievementDI.GetReceivedRewardLevel("achie_kill")),
        new("ads", "removed", true, () => AdsDI.IsRemovedAdsForever),
        new("boss hunt", "gems of level 2", 7, () => BossModeDI.GetBossModeLevelSgData(2).easyGemDropped),
        new("boss hunt", "level 2 won", true, () => BossModeDI.GetBossModeLevelSgData(2).mediumCompleted),
        new("campaign", "highest level", 14, () => CampaignLevelDI.MaxLevelCompleted),
        new("campaign", "stars of level 12", 2, () => CampaignLevelDI.GetStarReachedOfLevel(12)),
        new("campaign", "all stars", 16, () => CampaignLevelDI.GetTotalStarReached()),
        new("campaign pass", "premium", true, () => CampaignPassDI.GetPassUrDM(1).premiumUnlocked),
        new("campaign pass", "claimed", "1, 2", () => string.Join(", ", CampaignPassDI.GetPassUrDM(1).listNormalRewardReceived)),
        new("campaign pass", "claimed in premium", "1", () => string.Join(", ", CampaignPassDI.GetPassUrDM(1).listPremiumRewardReceived)),
        new("daily missions", "of today", "daily_kill_1, daily_win_1", () => string.Join(", ", DailyMissionDI.GetListMissionToday())),
        new("daily missions", "final reward", true, () => DailyMissionDI.IsReceivedFinalReward()),
        new("daily missions", "progress", 40f, () => DailyMissionDI.GetProgressPure("daily_kill_1")),
        new("daily missions", "claimed", true, () => DailyMissionDI.IsReceivedMissionReward("daily_win_1")),
        new("daily reward", "day", 3, () => DailyRewardDI.ReceivedToDay),
        new("daily reward", "last", Today, () => DailyRewardDI.LastDateReceived),
        new("drones", "unlocked", "drone_2, drone_5", () => string.Join(", ", DroneDI.GetListDroneUnlocked())),
        new("drones", "power of drone_5", 4, () => DroneDI.GetDroneDataUnlocked("drone_5")?.powerLevel),
        new("endless", "stage", 3, () => EndlessModeDI.CurrentStage),
        new("endless", "wave", 6, () => EndlessModeDI.CompletedToWave),
        new("energy", "left", 63, () => EnergyDI.Amount),
        new("energy", "last recovery", Before(0), () => EnergyDI.LastTimeRecovery),
        new("energy", "without end until", Before(-30), () => EnergyDI.InfiniteEnergyExpirationTime),
        new("energy", "counted since", Before(1), () => EnergyDI.TimeOfRecord),
        new("energy", "bought today", 2, () => EnergyDI.BoughtWithGemToday),
        new("language", "chosen", "vi", () => LanguageDI.GetLanguageIdSelected()),
        new("lucky wheel", "free turns", 1, () => LuckyWheelDI.NumberSpinnedFreeInDay),
        new("money", "coins", 123456f, () => MoneyDI.Coin),
        new("money", "gems", 789f, () => MoneyDI.Gem),
        new("starts", "in all", 41, () => OpenGameDI.NumberOfTimeOpenGame),
        new("starts", "days", 17, () => OpenGameDI.NumberOfDayOpenGame),
        new("prices in ads", "watched", 2, () => PriceAdsDI.GetNumberOfAdsWatched("lucky_wheel")),
        new("prices in ads", "bought", 1, () => PriceAdsDI.GetNumberOfTimesPurchased("lucky_wheel")),
        new("rating", "asked", 2, () => RateGameDI.OpenCount),
        new("settings", "bloom", false, () => SettingDI.IsBloom()),
        new("ships", "unlocked", "ship_1, ship_4", () => string.Join(", ", ShipDI.GetListShipUnlocked())),
        new("ships", "ship_4", new ShipSgData("ship_4", 3, 11, 1), () => ShipDI.GetShipDataUnlocked("ship_4")),
        new("packs", "offer still runs", true, () => ShopPackIapDI.IsPackRunning("starter_pack_1")),
        new("packs", "offer bought", Before(50), () => ShopPackIapDI.GetPackSgData("starter_pack_2")?.PurchaseTime),
        new("subscriptions", "days left", 29, () => ShopPackSubscriptionDI.GetRemainingDay("subscription_gem")),
        new("subscriptions", "given today", true, () => ShopPackSubscriptionDI.IsReceivedRewardToday("subscription_gem")),
        new("special mission", "item", "special_mission_2", () => SpecialMissionDI.MissionItemId),
        new("special mission", "began", Before(60), () => SpecialMissionDI.StartTime),
        new("special mission", "level", 2, () => SpecialMissionDI.CurrentLevel),
        new("special mission", "progress", 9, () => SpecialMissionDI.Progress),
        new("time online", "seconds", 1234, () => TimeOnlineDI.SecondsOnlineInDay),
        new("vip", "points", 320, () => VipDI.GetCurrentPoint()),
        new("vip", "rewards", "1, 2", () => string.Join(", ", VipDI.GetListLevelReceivedReward())),
        new("vip", "given today", true, () => VipDI.IsReceivedDailyRewardToday()),
        new("tutorial", "last step", "a step of long ago", () => TutorialDI.GetLastTutorialCompleted(TutorialDI.DefaultCategory)),
        new("events", "enemies of that day", 12f, () => UEHistory.GetAmountOfDate(Before(24), "kill enemy", "Scout")),
        new("events", "enemies in all", 512f, () => UEHistory.GetTotalAmount("kill enemy", "scout")),
        new("notifications", "free of", "full energy",
            () => string.Join(", ", MobileNotificationDI.GetListInfoAndroidNotificationScheduled().Select(x => x.id))),
        new("items", "bombs", 5f, () => GameItemDI.GetAmount("boom")),
        new("items", "stones", 6f, () => GameItemDI.GetAmount("evolution_stone_3")),
        new("items", "tickets", 2f, () => GameItemDI.GetAmount("ticket_use_ship_6")),
        new("items", "chests", 3f, () => GameItemDI.GetAmount("chest_2")),
        new("items", "collected", 8f, () => GameItemDI.GetAmount("special_mission_1")),
        new("items", "chests of stones", 1f, () => GameItemDI.GetAmount("chest_evolution_stone_1_3")),
    ];

    /// <summary>Writes a save in the legacy format, using the classes that originally wrote it.</summary>
    public static void Write()
    {
        if (!SaveGameObs.LoginWithAutoPassword("guest", force: true)) throw new InvalidOperationException("Cannot log in to the legacy store.");
        // The legacy save may contain another player's data.
        SaveGameObs.UR!.DeleteAll();
        SaveGameObs.UD!.DeleteAll();
        Insert("achievement", "achie_kill", 1f, new AchievementUserData { progress = 250f, receivedRewardToLevel = 2 });
        SaveGameObs.UD.Save("ads", """{"removedAdsForever":true}""");
        BossModeDI_Obs.PlusGemDropped(2, DifficultType.Easy, 7);
        BossModeDI_Obs.SetLevelCompleted(2, DifficultType.Medium);
        for (var level = 1; level <= 14; level++) CampaignLevelDI_OBS.SetLevelCompleted(level, DifficultType.Easy);
        CampaignLevelDI_OBS.SetLevelCompleted(12, DifficultType.Medium);
        CampaignLevelDI_OBS.SetLevelCompleted(13, DifficultType.Hard);
        foreach (var level in (int[])[1, 2]) CampaignPassDI_OBS.MarkRewardReceived(1, level, isPremium: false);
        CampaignPassDI_OBS.UnlockPremium(1);
        CampaignPassDI_OBS.MarkRewardReceived(1, 1, isPremium: true);
        SaveGameObs.UD.Save("daily_mission", new DailyMissionDM { receivedRewardFinal = true, listMission = ["daily_kill_1", "daily_win_1"] });
        Insert("daily_mission", "daily_kill_1", 1f, new DailyMissionUserData { progress = 40f });
        Insert("daily_mission", "daily_win_1", 1f, new DailyMissionUserData { progress = 3f, receivedReward = true });
        DailyRewardDI_OBS.MarkDayReceived(3);
        DroneDI_OBS.UnlockDrone("drone_2");
        DroneDI_OBS.UnlockDrone("drone_5");
        for (var i = 0; i < 3; i++) DroneDI_OBS.UpgradePowerLevel("drone_5");
        EndlessModeDI_OBS.SetCurrentStage(3);
        EndlessModeDI_OBS.IncreaseCompletedToWave(6);
        SaveGameObs.UD.Save("energy", new EnergyDM
        {
            energy = 63, boughtWithGemToday = 2, LastTimeRecovery = Before(0), InfiniteEnergyExpirationTime = Before(-30), TimeOfRecord = Before(1),
        });
        LanguageDI_OBS.SetLanguageIdSelected("vi");
        LuckyWheelDI_OBS.IncreaseSpinnedFreeInDay();
        new OldMoney(MoneyType.Coin).SetDefaultAmount(123456f);
        new OldMoney(MoneyType.Gem).SetDefaultAmount(789f);
        SaveGameObs.UD.Save("open_game", new OpenGameDM { numberOfTimeOpenGame = 41, numberOfDayOpenGame = 17 });
        PriceAdsDI_OBS.IncreaseNumberOfTimesPurchased("lucky_wheel", 1);
        PriceAdsDI_OBS.IncreaseNumberOfAdsWatched("lucky_wheel", 2);
        for (var i = 0; i < 2; i++) RateGameDI_OBS.IncreaseOpenCount();
        SettingDI_OBS.SetIsBloom(false);
        ShipDI_OBS.UnlockShip("ship_1");
        ShipDI_OBS.UnlockShip("ship_4");
        for (var i = 0; i < 2; i++) ShipDI_OBS.UpgradePowerLevel("ship_4");
        ShipDI_OBS.UpgradeMaxBulletLevel("ship_4");
        ShopPackIapDI_OBS.StartPackIfNotRunning("starter_pack_1");
        Insert("shop_pack_iap", "starter_pack_2", 1f,
            new PackUrDM { isStarted = true, StartTime = Before(60), ExpirationTime = Before(12), PurchaseTime = Before(50) });
        ShopPackSubscriptionDI_OBS.StartSubscription("subscription_gem", 30);
        ShopPackSubscriptionDI_OBS.SetReceivedRewardToday("subscription_gem");
        SaveGameObs.UD.Save("special_mission", new SpecialMissionDM
        {
            startTime = OldTimeOf(Before(60)), missionItemId = "special_mission_2", currentLevel = 2, progress = 9,
        });
        TimeOnlineDI_OBS.ResetTimeOnline();
        TimeOnlineDI_OBS.PlusTimeOnline(1234);
        VipDI_OBS.PlusPoint(320);
        foreach (var level in (int[])[1, 2]) VipDI_OBS.MarkLevelReceivedReward(level);
        VipDI_OBS.SetReceivedDailyRewardToday();
        SaveGameObs.UD.Save("tutorial", """{"lastTutorialIdCompleted":"a step of long ago"}""");
        SaveGameObs.UE!.SetAmountOfDate(Before(24), "Kill Enemy", "scout", 12f);
        SaveGameObs.UE.SetAmountOfDate(Before(400), "kill enemy", "scout", 500f);
        MobileNotificationDI_OBS.SaveInfoAndroidNotification("full energy", Today.AddDays(3), showWhenGameRunning: false, repeats: false);
        Insert("game_item/normal", "boom", 5f, null);
        Insert("game_item/evolution_stone", "evolution_stone_3", 6f, null);
        Insert("game_item/ticket_use_ship", "ticket_use_ship_6", 2f, null);
        Insert("game_item/chest", "chest_2", 3f, null);
        Insert("game_item/special_mission", "special_mission_1", 8f, null);
        Insert("game_item/chest_evolution_stone", "chest_evolution_stone_1_3", 1f, null);
        SaveGameObs.Logout();
    }

    private static string OldTimeOf(DateTime moment) => moment.ToString("dd-MM-yyyy HH:mm:ss", System.Globalization.CultureInfo.InvariantCulture);

    private static void Insert(string category, string id, float amount, object? record) =>
        SaveGameObs.UR!.Insert(new RowUR(category, id, amount, record, SyncStatus.NotSync));
}

/// <summary>The coins or gems in the legacy save.</summary>
public sealed class OldMoney(MoneyType type) : IMoney_UR
{
    public override string Id => type == MoneyType.Coin ? "coin" : "gem";
    public override MoneyType MoneyType => type;
    public override string urPath => "game_item/money";
    public override string uehActionPlusId => type == MoneyType.Coin ? UEHLibrary.plus_coin : UEHLibrary.plus_gem;
    public override string uehActionMinusId => type == MoneyType.Coin ? UEHLibrary.minus_coin : UEHLibrary.minus_gem;
}
