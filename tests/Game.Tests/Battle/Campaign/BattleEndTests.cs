using Game.Tests.Ads;

namespace Game.Tests.Battle.Campaign;

/// <summary>Tests how campaign battles are won, lost, interrupted and rewarded.</summary>
public sealed class BattleEndTests
{
    [Fact]
    public void Replaying_a_won_level_pays_less_than_the_first_win()
    {
        using var fight = new CampaignFight(level: 2);
        var row = CampaignLevelTable.GetRowByIdLog(2)!;
        Assert.True(InBattleDI.IsInBattle);
        fight.WinThrough();
        Assert.Equal((row.EasyReward, row.EasyReward), ((int)MoneyDI.Coin, fight.Battle.battleStatus.totalCoin));
        Assert.Equal((true, false, 2),
            (CampaignLevelDI.GetLevelCompleted(2, DifficultType.Easy), InBattleDI.IsInBattle, CampaignLevelDI.MaxLevelCompleted));

        // The gifts for the first win are shown before the player can leave the win popup.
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
        var guaranteed = (int)(row.EasyReward / 10f + (waves - 1) * 100);
        Assert.Equal(($"{guaranteed:#,##0}+", guaranteed + kills * 10), (promised, (int)(MoneyDI.Coin - coins)));
        fight.Host.Run(1);
        Assert.False(fight.Win.overlayBlockInteractive.Active);
        Assert.Empty(fight.Host.Errors);
    }

    [Fact]
    public void A_new_star_lands_before_the_rewards_cover_it()
    {
        using var fight = new CampaignFight(level: 2, difficult: DifficultType.Hard);
        CampaignLevelDI.SetLevelCompleted(2, DifficultType.Easy);
        CampaignLevelDI.SetLevelCompleted(2, DifficultType.Medium);
        fight.WinThrough();
        fight.Until(() => PopupRewardsReceivedManager.Instance.ViewAnim.IsOpen, "the rewards are shown");
        Assert.Contains(Sounds.Playing, x => x.Clip.Path == "Sound/UI/Star 3");
    }

    [Fact]
    public void A_boss_killed_by_a_drone_pays_its_full_reward()
    {
        using var fight = new CampaignFight(level: 4);
        // The highest VIP level adds bonuses to the boss's rewards.
        VipDI.PlusPoint(VipTable.Rows[^1].PointRequired);
        var drone = DroneSpawner.Instance.SpawnAndInstallOrResetDroneLifeTime("drone_1", fight.Ship.GetComponentManaged<DroneManager>()!)!;
        // Kills by a drone must count even if its last shots hit after the drone has been destroyed.
        drone.DestroyNow();
        var trophy = CampaignLevelTable.GetRowByIdLog(4)!;
        var before = GameItemDI.GetAmount(trophy.BossReward);
        fight.WinThrough(drone);
        Assert.Equal(1, fight.Battle.battleStatus.totalBossKilled);
        // Common enemies may drop a few more of these items.
        Assert.InRange(GameItemDI.GetAmount(trophy.BossReward) - before, trophy.BossRewardAmount, trophy.BossRewardAmount + 2);
        Assert.Equal((int)(trophy.EasyReward * VipDI.GetBenefitValue(VipBenefitLibrary.multi_coin_when_defeat_boss_first)), (int)MoneyDI.Coin);
        Assert.Equal(trophy.ListFirstWinReward.Where(x => x.id == GameItemIdCommon.gem).Sum(x => x.amount)
            + VipDI.GetBenefitValue(VipBenefitLibrary.gem_when_defeat_boss_first), MoneyDI.Gem);
    }

    [Fact]
    public void Helpers_stop_spawning_once_their_boss_is_dead()
    {
        using var fight = new CampaignFight(level: 4);
        fight.Until(() =>
        {
            fight.Kill(fight.Ship);
            return fight.Battle.battleStatus.totalBossKilled > 0;
        }, "the boss dies", seconds: 120f);
        fight.Until(() => fight.Battle.battleState == BattleState.Win, "the battle is won", seconds: 5f);
        Assert.Empty(fight.Host.Errors);
    }

