using Nimbrel.LocalizationSystem;
using Nimbrel.TutorialSystem;
using Vantoria.Economy;
using Vantoria.Gallery;
using Vantoria.Missions;
using Vantoria.Tutorial;

namespace Game.Tests.Data;

/// <summary>Checks that ids in tables exist, levels have no gaps, and amounts are plausible.</summary>
public sealed class ContentRulesTests : ContentCheck
{
    private const string Tiers = "D C B A S S+";

    [Fact]
    public void Ship_tables_are_complete_and_consistent() => Run(Ships);

    [Fact]
    public void Drone_tables_are_complete_and_consistent() => Run(Drones);

    [Fact]
    public void Shop_and_reward_tables_are_complete_and_consistent() => Run(ShopAndRewards);

    [Fact]
    public void An_offer_is_worth_at_least_the_gems_that_its_price_would_buy() => Run(Offers);

    [Fact]
    public void Level_and_boss_tables_are_complete_and_consistent() => Run(LevelsAndBosses);

    [Fact]
    public void VIP_tables_are_complete_and_consistent() => Run(Vip);

    [Fact]
    public void Mission_and_achievement_tables_are_complete_and_consistent() => Run(Goals);

    [Fact]
    public void TutorialTable_and_TutorialManager_contain_the_same_steps() => Run(Lessons);

    private void Ships()
    {
        var ids = Ids("ship_", ShipTable.Rows.Count);
        CheckSequence("ShipTable", "ids", ids, ShipTable.Rows.Select(x => x.Id));
        foreach (var ship in ShipTable.Rows)
        {
            Rule(Tiers.Split(' ').Contains(ship.Tier), $"ShipTable, {ship.Id}, tier: \"{ship.Tier}\" is none of {Tiers}.");
            CheckItemType($"ShipTable, {ship.Id}, id", ship.Id, GameItemType.Ship);
            CheckItemType($"ShipTable, {ship.Id}, evolutionStoneId", ship.EvolutionStoneId, GameItemType.EvolutionStone);
            CheckItemType($"ShipTable, {ship.Id}, ticketUseId", ship.TicketUseId, GameItemType.TicketUseShip);
            CheckSequence(
                "ShipUpgradePowerTable",
                $"levels of {ship.Id}",
                Enumerable.Range(2, Math.Max(1, ShipUpgradePowerTable.GetMaxPowerLevel(ship.Id) - 1)),
                ShipUpgradePowerTable.GetListRowById(ship.Id).Select(x => x.PowerLevel));
            CheckSequence(
                "ShipUpgradeBulletTable",
                $"levels of {ship.Id}",
                Enumerable.Range(11, 5),
                ShipUpgradeBulletTable.GetListRowById(ship.Id).Select(x => x.BulletLevel));
            CheckSequence(
                "ShipEvolutionLevelTable",
                $"levels of {ship.Id}",
                Enumerable.Range(1, 4),
                ShipEvolutionLevelTable.GetListRowById(ship.Id).Select(x => x.EvolutionLevel));
            foreach (var combat in ShipBulletTable.GetDictRowById(ship.Id) ?? [])
                CheckSequence("ShipBulletTable", $"gun levels of {ship.Id}, {combat.Key}", Enumerable.Range(1, 15), combat.Value.Keys);
            Rule(ShipBulletTable.GetDictRowById(ship.Id) is not null, $"ShipBulletTable: {ship.Id} has no bullets.");
        }
        // Special attacks use only the damage from this table, so the look of their bullets is not checked.
        var guns = ShipBulletTable.Rows.Where(x => !x.CombatId.StartsWith("special"));
        CheckLooks("ShipBulletTable", guns.Select(x => (x.ShipId, x.GunLevel, x.CombatId, x.CreateBulletData())));
        CheckShots(
            "ShipBulletTable", ShipBulletTable.Rows.Select(x => ($"{x.ShipId}, {x.CombatId}", x.GunLevel, x.BulletIndex, x.CreateBulletData())));
    }

