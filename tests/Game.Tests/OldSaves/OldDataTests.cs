using Game.Tests.OldSaves.Store;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.UserEventHistorySystem;
using Vantoria.Gallery;
using Vantoria.OldSaves;

namespace Game.Tests.OldSaves;

/// <summary>Tests the classes with which earlier versions of the game read and changed the legacy save.</summary>
public sealed class OldDataTests : OlderStore
{
    public OldDataTests() => Login();

    private static string JsonOf(string category, string id) => UR.GetFirst(category, id)!.dataJson;

    [Fact]
    public void Legacy_ships_and_drones_can_be_upgraded_up_to_their_maximum()
    {
        var emitted = new List<string>();
        ShipDI_OBS.onUnlockShip.Subscribe(emitted.Add);
        ShipDI_OBS.onUpgradeShip.Subscribe(emitted.Add);
        Assert.False(ShipDI_OBS.UnlockShip("ship_of_somebody_else"));
        Assert.False(ShipDI_OBS.UpgradePowerLevel("ship_2"));
        Assert.Equal(2, Host.Errors.Count());
        Assert.True(ShipDI_OBS.UnlockShip("ship_2"));
        Assert.Equal("""{"shipId":"","powerLevel":1,"maxBulletLevel":10}""", JsonOf("game_item/ship", "ship_2"));
        while (ShipDI_OBS.UpgradePowerLevel("ship_2")) { }
        Assert.False(ShipDI_OBS.UnlockShip("SHIP_2"));
        var max = ShipUpgradePowerTable.GetMaxPowerLevel("ship_2");
        Assert.Equal($$"""{"shipId":"ship_2","powerLevel":{{max}},"maxBulletLevel":10}""", JsonOf("game_item/ship", "ship_2"));
        Assert.Equal(Enumerable.Repeat("ship_2", max), emitted);
        Assert.True(DroneDI_OBS.UnlockDrone("drone_1"));
        Assert.Equal("Drone", UR.GetFirst("drone", "drone_1")!.category);
    }

    [Fact]
    public void The_legacy_save_stores_the_progress_of_each_player_separately()
    {
        CampaignLevelDI_OBS.SetLevelCompleted(12, DifficultType.Hard);
        Assert.Equal((12, 1f), (CampaignLevelDI_OBS.GetMaxLevelCompleted(), UR.GetFirst("campaign_level", "12")!.amount));
        CampaignLevelDI_OBS.SetLevelCompleted(12, DifficultType.Easy);
        CampaignLevelDI_OBS.SetLevelCompleted(13, DifficultType.Easy);
        Assert.Equal(
            (13, 2, 3),
            (CampaignLevelDI_OBS.GetMaxLevelCompleted(), CampaignLevelDI_OBS.GetStarReachedOfLevel(12), CampaignLevelDI_OBS.GetTotalStarReached()));
        VipDI_OBS.PlusPoint(VipTable.Rows[1].PointRequired);
        Assert.True(VipDI_OBS.GetCurrentLevel() > 0);

        BossModeDI_Obs.PlusGemDropped(1, DifficultType.Medium, 5);
        foreach (var row in BossModeTable.Rows) BossModeDI_Obs.SetLevelCompleted(row.Level, DifficultType.Easy);
        BossModeDI_Obs.SetLevelCompleted(1, DifficultType.Medium);
        Assert.Equal(2, BossModeDI_Obs.GetMinLevelNotComplete());
        Assert.Equal(
            """{"easyGemDropped":0,"mediumGemDropped":5,"hardGemDropped":0,"easyCompleted":true,"mediumCompleted":true,"hardCompleted":false}""",
            JsonOf("boss_mode", "1"));

        SaveGameObs.Logout();
        Assert.Equal((0, 0), (CampaignLevelDI_OBS.GetMaxLevelCompleted(), VipDI_OBS.GetCurrentLevel()));
        Assert.True(SaveGameObs.Login("somebody else", Password, force: false));
        Assert.Equal((0, 0), (CampaignLevelDI_OBS.GetMaxLevelCompleted(), VipDI_OBS.GetCurrentLevel()));
    }

    [Fact]
    public void Legacy_money_never_falls_below_zero()
    {
        var money = new OldMoney(MoneyType.Coin);
        var emitted = new List<float>();
        MoneyDI.onTransaction.Subscribe(info => emitted.Add(info.amount));
        Assert.Equal(TransactionResult.NotEnough, money.Minus(1f).result);
        money.Plus(30f, "shop", "");
        Assert.Equal([TransactionResult.Error, TransactionResult.NotEnough, TransactionResult.Success, TransactionResult.Success],
            new[] { -1f, 30.5f, 0f, 30f }.Select(amount => money.Minus(amount).result));
        Assert.Equal((0f, 30f), (money.Amount, UEHistory.GetTotalAmount(UEHLibrary.minus_coin)));
        Assert.Equal([30f, 30f], emitted);
    }

