using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Game.Tests.Shop;

/// <summary>Tests offers that expire. Each test starts at noon.</summary>
public sealed class OfferTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly DateTime start;

    public OfferTests() => host.Calendar.Now = start = host.Calendar.Now.Date.AddHours(12);

    public void Dispose() => host.Dispose();

    /// <param name="plan">"25 c!": after 25 hours, pack c is offered and then bought. "-": no pack is offered.</param>
    [Theory]
    [InlineData("0 a, 23 a, 25 c, 48 c, 60 -, 72 -, 84 a")] // nobody buys; b is for payers only
    // Hours count from noon. After a purchase, the next pack comes at midnight. The first pack returns two days after the last one was bought.
    [InlineData("0 a!, 0 -, 11 -, 12 b!, 20 -, 36 c!, 50 -, 83 -, 84 a")]
    [InlineData("0 a, 1 a!, 1 -, 12 b")]
    public void Sale_packs_are_offered_one_after_another(string plan)
    {
        ShopPackIapTable.InitTable([Row("a"), Row("b", UserTarget.Payer), Row("c")]);
        foreach (var step in plan.Split(", "))
        {
            var (hours, expected) = (int.Parse(step.Split(' ')[0]), step.Split(' ')[1]);
            host.Calendar.Now = start.AddHours(hours);
            var pack = ShopPackIapDI.GetSalePackPackIdAvailable();
            Assert.Equal($"{hours} {expected.TrimEnd('!')}", $"{hours} {pack ?? "-"}");
            if (pack is null) continue;
            ShopPackIapDI.StartPackIfNotRunning(pack);
            if (!expected.EndsWith('!')) continue;
            ShopPackIapDI.SetPackPurchased(pack);
            UEHistory.PlusAmountToday(UEHLibrary.muaIAP, 1);
        }
    }

    [Fact]
    public void A_running_offer_stays_available_after_the_player_has_left_its_target_group()
    {
        ShopPackIapTable.InitTable([Row("first", UserTarget.NonPayer), Row("second")]);
        ShopPackIapDI.StartPackIfNotRunning("first");
        UEHistory.PlusAmountToday(UEHLibrary.muaIAP, 1);
        Assert.Equal("first", ShopPackIapDI.GetSalePackPackIdAvailable());
        host.Calendar.Now = start.AddHours(25);
        Assert.Equal("second", ShopPackIapDI.GetSalePackPackIdAvailable());
    }

    [Fact]
    public void The_starter_pack_and_the_hot_sale_are_each_offered_only_once()
    {
        ShopPackIapTable.InitTable([Row("new ship", group: PackChoice.StarterPack, items: """[{"id": "ship_5", "amount": 1}]"""),
            Row("hot", group: PackChoice.HotSale)]);
        Assert.Equal(("new ship", "hot"), (ShopPackIapDI.GetStarterPackIdAvailable(), ShopPackIapDI.GetHotSalePackIdAvailable()));
        ShipDI.UnlockShip("ship_5");
        Assert.Null(ShopPackIapDI.GetStarterPackIdAvailable());

        ShopPackIapDI.StartPackIfNotRunning("hot");
        host.Calendar.Now = start.AddHours(24);
        Assert.Equal("hot", ShopPackIapDI.GetHotSalePackIdAvailable());
        host.Calendar.Now = start.AddHours(24).AddSeconds(1);
        Assert.Null(ShopPackIapDI.GetHotSalePackIdAvailable());
    }

    [Fact]
    public void Offers_still_expire_after_a_wrong_system_clock_is_corrected()
    {
        ShopPackIapTable.InitTable([Row("before", group: PackChoice.HotSale), Row("ahead"), Row("bought ahead")]);
        ShopPackIapDI.StartPackIfNotRunning("before");
        host.Calendar.Now = start.AddYears(1);
        Assert.False(ShopPackIapDI.IsPackRunning("before"));
        ShopPackIapDI.StartPackIfNotRunning("ahead");
        ShopPackIapDI.StartPackIfNotRunning("bought ahead");
        ShopPackIapDI.SetPackPurchased("bought ahead");

        host.Calendar.Now = start.AddHours(1);
        Assert.Equal("True True False", Running());
        host.Calendar.Now = start.AddHours(24.5);
        Assert.Equal("False True False", Running());
        host.Calendar.Now = start.AddHours(26);
        Assert.Equal("False False False", Running());

        string Running() => string.Join(" ", new[] { "before", "ahead", "bought ahead" }.Select(ShopPackIapDI.IsPackRunning));
    }

    /// <param name="boughtOn">Day that the clock shows at the purchase.</param>
    /// <param name="plan">Expected state on each day that the clock is set to.
    /// "1 5+": on day 1, 5 days are left and a reward is due. "-": the subscription has ended.</param>
    [Theory]
    [InlineData(0, "0 6, 1 5+, 6 0+, 7 -")]
    [InlineData(0, "0 6, 365 -, 0 6, 1 5+, 2 4+, 7 -")] // checked while the clock is wrong
    [InlineData(365, "365 6, 0 6, 1 5+, 6 0+, 7 -")] // bought while the clock is wrong
    [InlineData(1, "1 6, 0 7, 1 6, 2 5+, 7 0+, 8 -")] // bought in another time zone
    [InlineData(90, "90 6, 0 6, 90 6, 91 5+, 30 6, 96 0+, 97 -")] // the clock sometimes starts far behind
    [InlineData(-9000, "-9000 6, 0 6, 1 5+, 6 0+, 7 -")] // bought while the clock is far behind
    [InlineData(0, "0 6, -9000 6, -3000 6+, -9000 6, 2 4+, 7 -")] // two wrong dates
    // Despite all clock changes, the player gets seven rewards: one at the purchase, and six later ("+").
    [InlineData(0, "0 6, 1 5+, -900 6, -899 5+, -898 4+, -900 4, -899 3+, -898 2+, -897 1+, -896 -, 2 -")]
    public void A_subscription_lasts_for_the_days_bought_even_if_the_clock_is_wrong(int boughtOn, string plan)
    {
        DayChange.RunIfNewDay();
        const string Pack = "subscription_gem";
        host.Calendar.Now = start.AddDays(boughtOn);
        // Use up an earlier subscription first.
        ShopPackSubscriptionDI.StartSubscription(Pack, 7);
        for (var gifts = 0; gifts < 7; gifts++) ShopPackSubscriptionDI.SetReceivedRewardToday(Pack);
        ShopPackSubscriptionDI.StartSubscription(Pack, 7);
        ShopPackSubscriptionDI.SetReceivedRewardToday(Pack);
        foreach (var step in plan.Split(", "))
        {
            var day = step.Split(' ')[0];
            host.Calendar.Now = start.AddDays(int.Parse(day));
            var isActive = ShopPackSubscriptionDI.IsActive(Pack);
            var canClaim = isActive && !ShopPackSubscriptionDI.IsReceivedRewardToday(Pack);
            if (canClaim) ShopPackSubscriptionDI.SetReceivedRewardToday(Pack);
            Assert.Equal(step, $"{day} {(isActive ? ShopPackSubscriptionDI.GetRemainingDay(Pack) : "-")}{(canClaim ? "+" : "")}");
        }
    }

    [Fact]
    public void The_newbie_gift_offer_expires_after_three_days()
    {
        NewbieGiftDI.StartAppear();
        host.Calendar.Now = start.AddDays(3);
        NewbieGiftDI.StartAppear();
        Assert.False(NewbieGiftDI.IsExpiredToPurchased);
        host.Calendar.Now = start.AddDays(3).AddSeconds(1);
        Assert.True(NewbieGiftDI.IsExpiredToPurchased);
    }

    [Fact]
    public void After_a_missed_day_the_next_newbie_reward_is_delayed_but_not_lost()
    {
        NewbieGiftDI.StartAppear();
        NewbieGiftDI.SetPurchased();
        foreach (var day in (int[])[4, 5, 8])
        {
            host.Calendar.Now = start.AddDays(day);
            Assert.False(NewbieGiftDI.IsReceivedToday);
            NewbieGiftDI.SetReceivedRewardToday();
            Assert.True(NewbieGiftDI.IsReceivedToday);
        }
        Assert.Equal((3, false, false), (NewbieGiftDI.MaxDayReceived, NewbieGiftDI.IsReceivedAllReward, NewbieGiftDI.IsExpiredToPurchased));
    }

    [Fact]
    public void A_full_piggy_bank_expires_after_three_days_unless_it_has_the_highest_level()
    {
        PiggyBankTable.InitTable([new() { Level = 1, PercentPerPlus = 30f }, new() { Level = 2, PercentPerPlus = 100f }]);
        for (var i = 0; i < 5; i++) PiggyBankDI.PlusProgress();
        Assert.Equal((100f, start), (PiggyBankDI.ProgressPercent, PiggyBankDI.TimeFullProgress));
        Assert.Equal("1 100", After(2.9f));
        Assert.Equal("2 0", After(3f));
        PiggyBankDI.PlusProgress();
        Assert.Equal("2 100", After(9f));

        var bought = new List<int>();
        host.Listen(PiggyBankDI.onPurchased, bought.Add);
        PiggyBankDI.UpdateDataAfterPurchasedCurrentLevel();
        Assert.Equal("2 100", After(20f));
        Assert.True(PiggyBankDI.IsPurchased);
        Assert.Equal([2], bought);

        string After(float days)
        {
            host.Calendar.Now = start.AddDays(days);
            PiggyBankDI.CheckAndResetIfExpirationOrPurchased();
            return $"{PiggyBankDI.CurrentLevel} {PiggyBankDI.ProgressPercent}";
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(99)]
    public void Invalid_save_values_do_not_block_offers_permanently(int bankLevel)
    {
        SaveGame.Default["piggy_bank"]["current_level"].IntValue = bankLevel;
        PiggyBankDI.PlusProgress();
        Assert.InRange(PiggyBankDI.ProgressPercent, 1f, 99f);
        PiggyBankDI.ProgressPercent = 100f;
        SaveGame.Default["piggy_bank"]["time_full_progress"].StringValue = "odd";
        PiggyBankDI.CheckAndResetIfExpirationOrPurchased();

        SaveGame.Default["vip"]["time_point_increase_in_day"].StringValue = "odd";
        VipDI.PlusPoint(2);
        Assert.Equal(0, VipDI.GetLevelReceiveDailyRewardToday());

        ShopPackIapTable.InitTable([Row("a"), Row("b")]);
        SaveGame.Default["shop_pack_iap"]["list_pack_data"]["a"]["start_time"].StringValue = "odd";
        Assert.Equal("b", ShopPackIapDI.GetSalePackPackIdAvailable());
    }

    private static ShopPackIapRow Row(string id, UserTarget target = UserTarget.All, string group = PackChoice.SalePack, string items = "[]") =>
        new() { PackId = id, PackGroup = group, Duration = 24, UserTarget = target, LevelTargetMax = 999, ListItemDataJson = items };
}
