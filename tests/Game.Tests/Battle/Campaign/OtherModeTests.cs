using Vantoria.Content.Bosses;
using Vantoria.Gallery;
using Vantoria.Missions;

namespace Game.Tests.Battle.Campaign;

/// <summary>Tests how boss mode, endless mode and trial mode (<see cref="TryModeManager"/>) differ from the campaign.</summary>
public sealed class OtherModeTests
{
    [Fact]
    public void Replaying_a_boss_battle_pays_less_than_the_first_win()
    {
        using var fight = CampaignFight.ForOtherMode();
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
            WaitForFirstWave(fight);
            fight.Host.Run(4);
            var boss = WaveSpawner.ListWaveStartedSpawn[0].GetBossInWave()!;
            Assert.Equal(boss.Require<EnemyInfo>().statData!.hp * 1.2f, boss.Require<ObjectAttribute>().ListAttribute.GetValue(AttributeId.Hp), 1f);
            Assert.Equal((0, 1, true), (fight.Battle.GetCurrentWaveIndex(), fight.Battle.GetTotalWave(), fight.Pause.buttonReplay.Interactable));
            fight.WinThrough();
            Assert.Equal(after, ((int)MoneyDI.Coin, (int)MoneyDI.Gem, (int)GameItemDI.GetAmount("fragment")));
        }
        // The gun level must never fall before it has reached its maximum.
        Assert.Equal(levels.Distinct().Order(), levels.Take(levels.Distinct().Count()));
        Assert.True(BossModeDI.GetBossModeLevelSgData(3).mediumCompleted);
        Assert.Empty(fight.Host.Errors);
    }

    [Fact]
    public void A_boss_battle_counts_as_won_if_the_template_of_the_boss_is_missing()
    {
        using var fight = CampaignFight.ForOtherMode();
        BossModeTable.InitTable(
            [new() { Level = 1, BossId = "boss_99", WaveTemplateName = "boss_99", RewardEasyJson = """{"id": "gem", "amount": 1}""" }]);
        fight.Enter("BossMode");
        fight.Until(() => fight.Win.IsOpened, "the battle ends");
    }

    [Fact]
    public void Completing_a_stage_of_endless_mode_unlocks_only_the_next_stage()
    {
        using var fight = CampaignFight.ForOtherMode(seed: 4);
        GlobalVariable.endlessStageSelected = EndlessModeDI.CurrentStage = 2;
        fight.Enter("EndlessMode");
        var battle = (EndlessModeManager)fight.Battle;
        Assert.Equal(10, battle.GetTotalWave());
        Assert.Equal(7, battle.listCampaignWaveRow!.Count);
        Assert.All(battle.listCampaignWaveRow, row => Assert.InRange(row.Level, 7, 12));
        Assert.DoesNotContain(battle.listCampaignWaveRow, row => BossLevels.HasBoss(row.Level) && row == CampaignBattleTable.GetListRowById(row.Level)[^1]);

        WaitForFirstWave(fight);
        Assert.Equal(3f, fight.Stats.GetValue(AttributeId.Life));
        fight.Stats.SetFillValue(AttributeId.BulletLevel, 5f);
        fight.Ship.GetComponentManaged<SuperPower>()!.StartBoost();
        fight.HitShip();
        Assert.Equal((2f, 3f), (fight.Stats.GetValue(AttributeId.Life), fight.Stats.GetAttribute(AttributeId.BulletLevel)!.RawFillValue));

        fight.WinThrough();
        var status = battle.battleStatus;
        Assert.Equal(2, status.totalBossKilled);
        Assert.Equal(status.totalEnemyKilled * 20 + 2 * 1000 + 10 * 200, (int)MoneyDI.Coin);
        Assert.Equal((3, 0), (EndlessModeDI.CurrentStage, EndlessModeDI.CompletedToWave));

        // Replaying an old stage gives its reward again, but does not advance the player to another stage.
        var reward = EndlessStageTable.GetReward(2)!;
        var amountBefore = GameItemDI.GetAmount(reward.id);
        fight.Enter("EndlessMode");
        fight.WinThrough();
        Assert.Equal((3, 0, amountBefore + reward.amount),
            (EndlessModeDI.CurrentStage, EndlessModeDI.CompletedToWave, GameItemDI.GetAmount(reward.id)));
        Assert.Empty(fight.Host.Errors);
    }

    [Theory]
    [InlineData("BossMode")]
    [InlineData("EndlessMode")]
    [InlineData("Tutorial")]
    public void The_first_battle_after_each_start_of_the_game_takes_place_under_a_different_sky(string scene)
    {
        var skies = new HashSet<string>();
        for (var seed = 1; seed <= 5; seed++)
        {
            using var fight = CampaignFight.ForOtherMode(seed);
            Scenes.Load(scene);
            fight.Host.Frame();
            skies.Add(Scenes.Find<MeshBackground>()!.background!.Name);
        }
        Assert.True(skies.Count > 1);
    }

    [Fact]
    public void The_last_boss_of_an_endless_stage_has_other_hit_points_than_the_one_in_the_middle()
    {
        using var fight = CampaignFight.ForOtherMode();
        GlobalVariable.endlessStageSelected = 2;
        Assert.Equal(NonCampaignBosses.HpInEndless(2, isLast: false), GetBossHp(5));
        Assert.Equal(NonCampaignBosses.HpInEndless(2, isLast: true), GetBossHp(10));

        static float GetBossHp(int wave) => EndlessWaveBossTable.GetRowById(2, wave)!.WaveTemplate!.Build().Require<WaveSpawner>()
            .GetBossInWave()!.Require<ObjectDamageable>().MaxHp;
    }

    [Fact]
    public void A_lost_endless_battle_pays_the_coins_earned_so_far()
    {
        using var fight = CampaignFight.ForOtherMode();
        GlobalVariable.endlessStageSelected = 1;
        fight.Enter("EndlessMode");
        var battle = (EndlessModeManager)fight.Battle;
        fight.Until(() =>
        {
            fight.Kill(fight.Ship);
            return battle.battleStatus.totalEnemyKilled > 0;
        }, "an enemy dies");
        battle.LoseLevel();
        fight.Until(() => fight.Lose.viewAnim.IsOpened, "the battle is lost");
        Assert.True(MoneyDI.Coin > 0f);
        Assert.Equal(battle.battleStatus.totalCoin, (int)MoneyDI.Coin);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_endless_stage_cannot_be_completed_while_the_ship_is_destroyed(bool isRevived)
    {
        using var fight = CampaignFight.ForOtherMode();
        EndlessStageTable.InitTable([new() { Stage = 1, TotalWave = 1, MinCampaignLevel = 1, MaxCampaignLevel = 1 }]);
        EndlessWaveBossTable.InitTable([]);
        GlobalVariable.endlessStageSelected = 1;
        fight.Enter("EndlessMode");
        WaitForFirstWave(fight);
        fight.Stats.SetBaseValueRootForce(AttributeId.Life, 1f);
        fight.HitShip();
        Scenes.Find<WaveEnder>()!.EndWave();
        fight.Until(() => fight.Revive.viewAnim.IsOpened, "the revive popup opens");
        Assert.Equal(0, EndlessModeDI.CompletedToWave);
        if (isRevived) MoneyDI.PlusCoin(100000f, "test", "revive");
        (isRevived ? fight.Revive.buttonReviveWithCoin : fight.Revive.buttonClose).Click();
        fight.Until(() => fight.Battle.battleState == (isRevived ? BattleState.Win : BattleState.Lose), "the battle is decided");
        Assert.Equal(isRevived ? 1 : 0, EndlessModeDI.CompletedToWave);
    }

    [Theory]
    [InlineData(TryModeType.Ship, "ship_7", 11f)]
    [InlineData(TryModeType.Drone, "drone_3", 5f)]
    public void A_destroyed_ship_returns_automatically_in_trial_mode(TryModeType type, string id, float bulletLevel)
    {
        using var fight = CampaignFight.ForOtherMode();
        CampaignLevelDI.SetLevelCompleted(10, DifficultType.Easy);
        SpecialMissionDI.StartIfDue();
        (TryModeType, string)? back = null;
        BattleExits.leaveTry = (what, whose) => back = (what, whose);
        if (type == TryModeType.Ship) TryModeManager.TryShip(id);
        else TryModeManager.TryDrone(id);
        fight.Until(() => Scenes.Current.Name == TryModeManager.SceneName, "the scene loads");
        // The gauge must have its final length before the ship arrives.
        Assert.Equal(11f, Scenes.Find<ShipBulletLevelUI>()!.progressor.Max);
        WaitForFirstWave(fight);
        Assert.Equal((7, bulletLevel), (fight.Battle.GetTotalWave(), fight.Stats.GetFillValue(AttributeId.BulletLevel)));
        if (type == TryModeType.Ship) Assert.Null(DropItemManager.Instance!.DropShip("ship_1", default));
        else
            Assert.Equal(10f,
                fight.Ship.Require<DroneManager>().GetDroneInstalled(id)!.Require<ObjectAttribute>().ListAttribute
                    .GetFillValue(AttributeId.BulletLevel));

        fight.HitShip();
        Assert.False(fight.Ship.Active);
        fight.Host.Run(1.7);
        Assert.True(fight.Ship.Active);

        fight.WinThrough();
        Assert.Equal((100f, false), (MoneyDI.Coin, InBattleDI.IsInBattle));
        // Trial mode does not show the progress of the special mission.
        Assert.True(SpecialMissionDI.IsMissionStarted);
        Assert.Empty(Scenes.FindAll<SpecialMissionProgressDisplayer>());
        fight.Win.buttonHome.Click();
        Assert.Equal((type, id), back);
        Assert.Empty(fight.Host.Errors);
    }

    [Theory]
    [InlineData("ship_1", 1)]
    [InlineData("ship_10", 30)]
    public void An_average_player_beats_the_first_boss_of_trial_mode_in_5_to_12_seconds(string ship, int power)
    {
        // The waves before the boss are random, and so is what the ship picks up there.
        var seconds = Enumerable.Range(1, 5).Select(seed => MeasureFirstTrialBoss(ship, power, seed)).Order().ToList();
        Assert.InRange(seconds[2], 5f, 12f);
    }

    [Fact]
    public void In_trial_mode_a_pickup_that_calls_the_drone_again_drops_once_the_drone_has_left()
    {
        using var fight = CampaignFight.ForOtherMode();
        TryModeManager.TryDrone("drone_3");
        fight.Until(() => Scenes.Current.Name == TryModeManager.SceneName, "the scene loads");
        WaitForFirstWave(fight);
        var drones = fight.Ship.GetComponentManaged<DroneManager>()!;
        fight.Until(() =>
        {
            fight.Kill(fight.Ship);
            return Scenes.Find<CallDroneItem>() is not null;
        }, "the pickup drops");
        Assert.False(drones.IsInstalledDroneWithId("drone_3"));
    }

    private static void WaitForFirstWave(CampaignFight fight) =>
        fight.Until(() => WaveSpawner.ListWaveStartedSpawn.Count > 0, "the first wave comes");

    /// <summary>Returns the seconds from the first hit on the first boss of trial mode to its death.</summary>
    private static float MeasureFirstTrialBoss(string ship, int power, int seed)
    {
        using var fight = CampaignFight.ForOtherMode(seed);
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
        }, "the boss dies", seconds: 40f);
        return hits[^1] - hits[0];
    }
}
