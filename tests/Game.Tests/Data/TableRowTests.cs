namespace Game.Tests.Data;

/// <summary>Tests how the cells of table rows are parsed.</summary>
public class TableRowTests
{
    [Fact]
    public void Money_amounts_are_halved_and_rounded_up_when_they_are_read_from_a_table()
    {
        using var host = new Host();
        var pack = new ShopPackIapRow { ListItemDataJson = """[{"id": "gem", "amount": 75}, {"id": "boom", "amount": 3}]""" };
        Assert.Equal([38f, 3f], pack.ListItem.Select(x => x.amount));
        Assert.Same(pack.ListItem, pack.ListItem);

        var ship = new ShipRow
        {
            ListPriceDataJson = """
                [{"priceData": {"priceType": "game_item", "gameItemId": "coin", "amount": 25}}, {"priceData": {"priceType": "ads"}}]
                """,
        };
        Assert.Equal(13f, ((PriceData_GameItem)ship.ListPriceData[0].priceData).amount);
        Assert.Equal(1, ((PriceData_Ads)ship.ListPriceData[1].priceData).amount);
        Assert.Same(ship.ListPriceData, ship.ListPriceData);

        var offer = new ShopCurrencyRow { ItemDataJson = """{"id": "coin", "amount": 75}""" };
        offer.Item.amount = 0;
        Assert.Equal(38f, offer.Item.amount);

        Assert.Equal(38f, new DailyRewardRow { GameItemId = "coin", Amount = 75 }.Item.amount);
        Assert.Equal(6f, new LuckyWheelRow { GameItemId = "gem", Amount = 10.4f }.Item.amount);
        Assert.Equal(100f, new NewbieGiftRow { ListRewardJson = """[{"id": "gem", "amount": 100}]""" }.ListReward[0].amount);
        Assert.Equal(
            (15, 3),
            (
                new CampaignLevelRow { BossReward = "gem", BossRewardAmount = 30 }.BossRewardAmount,
                new CampaignLevelRow { BossReward = "boom", BossRewardAmount = 3 }.BossRewardAmount));
        // First-win and endless rewards are halved and rounded up for all items, not only for money.
        Assert.Equal(2f, new CampaignLevelRow { FirstWinRewardJson = """[{"id": "boom", "amount": 3}]""" }.ListFirstWinReward[0].amount);
        Assert.Equal(2f, new EndlessStageRow { RewardJson = """{"id": "boom", "amount": 3}""" }.Reward.amount);
        // Prices are halved and rounded up. So are negative amounts: half of -3 becomes -1.
        Assert.Equal(151f, new ShipUpgradePowerRow { Coin = 301 }.PriceDataGameItem!.amount);
        Assert.Equal(-1, Vantoria.Data.GameConfigLibrary.CeilGameDataModifier(-3));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(5, 5)]
    public void An_upgrade_must_have_exactly_one_price(int coin, int fragment)
    {
        using var host = new Host();
        var row = new ShipUpgradePowerRow { Coin = coin, Fragment = fragment };
        Assert.Null(row.PriceDataGameItem);
        Assert.Null(row.PriceDataGameItem);
        Assert.Equal(2, host.Errors.Count());
    }

    [Fact]
    public void A_ship_with_several_prices_unlocks_at_the_lowest_campaign_level_that_one_of_them_requires()
    {
        using var host = new Host();
        ShipTable.InitTable([Ship("a", 0), Ship("b", 0, 12, 7), Ship("c", 7)]);
        Assert.Equal((-1, 7), (ShipTable.GetRequiredCampaignLevelToUnlock("a"), ShipTable.GetRequiredCampaignLevelToUnlock("b")));
        Assert.Equal("b", ShipTable.GetShipIdByRequiredCampaignLevelToUnlock(7));
        Assert.Equal((2, -1), (ShipTable.GetIndex("c"), ShipTable.GetIndex("d")));
        Assert.Empty(host.Errors);
        Assert.Equal(999999999, ShipTable.GetTicketUsePrice("d"));

        static ShipRow Ship(string id, params int[] levels) => new()
        {
            Id = id,
            ListPriceDataJson =
                "[" + string.Join(',', levels.Select(level => $$"""{"requiredLevel": {{level}}, "priceData": {"priceType": "ads"} }""")) + "]",
        };
    }

    [Theory]
    [InlineData("""[{"id": "a", "ratio": 30}, {"id": "b", "ratio": 10}]""", "a 30, b 10,  60")]
    [InlineData("""[{"id": "a", "ratio": 60}, {"id": "b", "ratio": 50}]""", "a 60, b 50")]
    [InlineData("[]", " 100")]
    public void A_fusion_can_fail_if_the_chances_of_its_results_add_up_to_less_than_100_percent(string results, string expected)
    {
        var row = new EvolutionStoneFusionRow { ListResult = results };
        Assert.Equal(expected, string.Join(", ", row.DictResult.Select(x => $"{x.Key} {x.Value}")));
    }

    [Theory]
    [InlineData(99, 0, "99/100", 0.99f, 0.99f)]
    [InlineData(100, 1, "100/300", 1 / 3f, 0f)]
    [InlineData(150, 1, "150/300", 0.5f, 0.25f)]
    [InlineData(5000, 3, "5000/1000", 5f, 1f)]
    public void VIP_points_determine_the_VIP_level_and_its_progress(int points, int level, string text, float normal, float toNext)
    {
        using var host = new Host();
        VipTable.InitTable(
            [new() { Level = 1, PointRequired = 100 }, new() { Level = 2, PointRequired = 300 }, new() { Level = 3, PointRequired = 1000 }]);
        Assert.Equal((level, text), (VipTable.CalculateLevelByPoint(points), VipTable.GetTextProgressByVipPoint(points)));
        Assert.Equal((normal, toNext), (VipTable.GetProgressToNextByVipPointNormal(points), VipTable.GetProgressToNextByVipPoint(points)));
    }

