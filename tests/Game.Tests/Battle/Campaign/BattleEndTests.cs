using Game.Tests.Ads;
using Nimbrel.ToastSystem;
using Vantoria.Content.Pickups;

namespace Game.Tests.Battle.Campaign;

/// <summary>How a campaign battle is won, lost, interrupted and paid for.</summary>
public sealed class BattleEndTests
{
    [Fact]
    public void The_first_win_pays_in_full_and_every_further_one_for_the_fight()
    {
        using var fight = new CampaignFight(level: 2);
        var row = CampaignLevelTable.GetRowByIdLog(2)!;
        Assert.True(InBattleDI.IsInBattle);
        fight.WinThrough();
        Assert.Equal((row.EasyReward, row.EasyReward), ((int)MoneyDI.Coin, fight.Battle.battleStatus.totalCoin));
        Assert.Equal((true, false, 2), (CampaignLevelDI.GetLevelCompleted(2, DifficultType.Easy), InBattleDI.IsInBattle, CampaignLevelDI.MaxLevelCompleted));

        // The gifts of the first win stand before the way on.
        var gifts = PopupRewardsReceivedManager.Instance;
        fight.Until(() => gifts.ViewAnim.IsOpened, "the gifts are shown");
        Assert.Equal(row.ListFirstWinReward.Sum(x => x.amount), gifts.Object.GetAllInChildren<RewardItemUI>().Sum(x => x.amount));
        Assert.All(row.ListFirstWinReward, x => Assert.Equal(x.amount, GameItemDI.GetAmount(x.id)));
        Assert.True(fight.Win.overlayBlockInteractive.Active);
        gifts.ViewAnim.Close();
        fight.Until(() => !fight.Win.overlayBlockInteractive.Active, "the buttons can be used");

        var coins = MoneyDI.Coin;
        var promised = PopupPreCampaignBattleManager.ShowForLevel(2).textCoinReward.Text;
        fight.Begin(2);
        fight.WinThrough();
        var (waves, kills) = (fight.Battle.GetTotalWave(), fight.Battle.battleStatus.totalEnemyKilled);
        var sure = (int)(row.EasyReward / 10f + (waves - 1) * 100);
        Assert.Equal(($"{sure:#,##0}+", sure + kills * 10), (promised, (int)(MoneyDI.Coin - coins)));
        fight.Host.Run(1);
        Assert.False(fight.Win.overlayBlockInteractive.Active);
        Assert.Empty(fight.Host.Errors);
    }

    [Fact]
    public void A_boss_whom_a_drone_fells_pays_as_promised()
    {
        using var fight = new CampaignFight(level: 4);
        // Nobody is promised more than the highest VIP.
        VipDI.PlusPoint(VipTable.Rows[^1].PointRequired);
        var drone = DroneSpawner.Instance.SpawnAndInstallOrResetDroneLifeTime("drone_1", fight.Ship.GetComponentManaged<DroneManager>()!)!;
        // Its last shots land when it is gone.
        drone.DestroyNow();
        var trophy = CampaignLevelTable.GetRowByIdLog(4)!;
        var had = GameItemDI.GetAmount(trophy.BossReward);
        fight.WinThrough(drone);
        Assert.Equal((1, trophy.BossRewardAmount), (fight.Battle.battleStatus.totalBossKilled, (int)(GameItemDI.GetAmount(trophy.BossReward) - had)));
        Assert.Equal((int)(trophy.EasyReward * VipDI.GetBenefitValue(VipBenefitLibrary.multi_coin_when_defeat_boss_first)), (int)MoneyDI.Coin);
        Assert.Equal(trophy.ListFirstWinReward.Where(x => x.id == GameItemIdCommon.gem).Sum(x => x.amount)
            + VipDI.GetBenefitValue(VipBenefitLibrary.gem_when_defeat_boss_first), MoneyDI.Gem);
    }

