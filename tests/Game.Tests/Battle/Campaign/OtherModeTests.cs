using Vantoria.Gallery;
using Vantoria.Missions;

namespace Game.Tests.Battle.Campaign;

/// <summary>The boss hunt, the endless flight and the try battle, where they differ from the campaign.</summary>
public sealed class OtherModeTests
{
    [Fact]
    public void A_boss_is_fought_for_his_coins_once_and_for_his_gems_until_none_are_left()
    {
        using var fight = CampaignFight.OfOtherMode();
        BossModeTable.InitTable([new()
        {
            Level = 3, BossId = "boss_2", WaveTemplateName = "boss_2", CampaignLevelRequire = 8, MaxGem = 15, DropRateMedium = 100f,
            RewardMediumJson = """{"id": "fragment", "amount": 7}""",
        }]);
        GlobalVariable.bossLevelSelected = 3;
        GlobalVariable.Battle.difficult = DifficultType.Medium;
        var levels = new List<float>();

        (int Coins, int Gems, int Fragments)[] expected = [(6000, 5, 4), (6600, 8, 4), (7200, 8, 4)];
        foreach (var after in expected)
        {
            fight.Enter("BossMode");
            fight.Stats.BindFillValue(AttributeId.BulletLevel, levels.Add);
            FirstWave(fight);
            fight.Host.Run(4);
            var boss = WaveSpawner.ListWaveStartedSpawn[0].GetBossInWave()!;
            Assert.Equal(boss.Require<EnemyInfo>().statData!.hp * 1.2f, boss.Require<ObjectAttribute>().ListAttribute.GetValue(AttributeId.Hp), 1f);
            Assert.Equal((0, 1, false), (fight.Battle.GetCurrentWaveIndex(), fight.Battle.GetTotalWave(), fight.Pause.buttonReplay.Interactable));
            fight.WinThrough();
            Assert.Equal(after, ((int)MoneyDI.Coin, (int)MoneyDI.Gem, (int)GameItemDI.GetAmount("fragment")));
        }
        // The guns woke up one level after another.
        Assert.Equal(levels.Distinct().Order(), levels.Take(levels.Distinct().Count()));
        Assert.True(BossModeDI.GetBossModeLevelSgData(3).mediumCompleted);
        Assert.Empty(fight.Host.Errors);
    }

    [Fact]
    public void A_boss_who_does_not_exist_yet_holds_nobody_up()
    {
        using var fight = CampaignFight.OfOtherMode();
        BossModeTable.InitTable([new() { Level = 1, BossId = "boss_99", WaveTemplateName = "boss_99", RewardEasyJson = """{"id": "gem", "amount": 1}""" }]);
        fight.Enter("BossMode");
        fight.Until(() => fight.Win.IsOpened, "the battle ends");
    }

    [Fact]
    public void An_endless_stage_mixes_the_campaign_and_moves_on_once()
    {
        using var fight = CampaignFight.OfOtherMode(seed: 4);
        GlobalVariable.endlessStageSelected = EndlessModeDI.CurrentStage = 2;
        fight.Enter("EndlessMode");
        var battle = (EndlessModeManager)fight.Battle;
        Assert.Equal(10, battle.GetTotalWave());
        Assert.Equal(8, battle.listCampaignWaveRow!.Count);
        Assert.All(battle.listCampaignWaveRow, row => Assert.InRange(row.Level, 7, 12));
        Assert.DoesNotContain(battle.listCampaignWaveRow, row => row.Level % 4 == 0 && row == CampaignBattleTable.GetListRowById(row.Level)[^1]);

        FirstWave(fight);
        Assert.Equal(3f, fight.Stats.GetValue(AttributeId.Life));
        fight.Stats.SetFillValue(AttributeId.BulletLevel, 5f);
        fight.Ship.GetComponentManaged<SuperPower>()!.StartBoost();
        fight.Strike();
        Assert.Equal((2f, 3f), (fight.Stats.GetValue(AttributeId.Life), fight.Stats.GetAttribute(AttributeId.BulletLevel)!.RawFillValue));

        fight.WinThrough();
        var status = battle.battleStatus;
        Assert.Equal(2, status.totalBossKilled);
        Assert.Equal(status.totalEnemyKilled * 20 + 2 * 1000 + 10 * 200, (int)MoneyDI.Coin);
        Assert.Equal((3, 0), (EndlessModeDI.CurrentStage, EndlessModeDI.CompletedToWave));

        // The old stage again: the gift comes, but nothing is skipped.
        var reward = EndlessStageTable.GetReward(2)!;
        var had = GameItemDI.GetAmount(reward.id);
        fight.Enter("EndlessMode");
        fight.WinThrough();
        Assert.Equal((3, 0, had + reward.amount), (EndlessModeDI.CurrentStage, EndlessModeDI.CompletedToWave, GameItemDI.GetAmount(reward.id)));
        Assert.Empty(fight.Host.Errors);
    }