    private void Drones()
    {
        var ids = Ids("drone_", DroneTable.Rows.Count);
        CheckSequence("DroneTable", "ids", ids, DroneTable.Rows.Select(x => x.Id));
        CheckSequence("DroneUpgradeTable", "ids", ids, DroneUpgradeTable.Rows.Select(x => x.Id));
        foreach (var drone in DroneTable.Rows)
        {
            Rule(Tiers.Split(' ').Contains(drone.Tier), $"DroneTable, {drone.Id}, tier: \"{drone.Tier}\" is none of {Tiers}.");
            CheckItemType($"DroneTable, {drone.Id}, id", drone.Id, GameItemType.Drone);
            var gun = drone.Id == "drone_10" ? "self fly" : "normal";
            CheckSequence(
                "DroneBulletTable", $"guns of {drone.Id}", [gun], DroneBulletTable.GetDictRowById(drone.Id)?.Keys ?? Enumerable.Empty<string>());
            CheckSequence(
                "DroneBulletTable",
                $"gun levels of {drone.Id}",
                Enumerable.Range(1, 10),
                DroneBulletTable.GetDictRowById(drone.Id, gun)?.Keys ?? Enumerable.Empty<int>());
        }
        CheckLooks("DroneBulletTable", DroneBulletTable.Rows.Select(x => (x.DroneId, x.GunLevel, x.GunId, x.CreateBulletData())));
        CheckShots(
            "DroneBulletTable", DroneBulletTable.Rows.Select(x => ($"{x.DroneId}, {x.GunId}", x.GunLevel, x.BulletIndex, x.CreateBulletData())));
    }

    private void Offers()
    {
        foreach (var pack in ShopPackIapTable.Rows)
            CheckValue($"ShopPackIapTable, {pack.PackId}", PackWorth.InGems(pack.ListItem), pack.IapIdSale);
        foreach (var pack in ShopPackIapTable.Rows)
            foreach (var ship in pack.ListItem.Where(item => GameItemTable.GetType(item.id) == GameItemType.Ship))
                Rule(
                    pack.ListItem.Exists(item => item.id == ShipTable.GetTicketUseId(ship.id)),
                    $"ShopPackIapTable, {pack.PackId}: contains {ship.id}, but no ticket to fly it.");
        foreach (var pack in ShopPackSubscriptionTable.Rows)
            foreach (var days in (int[])[7, 30, 90])
                CheckValue($"ShopPackSubscriptionTable, {pack.Id}, {days} days", days * PackWorth.InGems(pack.ListItem), pack.GetIapByDay(days));
        foreach (var bank in PiggyBankTable.Rows) CheckValue($"PiggyBankTable, {bank.Level}", bank.Gem, bank.IapIdSale);

        foreach (var pack in ShopPackIapTable.GetListPackByGroup(PackChoice.StarterPack))
            for (var level = pack.LevelTargetMin; level <= pack.LevelTargetMax; level++)
            {
                var (bought, flown) = (PackWorth.GetPackShip(pack, level), PackWorth.GetBuyerShip(level));
                // Later changes to mission rewards may slightly change which ship a typical player can afford, so the bought ship may be 5 % weaker.
                Rule(bought.Damage > 0.95f * flown.Damage,
                    $"ShopPackIapTable, {pack.PackId}: after level {level}, its buyer already flies {flown}, which is stronger than {bought}.");
            }
        foreach (var pack in ShopPackIapTable.Rows.Where(pack => pack.PackGroup is PackChoice.StarterPack or PackChoice.HotSale))
        {
            var offered = ShopPackIapTable.GetPackWithLevel(pack.PackGroup, pack.LevelTargetMin)!;
            Rule(
                offered == pack,
                $"ShopPackIapTable, {pack.PackId}, levelTargetMin: {offered.PackId} is offered there instead, "
                + $"up to level {offered.LevelTargetMax}; {pack.PackGroup} has one pack for each level.");
        }
        // After the last sale pack, the first one is offered again, so it must be available to all players.
        foreach (var level in ShopPackIapTable.GetListPackByGroup(PackChoice.SalePack).Select(pack => pack.LevelTargetMin).Distinct())
            Rule(ShopPackIapTable.GetListPackByGroupAndLevel(PackChoice.SalePack, level)[0].UserTarget == UserTarget.All,
                $"ShopPackIapTable: the first sale pack for level {level} must be offered to all players.");
    }