    [Fact]
    public void Legacy_daily_counters_are_reset_on_the_next_day()
    {
        VipDI_OBS.PlusPoint(50);
        VipDI_OBS.PlusPoint(50);
        Assert.Equal(100, VipDI_OBS.Load().pointIncreaseInDay);
        Assert.True(DailyRewardDI_OBS.MarkDayReceived(3));
        Assert.False(DailyRewardDI_OBS.MarkDayReceived(3) || DailyRewardDI_OBS.IsCanReceiveToday());
        Host.Calendar.Advance(TimeSpan.FromDays(1));
        VipDI_OBS.PlusPoint(50);
        Assert.Equal((150, 50, VipTable.CalculateLevelByPoint(100)),
            (VipDI_OBS.GetCurrentPoint(), VipDI_OBS.Load().pointIncreaseInDay, VipDI_OBS.GetLevelReceiveDailyRewardToday()));
        Assert.True(DailyRewardDI_OBS.IsCanReceiveToday());
        SpecialMissionDI_OBS.ResetMission();
        SpecialMissionDI_OBS.PlusItem(99999);
        Assert.Equal(SpecialMissionTable.GetRequired(1), SpecialMissionDI_OBS.GetProgress());
        Assert.Equal((2, 3), (PriceAdsDI_OBS.IncreaseNumberOfAdsWatched("a", 2), PriceAdsDI_OBS.IncreaseNumberOfTimesPurchased("a", 3, true)));
        Assert.Equal(0, PriceAdsDI_OBS.GetNumberOfAdsWatched("a"));
    }

    [Fact]
    public void Legacy_packs_are_offered_one_after_another()
    {
        // Which packs are offered depends on the campaign progress in the current save.
        CampaignLevelDI.MaxLevelCompleted = 30;
        string[] packs = [.. ShopPackIapTable.GetListPackByGroupAndLevel(PackChoice.SalePack, 30).Select(row => row.PackId)];
        Assert.Equal(packs[0], ShopPackIapDI_OBS.GetSalePackPackIdAvailable());
        ShopPackIapDI_OBS.StartPackIfNotRunning(packs[0]);
        ShopPackIapDI_OBS.SetPackPurchased(packs[0]);
        Assert.Null(ShopPackIapDI_OBS.GetSalePackPackIdAvailable());
        Host.Calendar.Advance(TimeSpan.FromDays(1));
        Assert.Equal(packs.Length > 1 ? packs[1] : null, ShopPackIapDI_OBS.GetSalePackPackIdAvailable());
        // Buy a pack that was never offered.
        ShopPackIapDI_OBS.SetPackPurchased(packs[2]);
        Assert.Equal(Clock.Now.Date, ShopPackIapDI_OBS.GetPackUrDM(packs[2])?.StopTime?.Date);
        Assert.Null(ShopPackIapDI_OBS.GetSalePackPackIdAvailable());
        Assert.False(ShopPackIapDI_OBS.CreatePackUrDmDefault("new").IsRunning);

        ShopPackSubscriptionDI_OBS.StartSubscription("subscription_gem", 30);
        Host.Calendar.Advance(TimeSpan.FromDays(29));
        Assert.Equal(
            (true, 0), (ShopPackSubscriptionDI_OBS.IsActive("subscription_gem"), ShopPackSubscriptionDI_OBS.GetRemainingDay("subscription_gem")));
        Host.Calendar.Advance(TimeSpan.FromDays(1));
        Assert.False(ShopPackSubscriptionDI_OBS.IsActive("subscription_gem"));

        MobileNotificationDI_OBS.Save(new() { listAndroidScheduled = [new() { id = "a", fireTime = "soon" }, new() { id = "b", repeats = true }] });
        MobileNotificationDI_OBS.SaveInfoAndroidNotification("c", Clock.Now.AddDays(1), false, false);
        Assert.Equal(1, MobileNotificationDI_OBS.DeleteAllExpiredNotification(Clock.Now));
        Assert.Equal(["b", "c"], MobileNotificationDI_OBS.GetListInfoAndroidNotificationScheduled().Select(info => info.id));
        Assert.Empty(Host.Errors);
    }

    [Fact]
    public void Legacy_energy_recovers_only_when_RecoveryEnergy_is_called()
    {
        Assert.Equal((100, 100), (EnergyDI_OBS.Energy, EnergyDI_OBS.EnergyMax));
        Assert.False(EnergyDI_OBS.MinusEnergy(101) || EnergyDI_OBS.MinusEnergy(-5));
        Assert.True(EnergyDI_OBS.MinusEnergy(5));
        var began = EnergyDI_OBS.GetLastTimeRecovery();
        Host.Calendar.Advance(TimeSpan.FromMinutes(1));
        Assert.True(EnergyDI_OBS.MinusEnergy(5));
        Assert.Equal((90, began), (EnergyDI_OBS.Energy, EnergyDI_OBS.GetLastTimeRecovery()));
        EnergyDI_OBS.RecoveryEnergy(50);
        EnergyDI_OBS.PlusEnergy(7);
        Assert.Equal("107/100", EnergyDI_OBS.GetStringAmountOnMax());
        EnergyDI_OBS.AddInfiniteEnergyDay(1);
        EnergyDI_OBS.AddInfiniteEnergySeconds(3600);
        Assert.InRange(EnergyDI_OBS.GetTimeInfiniteEnergyRemaining().TotalHours, 24.9, 25);
        Assert.True(EnergyDI_OBS.MinusEnergy(1000));
        Assert.Equal((107, 10f), (EnergyDI_OBS.Energy, UE.GetTotalAmount(UEHLibrary.suDungEnergy)));
        // The maximum energy at each character level comes from the database of legacy game data.
        Assert.Equal((100, 104), (EnergyDI_OBS.CalculateEnergyMax(0), EnergyDI_OBS.CalculateEnergyMax(3)));
    }
}
