using Nimbrel.LocalizationSystem;
using Nimbrel.UI;
using Vantoria.Content.Effects;
using Vantoria.Content.UI;
using Vantoria.Missions;

namespace Game.Tests.UI;

/// <summary>Tests the displays and popups that are shown during a battle.</summary>
public sealed class BattleScreenTests : IDisposable, IWaveInfoProvider
{
    private readonly Host host = new Host().StartGame();

    public BattleScreenTests()
    {
        LocalizationManager.SetLanguage("en");
        foreach (var root in new BattleScreen().Build(this)) host.Add(root);
        host.Frame();
    }

    public void Dispose() => host.Dispose();

    public int GetCurrentWaveIndex() => 2;

    public int GetTotalWave() => 10;

    private static T Find<T>() where T : class => Scenes.Find<T>(includeInactive: true)!;

    private static SceneObject BossPart(float hp) =>
        new("part") { new ObjectAttribute { id = "part", listAttributeNormal = new(new Attribute(AttributeId.Hp, hp) { FillValue = hp }) } };

    private WaveSpawner StartWave(params List<SceneObject> placed)
    {
        var spawner = new WaveSpawnerOfTemplate { delayStartSpawn = 100f, listAdditionalEnemy = placed };
        host.Add(new SceneObject("wave") { spawner }.With([.. placed]));
        host.Frame();
        return spawner;
    }

    [Fact]
    public void Boss_waves_show_a_warning_instead_of_the_wave_number()
    {
        StartWave();
        Assert.Equal((true, "Wave 3/10", false),
            (Find<TextWaveView>().Object.Active, Find<TextWaveView>().textWave.Text, Find<BossWarningUI>().Object.Active));
        host.Run(2.2);
        Assert.False(Find<TextWaveView>().Object.Active);

        StartWave(new SceneObject("boss_4", tag: TagLibrary.Boss) { BossPart(100f), BossPart(300f) });
        Assert.Equal((false, true), (Find<TextWaveView>().Object.Active, Find<BossWarningUI>().Object.Active));
        Assert.Equal(("Cranky Crane", "Cranky Crane"), (Find<BossWarningUI>().textName.Text, Find<BossHpBarUI>().textName.Text));
        host.Run(4);
        Assert.False(Find<BossWarningUI>().Object.Active);
    }

    [Fact]
    public void Enemy_bullets_cover_the_battle_UI_except_for_the_lives_and_the_boss_health_bar()
    {
        static bool IsBelow(int order, Component x) =>
            x.Object.GetInParents<Canvas>() is { } canvas && canvas.Order < order
            && (canvas.Object.Parent?.GetInParents<Canvas>() ?? canvas).Space == CanvasSpace.Camera;
        var (items, boss) = (Find<ShipUI_UseableItemManager>(), Find<BossWarningUI>());
        Component[] high = [boss, Find<TextWaveView>(), Find<ButtonPauseInGame>().buttonPause];
        Component[] low =
            [items.buttonBoom, items.buttonShield, Find<ShipBulletLevelUI>(), Find<SlowTimeUI>(), Find<SpecialMissionProgressDisplayer>()];
        Component[] vital = [Find<BossHpBarUI>(), Find<ShipLifeUI>()];
        Assert.All(vital, x => Assert.False(IsBelow(BattleOrder.EnemyShot + 1, x), x.Name));
        Assert.All(high, x => Assert.True(IsBelow(BattleOrder.Warning, x), x.Name));
        Assert.All(low, x => Assert.True(IsBelow(BattleOrder.PlayerBeam, x), x.Name));
    }

    [Fact]
    public void Touches_steer_the_ship_everywhere_except_on_the_pause_button()
    {
        SpecialMissionDI.ResetMission();
        host.Frame();
        Assert.True(Find<SpecialMissionProgressDisplayer>().Object.ActiveInHierarchy);
        Assert.Equal([Find<ButtonPauseInGame>().buttonPause.Name], Touched());
        GlobalStream.Battle.onWin.Emit();
        Assert.Empty(Touched());

        static HashSet<string> Touched()
        {
            var touched = new HashSet<string>();
            for (var x = 10f; x < 720f; x += 20f)
                for (var y = 10f; y < 1280f; y += 20f)
                    if (Ui.TopmostAt(new Vector2(x, y)) is { } hit) touched.Add(hit.GetInParents<Button>()?.Name ?? $"{hit.Name} at {x}, {y}");
            return touched;
        }
    }

