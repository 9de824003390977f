using Vantoria.Content.UI;

namespace Game.Tests.Battle;

/// <summary>Tests special pickups, their carriers and equipped boosters.</summary>
public sealed class SurpriseTests : IDisposable
{
    private readonly Skirmish battle = new();

    private Host Host => battle.Host;

    public void Dispose() => battle.Dispose();

    [Theory]
    [InlineData(-1, 0, 3, true)]
    [InlineData(-1, 0, 2, false)]
    [InlineData(0, 0, 3, false)]
    [InlineData(0, 1, 3, false)]
    public void The_last_wave_of_a_level_drops_the_ship_that_the_level_unlocks(int completed, int level, int wave, bool isDropped)
    {
        var requiredLevel = ShipTable.GetRequiredCampaignLevelToUnlock("ship_4");
        CampaignLevelDI.MaxLevelCompleted = requiredLevel + completed;
        GlobalVariable.campaignLevelSelected = requiredLevel + level;
        Host.Add(new SceneObject("teaser") { new AdvertiseNewShipCanUnlock { waveInfoProvider = new Waves(wave - 1, 3) } });
        Host.Frame();
        GlobalStream.Battle.onWaveStart.Emit(null!);
        Host.Frame();
        Assert.Equal(isDropped ? ["ship_4"] : [], Scenes.FindAll<SwitchShipItem>().Select(x => x.shipId));
        Host.Run(3.1);
        Assert.Equal(isDropped ? 1 : 0, Scenes.FindAll<SuperPowerTrigger>().Count);
        GlobalStream.Battle.onPopupWinOpened.Emit();
        Host.Run(0.6);
        Assert.Null(Scenes.Find<PopupAdvertiseNewShipCanUnlock>());
        Host.Run(0.4);
        Assert.Equal(isDropped, Scenes.Find<PopupAdvertiseNewShipCanUnlock>() is not null);
    }

    [Fact]
    public void A_ship_offer_that_is_interrupted_by_a_scene_change_stops_blocking_touches()
    {
        var offer = NimbrelRx.RunRoutine(BattleExits.offerShip!("ship_4"))!;
        Host.Run(0.3);
        Assert.NotNull(Ui.TopmostAt(Ui.ScreenCenter));
        offer.Stop();
        Host.Run(0.3);
        Assert.Null(Ui.TopmostAt(Ui.ScreenCenter));
    }

    [Theory]
    [InlineData("postman", 1f)]
    [InlineData("scout", 0f)]
    public void Postmen_do_not_damage_the_ship_on_contact_unlike_other_enemies(string enemy, float hpLeft)
    {
        Templates.Require($"Enemy/{enemy}").CreateObject(battle.Ship.Transform.Position).Require<EnemyDead>().ResetDead();
        Host.Run(0.2);
        Assert.Equal(hpLeft, battle.Ship.Require<ObjectDamageable>().CurrentHpNormalized);
    }

    [Fact]
    public void The_slow_time_booster_starts_only_after_the_first_enemy_appears()
    {
        GlobalVariable.Battle.SetListItemEquipped([GameItemIdCommon.slowTime]);
        var booster = battle.Ship.GetComponentManaged<SlowTimeWhenTouchUp>()!;
        GlobalStream.Battle.onWaveStart.Emit(null!);
        Host.Run(3);
        battle.AddEnemy(new Vector2(0f, 3f));
        Host.Run(0.4);
        Assert.False(booster.IsRunning);
        Host.Run(0.6);
        Assert.True(booster.IsRunning);
    }

    [Fact]
    public void Bomb_and_shield_buttons_are_hidden_while_the_player_touches_the_screen_and_after_use()
    {
        GlobalVariable.Battle.SetListItemEquipped([GameItemIdCommon.boom, GameItemIdCommon.shieldHp]);
        Host.Add(new BattleScreen().Build(new Waves(0, 3))[0]);
        var items = Scenes.Find<ShipUI_UseableItemManager>()!;
        // Buttons that have just appeared ignore input for a moment.
        Host.Run(0.7);
        var touch = new Vector2(360f, 700f);
        Assert.Equal((true, true), Shown(items));
        Input.FeedTouch(0, TouchPhase.Began, touch);
        Host.Frame();
        Assert.Equal((false, false), Shown(items));
        Input.FeedTouch(0, TouchPhase.Ended, touch);
        Host.Frame();
        Assert.Equal((true, true), Shown(items));

        var (scout, boss) = (battle.AddEnemy(new Vector2(0f, 3f)), battle.AddEnemy(new Vector2(2f, 3f), "boss_1"));
        Tap(items.buttonBoom);
        Assert.Equal((true, 950f), (!scout.IsAlive(), boss.CurrentHp));
        Tap(items.buttonShield);
        Assert.True(battle.Ship.GetComponentManaged<ShieldWithHP>()!.IsRunning);
        Input.FeedTouch(0, TouchPhase.Began, touch);
        Input.FeedTouch(0, TouchPhase.Ended, touch);
        Host.Run(0.1);
        Assert.Equal((false, false), Shown(items));
    }

    [Fact]
    public void The_shield_can_be_started_while_the_ship_still_flies_in()
    {
        GlobalVariable.Battle.SetListItemEquipped([GameItemIdCommon.shieldHp]);
        Scenes.Load(BattleScenes.Campaign);
        Host.Run(0.4);
        Host.Tap(Scenes.Find<ShipUI_UseableItemManager>()!.buttonShield.Object.Rect!.ScreenPosition);
        Host.Run(1);
        var ship = PlayerShipSingleton.GetShipObject(0)!;
        Assert.False(ship.Require<PlayerShipInput>().Enabled);
        Assert.True(ship.GetComponentManaged<ShieldWithHP>() is { IsRunning: true, shieldCollider.Enabled: true });
    }

    private static (bool Boom, bool Shield) Shown(ShipUI_UseableItemManager items) =>
        (items.buttonBoom.Object.ActiveInHierarchy, items.buttonShield.Object.ActiveInHierarchy);

    private void Tap(Button button)
    {
        battle.Ship.Require<ShipManager>().StopAllCombat();
        Host.Tap(button.Object.Rect!.ScreenPosition);
        Host.Run(0.1);
    }

    private sealed class Waves(int current, int total) : IWaveInfoProvider
    {
        public int GetCurrentWaveIndex() => current;

        public int GetTotalWave() => total;
    }
}