    [Fact]
    public void A_lost_endless_flight_pays_what_it_shows()
    {
        using var fight = CampaignFight.OfOtherMode();
        GlobalVariable.endlessStageSelected = 1;
        fight.Enter("EndlessMode");
        var battle = (EndlessModeManager)fight.Battle;
        fight.Until(() =>
        {
            fight.Kill(fight.Ship);
            return battle.battleStatus.totalEnemyKilled > 0;
        }, "somebody falls");
        battle.LoseLevel();
        fight.Until(() => fight.Lose.viewAnim.IsOpened, "the battle is lost");
        Assert.True(MoneyDI.Coin > 0f);
        Assert.Equal(battle.battleStatus.totalCoin, (int)MoneyDI.Coin);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_stage_is_cleared_only_by_a_ship_that_flies_on(bool isRevived)
    {
        using var fight = CampaignFight.OfOtherMode();
        EndlessStageTable.InitTable([new() { Stage = 1, TotalWave = 1, MinCampaignLevel = 1, MaxCampaignLevel = 1 }]);
        EndlessWaveBossTable.InitTable([]);
        GlobalVariable.endlessStageSelected = 1;
        fight.Enter("EndlessMode");
        FirstWave(fight);
        fight.Stats.SetBaseValueRootForce(AttributeId.Life, 1f);
        fight.Strike();
        Scenes.Find<WaveEnder>()!.EndWave();
        fight.Until(() => fight.Revive.viewAnim.IsOpened, "the question is asked");
        Assert.Equal(0, EndlessModeDI.CompletedToWave);
        if (isRevived) MoneyDI.PlusCoin(100000f, "test", "revive");
        (isRevived ? fight.Revive.buttonReviveWithCoin : fight.Revive.buttonClose).Click();
        fight.Until(() => fight.Battle.battleState == (isRevived ? BattleState.Win : BattleState.Lose), "the battle is decided");
        Assert.Equal(isRevived ? 1 : 0, EndlessModeDI.CompletedToWave);
    }

    [Fact]
    public void Postmen_come_to_an_endless_boss_as_long_as_guns_are_missing()
    {
        using var fight = CampaignFight.OfOtherMode();
        EndlessStageTable.InitTable([new() { Stage = 1, TotalWave = 1, MinCampaignLevel = 1, MaxCampaignLevel = 6 }]);
        EndlessWaveBossTable.InitTable([new() { Stage = 1, Wave = 1, WaveTemplateName = "boss_1" }]);
        fight.Enter("EndlessMode");
        fight.Ship.Require<ObjectDamageable>().invulnerable = true;
        static SceneObject? Postman() => Scenes.FindAll<EnemyInfo>().Find(x => x.Id == "postman")?.Object;
        fight.Until(() => Postman() is not null, "a postman comes");
        fight.Stats.SetFillValue(AttributeId.BulletLevel, fight.Stats.GetValue(AttributeId.BulletLevel));
        Postman()!.Require<EnemyDead>().DeadSilent(null);
        fight.Host.Run(12);
        Assert.Null(Postman());
        Assert.Null(fight.Host.Errors.FirstOrDefault());
    }

    [Theory]
    [InlineData(TryModeType.Ship, "ship_7", 11f)]
    [InlineData(TryModeType.Drone, "drone_3", 5f)]
    public void Whoever_tries_cannot_lose_and_returns_to_where_he_came_from(TryModeType type, string id, float bulletLevel)
    {
        using var fight = CampaignFight.OfOtherMode();
        CampaignLevelDI.SetLevelCompleted(10, DifficultType.Easy);
        SpecialMissionDI.StartIfDue();
        (TryModeType, string)? back = null;
        BattleExits.leaveTry = (what, whose) => back = (what, whose);
        if (type == TryModeType.Ship) TryModeManager.TryShip(id);
        else TryModeManager.TryDrone(id);
        fight.Until(() => Scenes.Current.Name == TryModeManager.SceneName, "the scene loads");
        FirstWave(fight);
        Assert.Equal((7, bulletLevel), (fight.Battle.GetTotalWave(), fight.Stats.GetFillValue(AttributeId.BulletLevel)));
        if (type == TryModeType.Ship) Assert.Null(DropItemManager.Instance!.DropDrone("drone_1", default));
        else Assert.Equal(10f, fight.Ship.Require<DroneManager>().GetDroneInstalled(id)!.Require<ObjectAttribute>().ListAttribute.GetFillValue(AttributeId.BulletLevel));

        fight.Strike();
        Assert.False(fight.Ship.Active);
        fight.Host.Run(1.7);
        Assert.True(fight.Ship.Active);

        fight.WinThrough();
        Assert.Equal((100f, false), (MoneyDI.Coin, InBattleDI.IsInBattle));
        // Nothing of it falls here.
        Assert.True(SpecialMissionDI.IsMissionStarted);
        Assert.Empty(Scenes.FindAll<SpecialMissionProgressDisplayer>());
        fight.Win.buttonHome.Click();
        Assert.Equal((type, id), back);
        Assert.Empty(fight.Host.Errors);
    }

    [Theory]
    [InlineData("ship_1", 1)]
    [InlineData("ship_10", 30)]
    public void The_first_boss_of_a_try_stands_long_enough_for_a_fight_and_not_for_two(string ship, int power)
    {
        using var fight = CampaignFight.OfOtherMode();
        ShipDI.UnlockShip(ship);
        while (ShipDI.GetShipDataUnlocked(ship)!.powerLevel < power && ShipDI.UpgradePowerLevel(ship)) { }
        TryModeManager.TryShip(ship);
        fight.Until(() => Scenes.Current.Name == TryModeManager.SceneName, "the scene loads");
        fight.Until(() =>
        {
            if (fight.Battle.GetCurrentWaveIndex() + 1 == TryModeManager.WAVE_HAS_BOSS_1) return true;
            fight.Kill(fight.Ship);
            return false;
        }, "the boss comes", seconds: 120f);

        var hits = new List<float>();
        DamageStream.onAfterTakeDamage.Subscribe(hit =>
        {
            if (hit.result.HpLost > 0f && hit.result.objectTakeDamage?.Tag == TagLibrary.Boss) hits.Add(Time.Now);
        });
        var pilot = new Autopilot(new Skill(0.5f), new Random(1));
        fight.Until(() =>
        {
            pilot.Steer();
            return fight.Battle.GetCurrentWaveIndex() + 1 > TryModeManager.WAVE_HAS_BOSS_1;
        }, "the boss falls", seconds: 40f);
        Assert.InRange(hits[^1] - hits[0], 5f, 12f);
    }

    [Fact]
    public void A_tried_drone_can_be_called_again_before_it_leaves()
    {
        using var fight = CampaignFight.OfOtherMode();
        TryModeManager.TryDrone("drone_3");
        fight.Until(() => Scenes.Current.Name == TryModeManager.SceneName, "the scene loads");
        FirstWave(fight);
        var drones = fight.Ship.GetComponentManaged<DroneManager>()!;
        fight.Until(() =>
        {
            fight.Kill(fight.Ship);
            return Scenes.Find<CallDroneItem>() is not null;
        }, "its call falls");
        Assert.InRange(drones.GetSecondsLeft("drone_3"), 0.5f, 3f);
    }

    private static void FirstWave(CampaignFight fight) => fight.Until(() => WaveSpawner.ListWaveStartedSpawn.Count > 0, "the first wave comes");
}