    /// <summary>A popup that appears while the player is steering must not cause an accidental purchase.</summary>
    [Fact]
    public void Popups_in_a_battle_ignore_clicks_immediately_after_they_appear()
    {
        var (pause, revive, win, lose) = (Find<PopupPauseManager>(), Find<PopupRevive>(), Find<PopupWinManager>(), Find<PopupLoseManager>());
        var booster = Kit.Button("free", at: UiRect.At(Align.BottomLeft, 0f, 0f, 90f, 90f));
        host.Add(new SceneObject("boosters") { new Canvas(), booster });
        (ViewAnim, Button)[] popups =
        [
            (pause.viewAnim, pause.buttonHome), (revive.viewAnim, revive.buttonClose), (win.viewAnim, win.buttonNext),
            (lose.viewAnim, lose.buttonReplay),
        ];
        foreach (var (view, button) in popups)
        {
            var clicks = 0;
            button.Clicked.Add(() => clicks++);
            Open();
            Assert.Equal(1, ClicksAfter(0.65));
            view.Close();
            Open();
            Assert.Equal(1, ClicksAfter(0.55));
            // A player who has died may still be tapping to steer.
            if (view == revive.viewAnim || view == lose.viewAnim)
                for (var tap = 0; tap < 6; tap++) Assert.Equal(1, ClicksAfter(0.6));
            Assert.Equal(2, ClicksAfter(0.8));
            view.Close();

            void Open()
            {
                host.Run(1);
                // An earlier tap on a booster must not shorten the time for which the popup ignores clicks.
                if (view != pause.viewAnim) host.Tap(booster.Rect!.ScreenPosition);
                view.Open();
            }

            int ClicksAfter(double seconds)
            {
                host.Run(seconds);
                host.Tap(button.Object.Rect!.ScreenPosition);
                return clicks;
            }
        }
    }

    [Fact]
    public void A_heartbeat_sound_plays_while_the_ship_is_on_its_last_life()
    {
        var lives = new Attribute(AttributeId.Life, 1f);
        var ship = new ObjectAttribute { listAttributeNormal = new(lives, new Attribute(AttributeId.BulletLevel, 10f) { FillValue = 1f }) };
        host.Add(new SceneObject("ship") { ship });
        foreach (var display in Scenes.FindAll<IShipDisplay>()) display.SetShipAttribute(ship);
        bool BeatsWith(float left)
        {
            ship.ListAttribute.SetBaseValueRootForce(AttributeId.Life, left);
            host.Run(5);
            return Sounds.Playing.Any(x => x.Clip.Path.EndsWith("Last Life Loop"));
        }

        Assert.Equal([false, false, true, false, true], new[] { 1f, 3f, 1f, 0f, 1f }.Select(BeatsWith));
        GlobalStream.Battle.onWin.Emit();
        Assert.False(BeatsWith(1f));
    }

    [Fact]
    public void Every_battle_plays_a_sound_when_the_ship_arrives_and_when_it_is_revived()
    {
        static bool IsPlaying(string sound) => Sounds.Playing.Any(x => x.Clip.Path.EndsWith(sound));
        Assert.True(IsPlaying("Ship Arrives"));
        var ship = new SceneObject("ship") { Active = false };
        GlobalStream.Battle.onShipDead.Emit(ship);
        host.Frame();
        Assert.False(IsPlaying("Revive"));
        ship.Active = true;
        host.Frame();
        Assert.True(IsPlaying("Revive"));
    }

    [Fact]
    public void The_boss_health_bar_shows_the_remaining_hit_points_of_all_parts()
    {
        var bar = Find<BossHpBarUI>();
        Assert.Equal(1f, bar.hpRemainingNormalized);
        var parts = new[] { BossPart(100f), BossPart(300f) };
        var wave = StartWave(new SceneObject("boss", tag: TagLibrary.Boss).With([.. parts]));
        host.Run(0.9);
        Assert.False(bar.Object.Active);
        host.Run(1.3);
        parts[1].Require<ObjectAttribute>().ListAttribute.SetFillValue(AttributeId.Hp, 100f);
        Assert.Equal((0.5f, 0.5f, true), (bar.hpRemainingNormalized, bar.imageFill.FillAmount, bar.Object.Active));
        foreach (var part in parts) part.Require<ObjectAttribute>().ListAttribute.SetFillValue(AttributeId.Hp, 0f);
        Assert.Equal((0f, false), (bar.hpRemainingNormalized, bar.Object.Active));

        // After the wave, the bar no longer follows the boss.
        GlobalStream.Battle.onWaveEnd.Emit(wave);
        parts[0].Require<ObjectAttribute>().ListAttribute.SetFillValue(AttributeId.Hp, 50f);
        Assert.Equal(0f, bar.hpRemainingNormalized);
    }

    [Fact]
    public void No_health_bar_appears_for_a_boss_that_is_destroyed_immediately()
    {
        var boss = new SceneObject("boss", tag: TagLibrary.Boss) { BossPart(1f) };
        StartWave(boss);
        boss.Destroy();
        host.Run(3);
        Assert.False(Find<BossHpBarUI>().Object.Active);
    }