    [Fact]
    public void A_battle_stays_won_if_the_ship_is_hit_afterwards()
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
        fight.HitShip();
        fight.Until(() => fight.Win.IsOpened, "the win popup opens");
        Assert.Equal((1, false, BattleState.Win), (wins, fight.Revive.IsWaitingDecide, fight.Battle.battleState));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Leaving_a_battle_right_after_the_last_hit_keeps_the_win(bool closesTheWindow)
    {
        using var fight = new CampaignFight(level: 2);
        // To leave with the pause menu's home button, open the menu before the battle is won. WinLevel simulates the last hit.
        if (!closesTheWindow) fight.Press(Input.BackKey);
        fight.Battle.WinLevel();
        fight.Host.Run(1);
        Assert.False(CampaignLevelDI.GetLevelCompleted(2, DifficultType.Easy));
        if (closesTheWindow) App.SendQuit();
        else fight.Pause.buttonHome.Click();
        Assert.True(CampaignLevelDI.GetLevelCompleted(2, DifficultType.Easy));
        Assert.Equal(CampaignLevelTable.GetRowByIdLog(2)!.EasyReward, (int)MoneyDI.Coin);
    }

    [Fact]
    public void Closing_the_window_in_the_win_popup_does_not_pay_the_reward_again()
    {
        using var fight = new CampaignFight(level: 2);
        fight.WinThrough();
        var coins = MoneyDI.Coin;
        App.SendQuit();
        Assert.Equal(coins, MoneyDI.Coin);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_battle_cannot_be_won_while_the_ship_is_destroyed(bool isRevived)
    {
        using var fight = new CampaignFight();
        fight.HitShip();
        fight.Until(() => fight.Revive.viewAnim.IsOpened, "the revive popup opens");
        fight.Battle.WinLevel();
        (isRevived ? fight.Revive.buttonReviveFree : fight.Revive.buttonClose).Click();
        fight.Until(() => isRevived ? fight.Win.IsOpened : fight.Lose.viewAnim.IsOpened, "the battle ends");
    }

    [Fact]
    public void Losing_an_extra_life_makes_the_ship_briefly_invulnerable()
    {
        using var fight = new CampaignFight(boosters: [GameItemIdCommon.life]);
        var (lost, dead) = (0, 0);
        fight.Host.Listen(GlobalStream.Battle.onShipLostLife, _ => lost++);
        fight.Host.Listen(GlobalStream.Battle.onShipDead, _ => dead++);
        Assert.Equal(2f, fight.Stats.GetValue(AttributeId.Life));
        var start = Time.Now;
        fight.HitShip();
        fight.Until(() => Time.Now - start > 2.9f, "the protection is almost over");
        fight.HitShip();
        Assert.Equal((1, 0, 1f), (lost, dead, fight.Stats.GetFillValue(AttributeId.Hp)));
        Assert.False(fight.Ship.Get<Collider>()!.Enabled);
        fight.Host.Run(0.3);
        Assert.True(fight.Ship.Get<Collider>()!.Enabled);
        fight.HitShip();
        Assert.Equal((1, 1, false), (lost, dead, fight.Ship.Active));
    }

    [Fact]
    public void The_ship_blinks_only_while_it_is_invulnerable()
    {
        using var fight = new CampaignFight(boosters: [GameItemIdCommon.life]);
        var sprites = fight.Ship.Require<ShipManager>().GetCurrentShipActive()!.GetAllInChildren<SpriteRenderer>();
        fight.HitShip();
        var hidden = 0;
        for (var frame = 0; frame < 300; frame++)
        {
            fight.Host.Frame();
            if (sprites.TrueForAll(x => x.Enabled)) continue;
            hidden++;
            Assert.False(fight.Ship.Get<Collider>()!.Enabled, $"The ship blinks {frame} frames after the hit, although it can be hit.");
        }
        Assert.InRange(hidden, 60, 120);
    }

    [Fact]
    public void The_ship_can_be_revived_five_times_plus_the_VIP_bonus()
    {
        using var fight = new CampaignFight();
        VipDI.PlusPoint(20);
        var vipBonus = VipDI.GetBenefitValueInt(VipBenefitLibrary.increase_revive);
        Assert.NotEqual(0, vipBonus);
        fight.Begin(1);
        for (var i = 1; i <= 5 + vipBonus; i++)
        {
            fight.HitShip();
            fight.Until(() => fight.Revive.viewAnim.IsOpened, "the revive popup opens");
            Assert.Equal(0f, Time.Scale);
            // The second of two simultaneous taps must have no effect.
            fight.Revive.buttonReviveFree.Click();
            fight.Revive.buttonClose.Click();
            // No enemy may hit the ship right after its protection has ended.
            fight.Host.Run(2.9);
            fight.Kill(fight.Ship);
            Bullet.DestroyAll(LayerLibrary.EnemyBulletMask);
            fight.Host.Run(0.3);
            Assert.Equal((i, 1f, true), (fight.Battle.battleStatus.TotalNumberRevive, Time.Scale, fight.Ship.ActiveInHierarchy));
        }
        var battleTime = fight.Battle.battleStatus.time;
        fight.HitShip();
        fight.Until(() => fight.Lose.viewAnim.IsOpened, "the battle is lost");
        // The time must include all lives, not only the last one.
        Assert.InRange(battleTime, 16, 30);
        Assert.False(InBattleDI.IsInBattle);
        Assert.Empty(fight.Host.Errors);
    }

    [Fact]
    public void The_sound_of_a_lost_ship_continues_while_the_revive_popup_pauses_the_battle()
    {
        using var fight = new CampaignFight();
        fight.HitShip();
        fight.Until(() => fight.Revive.viewAnim.IsOpened, "the revive popup opens");
        Assert.Contains(Sounds.Playing, x => x.Clip.Path.EndsWith("Ship Lost") && x.Channel.Gain > 0f);
    }

    [Fact]
    public void The_revive_countdown_is_paused_while_an_offer_to_buy_coins_is_open()
    {
        using var fight = new CampaignFight(level: 2);
        MoneyDI.Coin = 9999f;
        fight.HitShip();
        fight.Until(() => fight.Revive.viewAnim.IsOpened, "the revive popup opens");
        Assert.Equal((false, true, false, true), (fight.Revive.buttonReviveFree.Object.Active, fight.Revive.buttonReviveWithCoin.Object.Active,
            fight.Revive.buttonReviveWithGem.Object.Active, fight.Revive.buttonReviveWithAds.Object.Active));
        // A single long frame must not use up the countdown.
        fight.Host.Frame(6);
        fight.Host.Run(2.2);
        Assert.Equal("3", fight.Revive.textTimer.Text);
        fight.Revive.buttonReviveWithCoin.Click();
        fight.Host.Run(0.5);
        // An open offer to buy coins pauses the countdown, so close the offer.
        Scenes.Find<PopupAskGetMore>()?.listButtonClose[0].Click();
        fight.Host.Run(0.5);
        Assert.True(fight.Revive.IsWaitingDecide);
        Assert.Contains(fight.Revive.textTimer.Text, (string[])["2", "3"]);
        MoneyDI.Coin = 10000f;
        fight.Revive.buttonReviveWithCoin.Click();
        fight.Host.Run(0.5);
        Assert.Equal((1, 0f, 1f), (fight.Battle.battleStatus.numberReviveByCoin, MoneyDI.Coin, Time.Scale));

        // If the player does not respond to the revive offer in time, the battle is lost.
        fight.Host.Run(3);
        fight.HitShip();
        fight.Until(() => fight.Lose.viewAnim.IsOpened, "the battle is lost");
        Assert.Empty(fight.Host.Errors);
    }

    [Fact]
    public void The_lose_popup_is_given_the_energy_that_a_replay_costs()
    {
        using var fight = new CampaignFight(level: 41);
        ((CampaignModeManager)fight.Battle).LoseLevel();
        Assert.Equal(10, fight.Lose.energy);
    }

    [Fact]
    public void The_pause_popup_opens_when_the_player_presses_back_or_returns_from_another_window()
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
    }