    [Fact]
    public void VIP_rewards_and_benefits_add_up_over_all_levels_reached()
    {
        using var host = new Host();
        VipTable.InitTable(
        [
            new() { Level = 1, PointRequired = 1, DailyRewardDataJson = """[{"id": "gem", "amount": 20}]""" },
            new() { Level = 2, PointRequired = 2, DailyRewardDataJson = """[{"id": "gem", "amount": 40}, {"id": "boom", "amount": 5}]""" },
        ]);
        for (var times = 0; times < 2; times++) Assert.Equal("30 gem, 5 boom", string.Join(", ", VipTable.GetTotalDailyRewardToLevel(2)));

        VipBenefitTable.InitTable(
        [
            Benefit("gem_when_defeat_boss_first", 1, 3), Benefit("gem_when_defeat_boss_first", 2, 3),
            Benefit("increase_revive", 1, 3), Benefit("increase_revive", 3, 2),
        ]);
        // Gems are halved and rounded up, so two levels with 3 gems each give 2 + 2.
        Assert.Equal(4f, VipBenefitTable.GetTotalBenefitValue("gem_when_defeat_boss_first", 2));
        Assert.Equal(
            (3f, 5f), (VipBenefitTable.GetTotalBenefitValue("increase_revive", 2), VipBenefitTable.GetTotalBenefitValue("increase_revive", 3)));
        Assert.Empty(host.Errors);

        static VipBenefitRow Benefit(string id, int level, float value) => new() { BenefitId = id, Level = level, BenefitValue = value };
    }

    [Fact]
    public void The_lucky_wheel_picks_slots_according_to_their_weights()
    {
        using var host = new Host();
        LuckyWheelTable.InitTable([Slot(3, 50), Slot(1, 30), Slot(2, 20), Slot(4, 0)]);
        var hits = new int[4];
        for (var spin = 0; spin < 10000; spin++) hits[LuckyWheelTable.GetRandomIndexWithProbability("w")]++;
        Assert.InRange(hits[0], 4800, 5200);
        Assert.InRange(hits[1], 2800, 3200);
        Assert.Equal(0, hits[3]);

        // Use the highest possible random value.
        Rng.Source = new FixedRandom(1.0);
        Assert.Equal(1f, Rng.Value);
        Assert.Equal(2, LuckyWheelTable.GetRandomIndexWithProbability("w"));
        Assert.Equal(-1, LuckyWheelTable.GetRandomIndexWithProbability("none"));

        var slot = new GachaSlotRow { ListItemDataJson = """[{"id": "gem", "amount": 75, "probability": 100}]""" };
        slot.RandomItem()!.amount = 0;
        Assert.Equal("38 gem", slot.RandomItem()!.ToString());
        Assert.Null(new GachaSlotRow { ListItemDataJson = "[]" }.RandomItem());

        static LuckyWheelRow Slot(int index, float weight) => new() { Category = "w", Index = index, Probability = weight };
    }

    [Fact]
    public void Offers_can_be_found_by_any_of_their_store_product_ids()
    {
        using var host = new Host();
        ShopPackIapTable.InitTable([new() { PackId = "a", IapId = "x" }, new() { PackId = "b", IapIdSale = "x" }]);
        Assert.Equal("a", ShopPackIapTable.GetRowByIapProductId("x")!.PackId);

        ShopPackSubscriptionTable.InitTable([new() { Id = "a", IapId90Day = "x" }, new() { Id = "b", IapId7Day = "x", IapId30Day = "y" }]);
        Assert.Equal(("a", 90), (ShopPackSubscriptionTable.GetRowByIapProductId("x", out var days)!.Id, days));
        Assert.Equal(("b", 30), (ShopPackSubscriptionTable.GetRowByIapProductId("y", out days)!.Id, days));
        Assert.Null(ShopPackSubscriptionTable.GetRowByIapProductId("z", out days));
        Assert.Equal(0, days);
    }

    [Fact]
    public void GetListBulletData_returns_new_objects_in_the_order_of_the_table()
    {
        using var host = new Host();
        ShipBulletTable.InitTable([Bullet(0, -1f), Bullet(1, 1f)]);
        var shot = ShipBulletTable.GetListBulletData("s", "c", 3);
        Assert.Equal([-1f, 1f], shot.Select(x => x.posX));
        Assert.Equal((20f, 1f), (shot[0].physicDamage, shot[0].size));
        Assert.NotSame(shot[0], ShipBulletTable.GetListBulletData("s", "c", 3)[0]);
        Assert.Empty(ShipBulletTable.GetListBulletData("s", "c", 4));
        Assert.Empty(host.Errors);

        static ShipBulletRow Bullet(int index, float x) =>
            new() { ShipId = "s", CombatId = "c", GunLevel = 3, BulletIndex = index, PosX = x, PhysicDamage = 20f };
    }

    [Fact]
    public void A_bullet_starts_at_the_position_and_in_the_direction_of_its_gun()
    {
        using var host = new Host();
        var gun = host.Add(new SceneObject("gun"));
        gun.Transform.LocalScale = new Vector2(2f);
        gun.Transform.LocalPosition = new Vector2(1f, 0f);
        var bullet = new BulletData { posX = 1f, posY = 3f, angleZ = 90f };
        Assert.Equal(new Vector2(3f, 6f), bullet.GetWorldPosition(gun.Transform));
        Assert.True(Vector2.Distance(new Vector2(-1f, 0f), bullet.GetDirectionUp(gun.Transform)) < 1e-5f);
    }
}