    [Fact]
    public void The_gun_level_display_shows_M_at_the_maximum_and_S_during_super_power()
    {
        var level = new Attribute(AttributeId.BulletLevel, 10f) { FillValue = 3f };
        var ship = new ObjectAttribute { id = "ship", listAttributeNormal = new(level, new Attribute(AttributeId.Life, 2f)) };
        host.Add(new SceneObject("ship") { ship });
        foreach (var display in Scenes.FindAll<IShipDisplay>()) display.SetShipAttribute(ship);
        var (power, lives) = (Find<ShipBulletLevelUI>(), Find<ShipLifeUI>());
        Assert.Equal(("3", 3f, 10f, "2"), (power.textBulletLevel.Text, power.progressor.Value, power.progressor.Max, lives.textLife.Text));
        level.RawFillValue = 10f;
        Assert.Equal("M", power.textBulletLevel.Text);
        level.OverrideFillValue = 15f;
        Assert.Equal(("S", 10f), (power.textBulletLevel.Text, power.progressor.Value));

        // At level 15, a super power leaves the gun level as it is.
        level.BaseValueRoot = level.RawFillValue = 15f;
        foreach (var (super, text) in new (float?, string)[] { (null, "M"), (15f, "S"), (null, "M") })
        {
            level.OverrideFillValue = super;
            host.Frame();
            Assert.Equal(text, power.textBulletLevel.Text);
        }
    }

    [Fact]
    public void The_firepower_gauge_has_its_final_length_before_the_ship_arrives()
    {
        ShipDI.UnlockShip(GlobalVariable.StarterShip);
        ShipDI.UpgradeMaxBulletLevel(GlobalVariable.StarterShip);
        Assert.Equal(11f, new BattleScreen().ShipDisplays.OfType<ShipBulletLevelUI>().Single().progressor.Max);
    }

    [Fact]
    public void The_revive_popup_cannot_be_opened_twice()
    {
        var revive = Find<PopupRevive>();
        var first = revive.OpenFree(new BattleStatus());
        var second = revive.OpenFree(new BattleStatus());
        Assert.Equal((true, "Another showing..."), (second.IsFaulted, second.Exception!.Message));
        Assert.Equal("Đang show rồi!!", Assert.Single(host.Errors));
        host.Run(6);
        Assert.Equal((DecideType.NotRevive, true), (first.Result, revive.viewAnim.IsClosed));
    }

    [Fact]
    public void The_revive_countdown_resumes_if_the_player_cancels_the_video()
    {
        var (decision, video) = WatchToRevive();
        host.Run(10);
        video.SetResult(false);
        host.Run(1);
        Assert.False(decision.IsFinished);
        host.Run(5);
        Assert.Equal(DecideType.NotRevive, decision.Result);
    }

    [Fact]
    public void A_revive_video_has_no_effect_after_the_player_has_left_the_battle()
    {
        var (decision, video) = WatchToRevive();
        Scenes.Load("next", new SceneTemplate(() => []));
        host.Run(1);
        video.SetResult(true);
        host.Run(1);
        Assert.False(decision.IsFinished);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void An_unaffordable_revive_price_is_grey_but_can_still_be_tapped()
    {
        var revive = Find<PopupRevive>();
        revive.Open(new BattleStatus(), new MoneyObject { moneyType = MoneyType.Coin, amount = 100f });
        var price = revive.buttonReviveWithCoin;
        Assert.Equal((true, true), (price.Object.Require<GreyEffect>().IsGrey, price.Interactable));
        host.Run(0.5);
        price.Click();
        host.Run(0.5);
        MoneyDI.PlusCoin(100f);
        Scenes.Find<PopupAskGetMore>()!.viewAnim.Close();
        host.Run(0.5);
        Assert.False(price.Object.Require<GreyEffect>().IsGrey);
    }

    private (WaitToken<DecideType> Decision, WaitToken<bool> Video) WatchToRevive()
    {
        var video = new WaitToken<bool>();
        RewardedVideo.Current = new SlowVideo(video);
        var revive = Find<PopupRevive>();
        var decision = revive.Open(new BattleStatus(), new MoneyObject { moneyType = MoneyType.Gem, amount = 10f });
        host.Run(1);
        revive.buttonReviveWithAds.Click();
        return (decision, video);
    }

    [Fact]
    public void A_defeat_without_coins_shows_a_zero_but_offers_no_video()
    {
        var lose = Find<PopupLoseManager>();
        lose.Show(new BattleStatus(), 1);
        host.Run(1.5);
        Assert.Equal(("0", true, false), (lose.textCoinReward.Text, lose.textCoinReward.IsActiveAndEnabled, lose.buttonWatchAds.IsActiveAndEnabled));
    }

    [Fact]
    public void A_watched_video_multiplies_the_coins_of_a_win_only_once()
    {
        var videos = new Videos();
        RewardedVideo.Current = videos;
        var win = Find<PopupWinManager>();
        win.Show(new BattleStatus { totalCoin = 500 });
        host.Run(1.5);
        Assert.Equal("500", win.textCoinReward.Text);
        videos.IsWatched = false;
        win.buttonWatchAds.Click();
        host.Run(1);
        Assert.Equal((0f, true), (MoneyDI.Coin, win.buttonWatchAds.Object.Active));
        videos.IsWatched = true;
        win.buttonWatchAds.Click();
        host.Run(1);
        Assert.Equal((1500f, "2000", false), (MoneyDI.Coin, win.textCoinReward.Text, win.buttonWatchAds.Object.Active));
    }
}
