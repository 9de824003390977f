using Game.Tests.Battle.Campaign;
using Nimbrel.TutorialSystem;
using Vantoria.Tutorial;

namespace Game.Tests.Tutorial;

/// <summary>Tests a new player's first battle, from the touch prompt to the first campaign level.</summary>
public sealed class FirstBattleTests
{
    private static bool IsPromptVisible => Scenes.Find<TouchPrompt>() is not null;

    private static void Touch(CampaignFight fight, TouchPhase phase)
    {
        Input.FeedTouch(0, phase, new Vector2(360f, 300f));
        fight.Host.Frame();
    }

    [Fact]
    public void The_ship_and_enemies_of_the_first_battle_do_not_fire_before_the_first_touch()
    {
        using var fight = CampaignFight.ForOtherMode();
        fight.Enter(TutorialModeManager.SceneName);
        fight.Host.Run(12);
        Assert.True(IsPromptVisible);
        Assert.Empty(Scenes.FindAll<Bullet>());
        Assert.Equal(10, Scenes.FindAll<EnemyDead>().Count);

        Touch(fight, TouchPhase.Began);
        Assert.False(IsPromptVisible);
        fight.Until(() => Scenes.FindAll<Bullet>().Count > 0, "the ship fires");
        Assert.Equal(2f, fight.Stats.GetFillValue(AttributeId.BulletLevel));

        var (kills, previousCount, killsWithPickup) = (0, 0, new List<int>());
        GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(_ =>
        {
            kills++;
            var now = Scenes.FindAll<BulletLevelUpTrigger>().Count;
            if (now > previousCount) killsWithPickup.Add(kills);
            previousCount = now;
        }, Scenes.Current.Add(new SceneObject("witness")));
        fight.Kill(fight.Ship);
        Assert.Equal([4, 6, 8], killsWithPickup);
        foreach (var gift in Scenes.FindAll<BulletLevelUpTrigger>().Take(2)) gift.Collect(fight.Ship);
        fight.Host.Run(0.1);
        Assert.Equal(11f, fight.Stats.GetFillValue(AttributeId.BulletLevel));
        Assert.Empty(fight.Host.Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Slow_motion_for_the_first_pickup_ends_when_it_is_collected_or_after_three_seconds(bool isCollected)
    {
        using var fight = CampaignFight.ForOtherMode();
        fight.Enter(TutorialModeManager.SceneName);
        fight.Until(() => Scenes.FindAll<EnemyDead>().Count == 10, "the first wave is there");
        Touch(fight, TouchPhase.Began);
        foreach (var enemy in Scenes.FindAll<EnemyDead>().Take(4)) enemy.Dead(fight.Ship);
        // Keep the ship away from the pickup, so that it is not collected.
        fight.Ship.Require<PlayerShipInput>().Enabled = false;
        fight.Ship.Transform.Position = new Vector2(3f, -5f);
        fight.Until(() => Time.Scale == 0.2f, "time is slow");
        if (isCollected) Scenes.Find<BulletLevelUpTrigger>()!.Collect(fight.Ship);
        else
        {
            // A pause does not use up the three seconds, of which the change to slow motion took half a second.
            TimeScaleController.Instance.PauseTime();
            fight.Host.Run(4);
            TimeScaleController.Instance.CancelPauseTime();
            fight.Host.Run(2.3);
            Assert.Equal(0.2f, Time.Scale);
            fight.Host.Run(0.3);
        }
        fight.Host.Run(0.1);
        Assert.Equal((!isCollected, 1f), (Scenes.Find<BulletLevelUpTrigger>() is not null, Time.Scale));
    }

    [Fact]
    public void Winning_the_tutorial_battle_earns_coins_and_opens_the_first_campaign_level()
    {
        using var fight = CampaignFight.ForOtherMode();
        fight.Enter(TutorialModeManager.SceneName);
        Touch(fight, TouchPhase.Began);
        Touch(fight, TouchPhase.Ended);
        fight.HitShip();
        Assert.False(fight.Ship.Active);
        fight.Until(() => fight.Ship.Active, "the ship comes back by itself", seconds: 3f);
        Assert.False(TutorialDI.HasAnyTutorialCompleted(TutorialDI.DefaultCategory));

        fight.WinThrough();
        Assert.Equal((100f, TutorialMotor_First.Id, false),
            (MoneyDI.Coin, TutorialDI.GetLastTutorialCompleted(TutorialDI.DefaultCategory), fight.Win.buttonWatchAds.Object.Active));
        Assert.Equal("Level 1", fight.Win.buttonNext.Object.GetInChildren<Label>()!.Text);
        fight.Win.buttonNext.Click();
        fight.Host.Run(0.5);
        var popup = Scenes.Find<PopupPreCampaignBattleManager>()!;
        Assert.True(popup.ViewAnim.IsOpened);
        popup.buttonBack.Click();
        fight.Until(() => Scenes.Current.Name == MainMenuManager.SceneName, "the menu comes");
        Assert.Empty(fight.Host.Errors);
    }
}