    [Fact]
    public void Nothing_takes_a_win_away()
    {
        using var fight = new CampaignFight();
        var wins = 0;
        fight.Host.Listen(GlobalStream.Battle.onWinCampaignLevel, _ => wins++);
        for (var i = 0; i < 400 && fight.Battle.battleState != BattleState.Win; i++)
        {
            fight.Kill(fight.Ship);
            fight.Host.Run(0.5);
        }
        fight.Host.Frame();
        fight.Strike();
        fight.Until(() => fight.Win.IsOpened, "the win popup opens");
        Assert.Equal((1, false, BattleState.Win), (wins, fight.Revive.IsWaitingDecide, fight.Battle.battleState));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_goes_right_after_the_last_hit_keeps_his_win(bool closesTheWindow)
    {
        using var fight = new CampaignFight(level: 2);
        // The pause comes in the very moment of the hit.
        if (!closesTheWindow) fight.Press(Input.BackKey);
        fight.Battle.WinLevel();
        fight.Host.Run(1);
        Assert.False(CampaignLevelDI.GetLevelCompleted(2, DifficultType.Easy));
        if (closesTheWindow) App.SendQuit();
        else fight.Pause.buttonHome.Click();
        Assert.True(CampaignLevelDI.GetLevelCompleted(2, DifficultType.Easy));
        Assert.Equal(CampaignLevelTable.GetRowByIdLog(2)!.EasyReward, (int)MoneyDI.Coin);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_still_in_the_sky_comes_to_the_winner_once(bool closesTheWindow)
    {
        using var fight = new CampaignFight(level: 2);
        fight.Until(() => WaveSpawner.ListWaveStartedSpawn.Count > 0, "the first wave comes");
        SpecialMissionDI.ResetMission();
        SpecialMissionItem EggAt(float x, float y) => EventItems.SpecialMission.Create(new Vector2(x, y));
        var (high, sunk) = (EggAt(-2.5f, 6f), EggAt(0f, -7f));
        var stone = EventItems.EvolutionStone.Create(new Vector2(2.5f, -6f));
        stone.SetId("evolution_stone_3");
        fight.Battle.WinLevel();
        if (closesTheWindow) App.SendQuit();
        else fight.Host.Run(2);
        Assert.Equal((1, 1f), (SpecialMissionDI.Progress, GameItemDI.GetAmount("evolution_stone_3")));
        fight.Until(() => fight.Win.IsOpened, "the win popup opens");
        App.SendQuit();
        Assert.Equal((1, 1f, CampaignLevelTable.GetRowByIdLog(2)!.EasyReward),
            (SpecialMissionDI.Progress, GameItemDI.GetAmount("evolution_stone_3"), (int)MoneyDI.Coin));
        Assert.Equal((false, false, true), (high.IsAlive(), stone.IsAlive(), sunk.IsAlive()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_last_wave_that_ends_beside_the_wreck_is_won_only_by_whoever_flies_on(bool fliesOn)
    {
        using var fight = new CampaignFight();
        fight.Strike();
        fight.Until(() => fight.Revive.viewAnim.IsOpened, "the question is asked");
        fight.Battle.WinLevel();
        (fliesOn ? fight.Revive.buttonReviveFree : fight.Revive.buttonClose).Click();
        fight.Until(() => fliesOn ? fight.Win.IsOpened : fight.Lose.viewAnim.IsOpened, "the battle ends");
    }

    [Fact]
    public void A_life_more_goes_first_and_leaves_the_ship_safe_for_a_moment()
    {
        using var fight = new CampaignFight(boosters: [GameItemIdCommon.life]);
        var (lost, dead) = (0, 0);
        fight.Host.Listen(GlobalStream.Battle.onShipLostLife, _ => lost++);
        fight.Host.Listen(GlobalStream.Battle.onShipDead, _ => dead++);
        Assert.Equal(2f, fight.Stats.GetValue(AttributeId.Life));
        fight.Strike();
        fight.Host.Run(2.9);
        fight.Strike();
        Assert.Equal((1, 0, 1f), (lost, dead, fight.Stats.GetFillValue(AttributeId.Hp)));
        Assert.False(fight.Ship.Get<Collider>()!.Enabled);
        fight.Host.Run(0.3);
        Assert.True(fight.Ship.Get<Collider>()!.Enabled);
        fight.Strike();
        Assert.Equal((1, 1, false), (lost, dead, fight.Ship.Active));
    }

    [Fact]
    public void A_ship_that_can_be_hit_is_seen()
    {
        using var fight = new CampaignFight(boosters: [GameItemIdCommon.life]);
        var pictures = fight.Ship.Require<ShipManager>().GetCurrentShipActive()!.GetAllInChildren<SpriteRenderer>();
        fight.Strike();
        var hidden = 0;
        for (var frame = 0; frame < 300; frame++)
        {
            fight.Host.Frame();
            if (pictures.TrueForAll(x => x.Enabled)) continue;
            hidden++;
            Assert.False(fight.Ship.Get<Collider>()!.Enabled, $"It blinks {frame} frames after the hit.");
        }
        Assert.InRange(hidden, 60, 120);
    }

    [Fact]
    public void The_ship_comes_back_five_times_and_a_VIPs_as_often_more_as_promised()
    {
        using var fight = new CampaignFight();
        VipDI.PlusPoint(20);
        var more = VipDI.GetBenefitValueInt(VipBenefitLibrary.increase_revive);
        Assert.NotEqual(0, more);
        fight.Begin(1);
        for (var i = 1; i <= 5 + more; i++)
        {
            fight.Strike();
            fight.Until(() => fight.Revive.viewAnim.IsOpened, "the question is asked");
            Assert.Equal(0f, Time.Scale);
            // Two taps at once are one.
            fight.Revive.buttonReviveFree.Click();
            fight.Revive.buttonClose.Click();
            fight.Host.Run(3.2);
            Assert.Equal((i, 1f, true), (fight.Battle.battleStatus.TotalNumberRevive, Time.Scale, fight.Ship.ActiveInHierarchy));
        }
        var before = fight.Battle.battleStatus.time;
        fight.Strike();
        fight.Until(() => fight.Lose.viewAnim.IsOpened, "the battle is lost");
        // The battle's clock went on after each death.
        Assert.InRange(before, 16, 30);
        Assert.False(InBattleDI.IsInBattle);
        Assert.Empty(fight.Host.Errors);
    }

    [Fact]
    public void Who_cannot_pay_for_a_revive_keeps_the_time_that_was_left()
    {
        using var fight = new CampaignFight(level: 2);
        MoneyDI.Coin = 9999f;
        fight.Strike();
        fight.Until(() => fight.Revive.viewAnim.IsOpened, "the question is asked");
        Assert.Equal((false, true, false, true), (fight.Revive.buttonReviveFree.Object.Active, fight.Revive.buttonReviveWithCoin.Object.Active,
            fight.Revive.buttonReviveWithGem.Object.Active, fight.Revive.buttonReviveWithAds.Object.Active));
        // What he could pay with stands above the question, and a machine that stands still does not answer it.
        Assert.True(MainTopBarManager.Instance!.viewAnim.IsOpen);
        fight.Host.Frame(6);
        fight.Host.Run(2.2);
        Assert.Equal("3", fight.Revive.textTimer.Text);
        ToastMultiple.Show("No ads");
        Assert.True(Scenes.Find<ToastView>()!.Object.Rect!.OnScreen.Y < fight.Revive.buttonReviveWithCoin.Object.Rect!.OnScreen.Y, "The message hides the question.");
        fight.Revive.buttonReviveWithCoin.Click();
        fight.Host.Run(0.5);
        // Where there is a shop, it is offered first, and the countdown waits.
        Scenes.Find<PopupAskGetMore>()?.listButtonClose[0].Click();
        fight.Host.Run(0.5);
        Assert.True(fight.Revive.IsWaitingDecide);
        Assert.Contains(fight.Revive.textTimer.Text, (string[])["2", "3"]);
        MoneyDI.Coin = 10000f;
        fight.Revive.buttonReviveWithCoin.Click();
        fight.Host.Run(0.5);
        Assert.Equal((1, 0f, 1f, true), (fight.Battle.battleStatus.numberReviveByCoin, MoneyDI.Coin, Time.Scale, MainTopBarManager.Instance!.viewAnim.IsClosed));

        // Nobody answers: the ship stays lost.
        fight.Host.Run(3);
        fight.Strike();
        fight.Until(() => fight.Lose.viewAnim.IsOpened, "the battle is lost");
        Assert.Empty(fight.Host.Errors);
    }

    [Fact]
    public void Defeat_names_the_price_of_another_try()
    {
        using var fight = new CampaignFight(level: 41);
        ((CampaignModeManager)fight.Battle).LoseLevel();
        Assert.EndsWith($" {CampaignLevelDI.GetEnergyOfLevel(41)}", fight.Lose.textEnergy.textComponent.Text);
        Assert.NotEqual(CampaignLevelDI.GetEnergyOfLevel(1), CampaignLevelDI.GetEnergyOfLevel(41));
    }

    [Fact]
    public void The_back_key_and_a_regained_focus_pause()
    {
        using var fight = new CampaignFight();
        fight.Press(Input.BackKey);
        Assert.Equal(0f, Time.Scale);
        fight.Host.Run(0.5);
        fight.Press(Input.BackKey);
        fight.Host.Run(0.5);
        Assert.Equal((1f, true), (Time.Scale, fight.Pause.viewAnim.IsClosed));

        App.SetFocus(false);
        fight.Host.Frame();
        Assert.Equal(1f, Time.Scale);
        App.SetFocus(true);
        fight.Host.Frame();
        Assert.Equal((0f, true), (Time.Scale, fight.Pause.viewAnim.IsOpened));
        fight.Pause.buttonResume.Click();
        Assert.Equal(1f, Time.Scale);
    }

    [Fact]
    public void The_back_key_never_loses_a_battle_and_leaves_a_lost_one()
    {
        using var fight = new CampaignFight();
        fight.Strike();
        fight.Press(Input.BackKey);
        fight.Until(() => fight.Revive.viewAnim.IsOpen, "the question is asked");
        fight.Press(Input.BackKey);
        fight.Host.Run(1);
        fight.Press(Input.BackKey);
        Assert.Equal((true, true), (fight.Revive.IsWaitingDecide, fight.Pause.viewAnim.IsClosed));
        fight.Revive.buttonClose.Click();
        fight.Until(() => fight.Lose.viewAnim.IsOpened, "the battle is lost");
        var home = 0;
        fight.Lose.returnToMainMenu = () => home++;
        fight.Press(Input.BackKey);
        Assert.Equal(1, home);
    }

    [Theory]
    [InlineData(DifficultType.Easy)]
    [InlineData(DifficultType.Medium)]
    [InlineData(DifficultType.Hard)]
    public void Enemies_take_more_when_the_battle_is_harder(DifficultType difficult)
    {
        using var fight = new CampaignFight(difficult: difficult);
        var level = CampaignBattleTable.GetListRowById(GlobalVariable.campaignLevelSelected)[0];
        var times = difficult switch { DifficultType.Medium => level.Medium, DifficultType.Hard => level.Hard, _ => 1f };
        Assert.True(difficult == DifficultType.Easy || times > 1f);
        EnemyInfo? enemy = null;
        fight.Host.Listen(GlobalStream.Battle.onEnemySpawn, x => enemy ??= x.Get<EnemyInfo>());
        fight.Until(() => enemy is not null, "somebody comes");
        Assert.Equal(enemy!.statData!.hp * times, enemy.enemyAttribute.ListAttribute.GetFillValue(AttributeId.Hp), 0.01f);
        // Only what the ship and its drones fell counts.
        enemy.Object.Require<EnemyDead>().Dead(null);
        Assert.Equal(0, fight.Battle.battleStatus.totalEnemyKilled);
    }

    [Fact]
    public void Each_way_out_waits_for_its_ad_and_no_longer()
    {
        using var fight = new CampaignFight();
        var (network, went) = (new ScriptedAds { serviceId = "net" }, new List<string>());
        ScriptedAds.Join(fight.Host, network);
        BattleExits.prepare = (mode, level) => went.Add($"{mode} {level}");
        CampaignLevelDI.MaxLevelCompleted = 4;
        // The second battle, by the rules that a new game has.
        GlobalStream.Battle.onEnterGameMode.Emit(GameModeType.Campaign);
        GlobalStream.Battle.onEnterGameMode.Emit(GameModeType.Campaign);
        fight.Press(Input.BackKey);
        fight.Pause.buttonReplay.Click();
        fight.Pause.buttonReplay.Click();
        fight.Battle.ResumeGame();
        fight.Host.Run(9);
        Assert.Equal((0f, 0), (Time.Scale, went.Count));
        // The network has forgotten its ad.
        fight.Host.Run(1.1);
        Assert.Equal(["Campaign 1"], went);
        fight.Pause.buttonReplay.Click();
        Assert.Equal(["Campaign 1", "Campaign 1"], went);
    }

    [Fact]
    public void Who_looks_at_a_replay_and_comes_back_sees_one_ad_a_battle()
    {
        using var fight = new CampaignFight();
        var (network, went) = (new ScriptedAds { serviceId = "net" }, 0);
        ScriptedAds.Join(fight.Host, network);
        BattleExits.prepare = (_, _) => went++;
        CampaignLevelDI.MaxLevelCompleted = 4;
        GlobalStream.Battle.onEnterGameMode.Emit(GameModeType.Campaign);
        GlobalStream.Battle.onEnterGameMode.Emit(GameModeType.Campaign);
        fight.Press(Input.BackKey);
        fight.Pause.buttonReplay.Click();
        fight.Host.Run(1);
        Assert.Equal(("show", 0), (network.Calls[^1], went));
        network.Answer(fight.Host, "open, 5, close, 40");
        Assert.Equal(1, went);
        fight.Pause.buttonReplay.Click();
        Assert.Equal((2, 1), (went, network.Calls.Count(x => x == "show")));
    }
}