    private void CheckValue(string where, double gems, string productId)
    {
        var bought = PackWorth.GemsFor(ProductTable.GetPriceByProductId(productId));
        Rule(gems >= bought, $"{where}: is worth {gems:0} gems, but the shop sells {bought:0} for the same money.");
    }

    private void ShopAndRewards()
    {
        foreach (var row in ShopCurrencyTable.Rows)
            Rule(row.Category is "coin" or "gem", $"ShopCurrencyTable, {row.PackId}, category: \"{row.Category}\" is neither coin nor gem.");
        CheckSequence(
            "ShopPackIapTable",
            "groups",
            ["hot_sale", "sale_pack", "starter_pack"],
            ShopPackIapTable.Rows.Select(x => x.PackGroup).Distinct().Order());
        foreach (var row in ShopPackIapTable.Rows)
            Rule(
                row.LevelTargetMin <= row.LevelTargetMax && row.Duration > 0 && row.UserTarget >= 0,
                $"ShopPackIapTable, {row.PackId}: no player can ever get this offer.");
        foreach (var row in ShopPackIapTable.Rows)
            Rule(
                LocalizationManager.GetText(row.PackId, TextGroup.Name) is { Length: > 0 },
                $"ShopPackIapTable, {row.PackId}: has no text in the group Name.");
        foreach (var row in BoosterTable.Rows)
        {
            CheckItemType($"BoosterTable, {row.Id}, id", row.Id, GameItemType.Normal);
            Rule(LocalizationManager.GetText(GameItemTable.GetKeyName(row.Id), TextGroup.Description) is { Length: > 0 },
                $"BoosterTable, {row.Id}: no text in the group Description says what it does.");
        }
        foreach (var row in EvolutionStoneFusionTable.Rows)
            foreach (var id in row.DictResult.Keys.Where(x => x.Length > 0).Append(row.EvolutionStoneId))
                CheckItemType($"EvolutionStoneFusionTable, {row.EvolutionStoneId}", id, GameItemType.EvolutionStone);
        // The chest "chest_evolution_stone_4_6" contains stones from "evolution_stone_4" to "evolution_stone_6".
        foreach (var row in GameItemTable.Rows.Where(x => x.Type == GameItemType.ChestEvolutionStone))
            foreach (var number in row.Id.Split('_')[^2..])
                CheckItemType($"GameItemTable, {row.Id}", "evolution_stone_" + number, GameItemType.EvolutionStone);

        var products = ShopCurrencyTable.Rows.Select(x => x.Price).Concat(ShipTable.Rows.SelectMany(x => x.ListPriceData).Select(x => x.priceData))
            .OfType<PriceData_IAP>().Select(x => x.productId)
            .Concat(ShopPackIapTable.Rows.SelectMany(x => new[] { x.IapId, x.IapIdSale }))
            .Concat(ShopPackSubscriptionTable.Rows.SelectMany(x => new[] { x.IapId7Day, x.IapId30Day, x.IapId90Day }))
            .Concat(PiggyBankTable.Rows.SelectMany(x => new[] { x.IapIdOriginal, x.IapIdSale }))
            .Concat(CampaignPassChapterTable.Rows.Select(x => x.PremiumIapId));
        foreach (var (product, count) in products.CountBy(x => x))
        {
            Rule(count == 1, $"The store product \"{product}\" is used for {count} offers, but its buyer only gets the first one.");
            Rule(ProductTable.GetRowByProductId(product) is not null, $"ProductTable: there is no \"{product}\", so its offer cannot be bought.");
        }

        CheckSequence("DailyRewardTable", "days", Enumerable.Range(1, DailyRewardTable.Rows.Count), DailyRewardTable.Rows.Select(x => x.Day));
        CheckSequence("NewbieGiftTable", "days", Enumerable.Range(1, NewbieGiftTable.Rows.Count), NewbieGiftTable.Rows.Select(x => x.Day));
        CheckSequence("PiggyBankTable", "levels", Enumerable.Range(1, PiggyBankTable.Rows.Count), PiggyBankTable.Rows.Select(x => x.Level));

        CheckSequence("LuckyWheelTable", "wheels", ["default", "vuot qua level 33"], LuckyWheelTable.DictRow.Keys);
        foreach (var (wheel, slots) in LuckyWheelTable.DictRow)
        {
            Rule(slots.Count == 10, $"LuckyWheelTable, {wheel}: has {slots.Count} slots, not 10.");
            var total = slots.Values.Sum(x => x.Probability);
            Rule(MathF.Abs(total - 100f) < 0.001f, $"LuckyWheelTable, {wheel}, probability: adds up to {total}, not 100.");
        }
        foreach (var chest in GachaTable.Rows)
        {
            CheckItemType($"GachaTable, {chest.Id}, id", chest.Id, GameItemType.Chest, GameItemType.ChestEvolutionStone);
            Rule(GachaSlotTable.GetDictRowById(chest.Id) is not null, $"GachaSlotTable: {chest.Id} has no slots.");
        }
        // The game shows the items of guaranteed slots with their probabilities, which must add up to 100.
        foreach (var slot in GachaSlotTable.Rows.Where(x => x.Probability >= 100f))
            Rule(
                slot.ListItem.Sum(x => x.probability) == 100f,
                $"GachaSlotTable, {slot.Id}, slot {slot.Slot}, probability: adds up to {slot.ListItem.Sum(x => x.probability)}, not 100.");

        CheckSequence(
            "CampaignPassChapterTable",
            "chapters",
            Enumerable.Range(1, CampaignPassChapterTable.Rows.Count),
            CampaignPassChapterTable.Rows.Select(x => x.Chapter));
        CheckSequence(
            "CampaignPassLevelTable", "chapters", CampaignPassChapterTable.Rows.Select(x => x.Chapter), CampaignPassLevelTable.DictRow.Keys);
        CheckSequence(
            "CampaignPassLevelTable",
            "stars",
            CampaignPassLevelTable.Rows.Select(x => x.Required).Distinct().Order(),
            CampaignPassLevelTable.Rows.Select(x => x.Required));
        Rule(
            CampaignPassLevelTable.Rows[^1].Required <= CampaignLevelDI.GetTotalStarCanReach(),
            "CampaignPassLevelTable: the last level requires more stars than the campaign has.");
    }