    [Fact]
    public void A_pause_while_the_ship_explodes_delays_the_revive_popup()
    {
        using var fight = new CampaignFight();
        fight.HitShip();
        fight.Host.Run(0.3);
        fight.Press(Input.BackKey);
        fight.Host.Run(3);
        Assert.Equal((true, false), (fight.Pause.viewAnim.IsOpened, fight.Revive.IsWaitingDecide));
        fight.Pause.buttonResume.Click();
        fight.Until(() => fight.Revive.viewAnim.IsOpened, "the revive popup opens");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_pause_or_revive_time_runs_at_normal_speed_immediately(bool isRevive)
    {
        using var fight = new CampaignFight();
        if (isRevive) fight.HitShip();
        else fight.Battle.PauseGameWithUI();
        var popup = isRevive ? fight.Revive.viewAnim : fight.Pause.viewAnim;
        fight.Until(() => popup.IsOpened, "the popup opens");
        Assert.Equal(0f, Time.Scale);
        (isRevive ? fight.Revive.buttonReviveFree : fight.Pause.buttonResume).Click();
        fight.Host.Run(0.05);
        // The popup is still fading out.
        Assert.Equal((1f, 0.02f, false), (Time.Scale, Time.PhysicsStep, popup.IsClosed));
    }

    [Fact]
    public void A_ship_destroyed_in_slow_motion_returns_at_normal_speed_visible_and_vulnerable()
    {
        using var fight = new CampaignFight();
        Touch(TouchPhase.Began);
        fight.Ship.GetComponentManaged<SlowTimeWhenTouchUp>()!.StartBoost();
        Touch(TouchPhase.Ended);
        Assert.Equal(0.2f, Time.Scale);

        fight.HitShip();
        fight.Until(() => fight.Revive.viewAnim.IsOpened, "the revive popup opens");
        fight.Revive.buttonReviveFree.Click();
        fight.Host.Run(0.5);
        fight.Battle.PauseGameWithUI();
        fight.Host.Run(5);
        fight.Pause.buttonResume.Click();
        // By now, the hit stop of the ship's explosion is over.
        var start = Time.Now;
        fight.Host.Run(1);
        Assert.Equal(1f, Time.Now - start, 0.01f);
        fight.Host.Run(1.7);
        Assert.True(fight.Ship.Get<Collider>()!.Enabled);
        Assert.All(fight.Ship.Require<ShipManager>().GetCurrentShipActive()!.GetAllInChildren<Renderer>(), x => Assert.True(x.Enabled, x.Name));

        void Touch(TouchPhase phase)
        {
            Input.FeedTouch(0, phase, new Vector2(360f, 300f));
            fight.Host.Frame();
        }
    }

    [Fact]
    public void The_back_key_leaves_a_lost_battle_but_does_not_close_the_revive_popup()
    {
        using var fight = new CampaignFight();
        fight.HitShip();
        fight.Until(() => fight.Revive.viewAnim.IsOpen, "the revive popup opens");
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
    [InlineData(DifficultType.Easy, 1f)]
    [InlineData(DifficultType.Medium, 2f)]
    [InlineData(DifficultType.Hard, 4f)]
    public void Enemies_have_more_hit_points_on_higher_difficulties(DifficultType difficult, float factor)
    {
        using var fight = new CampaignFight(difficult: difficult);
        EnemyInfo? enemy = null;
        fight.Host.Listen(GlobalStream.Battle.onEnemySpawn, x => enemy ??= x.Get<EnemyInfo>());
        fight.Until(() => enemy is not null, "an enemy spawns");
        Assert.Equal(enemy!.statData!.hp * factor, enemy.enemyAttribute.ListAttribute.GetFillValue(AttributeId.Hp), 0.01f);
        // Only kills by the ship count.
        enemy.Object.Require<EnemyDead>().Dead(null);
        Assert.Equal(0, fight.Battle.battleStatus.totalEnemyKilled);
    }

    [Fact]
    public void The_player_can_leave_a_battle_even_if_an_ad_never_responds()
    {
        using var fight = new CampaignFight();
        var (network, exits) = (new ScriptedAds { serviceId = "net" }, new List<string>());
        ScriptedAds.Join(fight.Host, network);
        BattleExits.prepare = (mode, level) => exits.Add($"{mode} {level}");
        CampaignLevelDI.MaxLevelCompleted = 11;
        // An ad is due only after every second battle, so enter two.
        GlobalStream.Battle.onEnterGameMode.Emit(GameModeType.Campaign);
        GlobalStream.Battle.onEnterGameMode.Emit(GameModeType.Campaign);
        fight.Press(Input.BackKey);
        fight.Pause.buttonReplay.Click();
        // A second tap must not extend the wait for the ad network.
        fight.Pause.buttonReplay.Click();
        fight.Battle.ResumeGame();
        fight.Host.Run(9);
        Assert.Equal((0f, 0), (Time.Scale, exits.Count));
        // The exit waits at most 10 seconds for the ad network, and 9 have passed.
        fight.Host.Run(1.1);
        Assert.Equal(["Campaign 1"], exits);
        fight.Pause.buttonReplay.Click();
        Assert.Equal(["Campaign 1", "Campaign 1"], exits);
    }

    [Fact]
    public void Tapping_replay_twice_shows_only_one_ad()
    {
        using var fight = new CampaignFight();
        var (network, exitCount) = (new ScriptedAds { serviceId = "net" }, 0);
        ScriptedAds.Join(fight.Host, network);
        BattleExits.prepare = (_, _) => exitCount++;
        CampaignLevelDI.MaxLevelCompleted = 11;
        GlobalStream.Battle.onEnterGameMode.Emit(GameModeType.Campaign);
        GlobalStream.Battle.onEnterGameMode.Emit(GameModeType.Campaign);
        fight.Press(Input.BackKey);
        fight.Pause.buttonReplay.Click();
        fight.Pause.buttonReplay.Click();
        fight.Host.Run(1);
        Assert.Equal(("show", 0), (network.Calls[^1], exitCount));
        network.Answer(fight.Host, "open, 5, close, 40");
        Assert.Equal((1, 1), (exitCount, network.Calls.Count(x => x == "show")));
    }
}
