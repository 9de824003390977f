using Vantoria.Missions;

namespace Game.Tests.Everyday;

public sealed class AchievementTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public AchievementTests() => Nimbrel.LocalizationSystem.LocalizationManager.SetLanguage("en");

    public void Dispose() => host.Dispose();

    [Fact]
    public void Surplus_achievement_progress_counts_towards_the_next_level()
    {
        AchievementDI.StartAllAchievementMotor();
        AchievementDI.StartAllAchievementMotor();
        for (var win = 0; win < 26; win++) GlobalStream.Battle.onWinCampaignLevel.Emit(1);
        Assert.Equal(26f, AchievementDI.GetProgress("achie_win"));
        Assert.True(AchievementDI.HasAnyRewardCanReceive());
        Assert.Equal((3, 5, 0),
            (AchievementDI.ClaimReward("achie_win"), AchievementDI.ClaimReward("achie_win"), AchievementDI.ClaimReward("achie_win")));
        Assert.Equal((8f, 2), (MoneyDI.Gem, AchievementDI.GetReceivedRewardLevel("achie_win")));

        AchievementDI.PlusProgressPure("achie_win", 1000f);
        for (var level = 3; level <= 6; level++) Assert.True(AchievementDI.ClaimReward("achie_win") > 0);
        Assert.Equal((0, false), (AchievementDI.ClaimReward("achie_win"), AchievementDI.HasAnyRewardCanReceive()));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Only_achievements_that_are_calculated_from_the_save_include_earlier_progress()
    {
        ShipDI.UnlockShip("ship_1");
        ShipDI.UpgradePowerLevel("ship_1");
        ShipDI.UpgradeMaxBulletLevel("ship_1");
        CampaignLevelDI.SetLevelCompleted(1, DifficultType.Easy);
        CampaignLevelDI.SetLevelCompleted(2, DifficultType.Easy);
        CampaignLevelDI.SetLevelCompleted(2, DifficultType.Medium);
        CampaignLevelDI.SetLevelCompleted(2, DifficultType.Hard);
        BossModeDI.SetLevelCompleted(1, DifficultType.Medium);
        DroneDI.UnlockDrone("drone_1");
        AchievementDI.StartAllAchievementMotor();
        ShipDI.UpgradePowerLevel("ship_1");
        SpecialMissionDI.ResetMission();
        SpecialMissionDI.PlusItem(700);
        var progress = AchievementTable.Rows.Select(row => (row.Id, AchievementDI.GetProgress(row.Id))).Where(x => x.Item2 > 0f);
        Assert.Equal(
            [
                ("achie_level", 2f), ("achie_star", 4f), ("achie_upgrade_ship", 1f), ("achie_drone", 1f), ("achie_three_stars", 1f),
                ("achie_hunt_medium", 1f), ("achie_mission_item", 700f),
            ], progress);
    }

    [Fact]
    public void A_claimed_achievement_keeps_its_place_in_the_list()
    {
        ViewResources.Instance.OpenViewForce("achievement");
        host.Run(0.5);
        AchievementDI.PlusProgressPure("achie_win", 5f);
        var view = ViewResources.Instance.Require<AchievementViewManager>("achievement");
        view.LoadListAchievementRowUI();
        var row = view.listRowUI.Find(row => row.Id == "achie_win")!;
        row.ButtonCollect.Click();
        view.LoadListAchievementRowUI();
        Assert.Equal((3f, false, 0), (MoneyDI.Gem, row.CanReceiveReward, row.Object.SiblingIndex));
    }

    [Fact]
    public void The_list_starts_at_its_top_each_time_it_is_shown()
    {
        var view = ViewResources.Instance.Require<ViewAnim>("achievement");
        view.Open();
        host.Run(0.5);
        var list = view.Object.GetInChildren<ScrollView>()!;
        list.VerticalPosition = 0f;
        Assert.Equal(0f, list.VerticalPosition);
        view.CloseInstant();
        view.Open();
        Assert.Equal(1f, list.VerticalPosition);
    }

    [Fact]
    public void An_unclaimed_achievement_reward_schedules_a_reminder_for_noon()
    {
        var reminders = new Reminders();
        IReminders.Service = reminders;
        AchievementDI.PlusProgressPure("achie_win", 5f);
        host.Calendar.Now = new DateTime(2026, 6, 1, 23, 59, 0);
        NotificationSchedulerHasRewardCanReceive.Schedule();
        Assert.Equal(new DateTime(2026, 6, 2, 12, 0, 0), Assert.Single(reminders.Pending).Value.fireTime);
        AchievementDI.ClaimReward("achie_win");
        NotificationSchedulerHasRewardCanReceive.Schedule();
        Assert.Empty(reminders.Pending);
    }
}