    private void LevelsAndBosses()
    {
        var written = CampaignBattleTable.Rows.Select(x => x.Level).Distinct().Order().ToList();
        CheckSequence("Levels", "numbers", Enumerable.Range(1, written[^1]), written);
        CheckSequence("CampaignLevelTable", "levels", written, CampaignLevelTable.Rows.Select(x => x.Level));
        foreach (var row in CampaignLevelTable.Rows)
        {
            Rule(row.MediumRequiredStar <= row.HardRequiredStar, $"CampaignLevelTable, {row.Level}: Hard opens before Medium.");
            var boss = GetBossId(row.Level);
            Rule(boss is not null == BossLevels.HasBoss(row.Level), $"Level {row.Level}: every fourth level ends with a boss, and only those.");
            Rule(
                boss is not null == row.BossRewardAmount > 0,
                $"CampaignLevelTable, {row.Level}, bossRewardAmount: must be more than 0 with a boss, and 0 without one.");
            var pay = new LevelPay(row.Level);
            foreach (var difficult in Enum.GetValues<DifficultType>())
            {
                var (first, replay) = (pay.FirstWin(difficult), pay.Replay(difficult));
                Rule(
                    first > replay,
                    $"CampaignLevelTable, {row.Level}: the first win on {difficult} pays {first}, a replay {replay}, which grows with the "
                    + $"{pay.Kills} enemies of the level. Set {difficult.ToString().ToLowerInvariant()}Reward to more than "
                    + $"{2.23f * (replay - first / 10f):0}, or reduce the number of enemies.");
            }
        }
        CheckSequence("BossModeTable", "levels", Enumerable.Range(1, BossModeTable.Rows.Count), BossModeTable.Rows.Select(x => x.Level));
        foreach (var row in BossModeTable.Rows)
            Rule(
                GetBossId(row.CampaignLevelRequire) == row.BossId,
                $"BossModeTable, {row.Level}, campaignLevelRequire: level {row.CampaignLevelRequire} has the boss "
                + $"\"{GetBossId(row.CampaignLevelRequire)}\".");
        CheckSequence(
            "SpecialMissionTable", "levels", Enumerable.Range(1, SpecialMissionTable.Rows.Count), SpecialMissionTable.Rows.Select(x => x.Level));
    }

    private void Goals()
    {
        CheckSequence(
            "DailyMissionTable", "orders", Enumerable.Range(1, DailyMissionTable.Rows.Count), DailyMissionTable.Rows.Select(x => x.Order).Order());
        foreach (var row in DailyMissionTable.Rows) CheckGoal("DailyMissionTable", row.Id, row.KeyDescription, row.Motor);
        foreach (var row in AchievementTable.Rows)
        {
            CheckGoal("AchievementTable", row.Id, row.KeyDescription, row.Motor);
            var levels = AchievementLevelTable.GetListRowById(row.Id);
            CheckSequence(
                "AchievementLevelTable", $"levels of {row.Id}", Enumerable.Range(1, Math.Max(1, levels.Count)), levels.Select(x => x.Level));
            CheckSequence(
                "AchievementLevelTable",
                $"requests of {row.Id}, rising",
                levels.Select(x => x.Request).Distinct().Order(),
                levels.Select(x => x.Request));
        }
    }

    private void CheckGoal(string table, string id, string text, MissionMotor? motor)
    {
        Rule(motor is not null, $"{table}, {id}: has no counter; add a line to {table.Replace("Table", "Motors")}.");
        foreach (var language in LocalizationManager.GetListLanguageId())
        {
            LocalizationManager.SetLanguage(language);
            var translated = LocalizationManager.GetText(text, TextGroup.Description);
            Rule(translated?.Contains("{0}") == true, $"{table}, {id}, keyDescription: " + (translated is null
                ? $"there is no text \"{text}\" in \"{language}\"; add it to the group Description in assets/Texts/Localization.json."
                : $"the text in \"{language}\" has no {{0}} for the number."));
        }
    }

    private void Lessons()
    {
        var lessons = TutorialManager.Lessons().ToList();
        foreach (var row in TutorialTable.Rows.Where(x => x.Category != TutorialDI.DefaultCategory))
            Rule(lessons.Exists(x => x.category == row.Category && x.tutorialId == row.Id),
                $"TutorialTable, {row.Category}, {row.Id}: has no lesson; add an entry to TutorialManager.Lessons.");
        foreach (var lesson in lessons)
        {
            Rule(TutorialTable.Rows.Exists(x => x.Category == lesson.category && x.Id == lesson.tutorialId),
                $"TutorialManager.Lessons, {lesson.category}, {lesson.tutorialId}: never starts; add a row to the TutorialTable.");
            Rule(LocalizationManager.GetText(lesson.hint, TextGroup.UI) is { Length: > 0 },
                $"TutorialManager.Lessons, {lesson.tutorialId}, hint: there is no text \"{lesson.hint}\" in the group UI.");
        }
        foreach (var steps in TutorialTable.Rows.GroupBy(x => x.Category))
            CheckSequence("TutorialTable", $"indexes of {steps.Key}", Enumerable.Range(0, steps.Count()), steps.Select(x => x.Index).Order());
    }

    /// <summary>Returns the id of the boss at the end of the level. Null if there is none.</summary>
    private static string? GetBossId(int level) => CampaignBattleTable.GetListRowById(level)?.LastOrDefault()?.WaveTemplate?.PrototypeObject
        .GetAllInChildren<EnemyInfo>(includeInactive: true).Find(x => x.Object.Tag == TagLibrary.Boss)?.Id;

    private void Vip()
    {
        CheckSequence("VipTable", "levels", Enumerable.Range(1, VipTable.Rows.Count), VipTable.Rows.Select(x => x.Level));
        CheckSequence(
            "VipTable", "points", VipTable.Rows.Select(x => x.PointRequired).Distinct().Order(), VipTable.Rows.Select(x => x.PointRequired));
        var benefits = typeof(VipBenefitLibrary).GetFields().Select(x => (string)x.GetValue(null)!).Order();
        CheckSequence("VipBenefitTable", "benefits", benefits, VipBenefitTable.DictRow.Keys.Order());
        foreach (var line in VipBenefitDescriptionTable.Rows)
        {
            var benefit = line.KeyDescription.Replace("vip_", "");
            if (line.Param.Length == 0 || !VipBenefitTable.DictRow.ContainsKey(benefit)) continue;
            // The benefit's description also counts the first ship, which is free for all players.
            var value = VipBenefitTable.GetTotalBenefitValue(benefit, line.Level)
                + (benefit == VipBenefitLibrary.free_use_more_first_x_ship ? 1f : 0f);
            Rule(
                line.Param == FormattableString.Invariant($"{value}"),
                $"VipBenefitDescriptionTable, level {line.Level}, {line.KeyDescription}: promises {line.Param}, but the benefits add up to {value}.");
        }
        foreach (var row in VipBenefitTable.Rows)
            Rule(VipTable.GetRowById(row.Level) is not null, $"VipBenefitTable, {row.BenefitId}: there is no VIP level {row.Level}.");
    }

    private static IEnumerable<string> Ids(string start, int count) => Enumerable.Range(1, count).Select(i => start + i);

    /// <summary>Checks the order of the bullets, and that higher gun levels are never weaker.</summary>
    private void CheckShots(string table, IEnumerable<(string Gun, int Level, int Index, BulletData Bullet)> bullets)
    {
        var before = (Gun: "", Power: 0f);
        foreach (var shot in bullets.GroupBy(x => (x.Gun, x.Level)))
        {
            var (gun, level) = shot.Key;
            CheckSequence(table, $"{gun}, level {level}, bulletIndex", Enumerable.Range(0, shot.Count()), shot.Select(x => x.Index));
            foreach (var (_, _, index, bullet) in shot)
                Rule(
                    bullet is { fireRate: > 0f, physicDamage: > 0f, size: > 0f },
                    $"{table}, {gun}, level {level}, bullet {index}: fireRate, physicDamage and size must be above 0.");
            var power = shot.Sum(x => x.Bullet.physicDamage) / shot.First().Bullet.fireRate;
            Rule(
                gun != before.Gun || power >= before.Power,
                $"{table}, {gun}, level {level}: {power:0} damage a second, less than the {before.Power:0} of the level before.");
            before = (gun, power);
        }
    }

    /// <summary>Checks that each gun level looks different from the previous one.</summary>
    private void CheckLooks(string table, IEnumerable<(string Craft, int Level, string Gun, BulletData Bullet)> bullets)
    {
        var before = (Craft: "", Look: "");
        foreach (var level in bullets.GroupBy(x => (x.Craft, x.Level)).OrderBy(x => x.Key))
        {
            var look = string.Join(
                "\n", level.Select(x => $"{x.Gun} {x.Bullet.GetLocalPosition()} {x.Bullet.angleZ} {x.Bullet.speed} {x.Bullet.size}"));
            Rule(before != (level.Key.Craft, look), $"{table}, {level.Key.Craft}, level {level.Key.Level}: looks like the level before.");
            before = (level.Key.Craft, look);
        }
    }

    private void CheckItemType(string where, string id, params GameItemType[] types)
    {
        var type = GameItemTable.GetRowById(id)?.Type;
        Rule(type is not null, $"{where}: there is no item \"{id}\" in assets/Database/Game Item Table.json.");
        Rule(type is not { } known || types.Contains(known), $"{where}: \"{id}\" is a {type}, expected {string.Join(" or ", types)}.");
    }

    private void CheckSequence<T>(string table, string what, IEnumerable<T> expected, IEnumerable<T> found)
    {
        if (expected.SequenceEqual(found)) return;
        var (missing, surplus) = (expected.Except(found).ToList(), found.Except(expected).ToList());
        if (missing.Count > 0) Faults.Add($"{table}, {what}: missing {List(missing)}.");
        if (surplus.Count > 0) Faults.Add($"{table}, {what}: not expected {List(surplus)}.");
        if (missing.Count + surplus.Count == 0) Faults.Add($"{table}, {what}: expected once each, in this order: {List(expected)}.");

        static string List(IEnumerable<T> all) => string.Join(", ", all.Select(x => $"\"{x}\""));
    }

    private void Rule(bool holds, string fault)
    {
        if (!holds) Faults.Add(fault);
    }
}
