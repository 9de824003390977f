using Vantoria.Content.UI;
using Vantoria.Missions;

namespace Game.Tests.Everyday;

public sealed class SpecialMissionTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public SpecialMissionTests()
    {
        SpecialMissionTable.InitTable(SpecialMissionTable.Rows[..2]);
        host.Add(new SceneObject("mission") { new SpecialMissionManager() });
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_special_mission_runs_for_a_week_after_campaign_level_10_is_won()
    {
        Nimbrel.SaveGameSystem.SaveGame.Login();
        host.Frame();
        GlobalStream.Battle.onWinCampaignLevel.Emit(9);
        Assert.False(SpecialMissionDI.IsMissionStarted);
        GlobalStream.Battle.onWinCampaignLevel.Emit(10);
        var item = SpecialMissionDI.MissionItemId;
        Assert.Equal(GameItemType.SpecialMission, GameItemTable.GetType(item));
        GlobalStream.Battle.onWinCampaignLevel.Emit(11);
        Assert.Equal(item, SpecialMissionDI.MissionItemId);

        host.Calendar.Now = SpecialMissionDI.StartTime.AddDays(7);
        Assert.True(SpecialMissionDI.IsMissionRunning);
        host.Calendar.Advance(TimeSpan.FromMilliseconds(1));
        Assert.False(SpecialMissionDI.IsMissionRunning);
        SpecialMissionDI.ResetMission();
        Assert.NotEqual(item, SpecialMissionDI.MissionItemId);
    }

    /// <summary>On some computers, the date is wrong for a while after they are switched on.</summary>
    [Fact]
    public void The_special_mission_keeps_its_progress_if_the_system_clock_is_years_behind()
    {
        for (var level = 1; level <= 10; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        SpecialMissionDI.StartIfDue();
        SpecialMissionDI.PlusItem(3);
        var (now, end) = (host.Calendar.Now, SpecialMissionDI.ExpirationTime);
        foreach (var days in (int[])[-9000, -9000, 1, -300, 2])
        {
            host.Calendar.Now = now.AddDays(days);
            SpecialMissionDI.StartIfDue();
            Assert.Equal((3, true), (SpecialMissionDI.Progress, SpecialMissionDI.IsMissionRunning));
            if (days > 0) Assert.Equal(end, SpecialMissionDI.ExpirationTime);
        }

        // The clock is set back and never corrected. The mission must still end after a week.
        host.Calendar.Now = now.AddDays(-100);
        Assert.True(SpecialMissionDI.IsMissionRunning);
        host.Calendar.Now = now.AddDays(-92);
        Assert.False(SpecialMissionDI.IsMissionRunning);
    }

    /// <summary>Regression test: correcting the clock used to start many missions within a single frame.</summary>
    [Fact]
    public void A_special_mission_keeps_running_when_a_wrong_system_clock_is_corrected()
    {
        for (var level = 1; level <= 10; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        var now = host.Calendar.Now;
        host.Calendar.Now = now.AddYears(1);
        SpecialMissionDI.StartIfDue();
        SpecialMissionDI.PlusItem(10);
        host.Calendar.Now = now;
        Assert.Equal((true, now.AddYears(1).Date), (SpecialMissionDI.IsMissionRunning, GameDay.Today));
        host.Calendar.Now = now.AddDays(20);
        Assert.Equal((false, now.AddDays(20).Date), (SpecialMissionDI.IsMissionRunning, GameDay.Today));
        host.Calendar.Now = now.AddDays(12);

        Assert.NotEmpty(SpecialMissionDI.ClaimReward());
        Assert.True(SpecialMissionDI.IsMissionRunning);
        Assert.Equal(host.Calendar.Now, SpecialMissionDI.StartTime, TimeSpan.FromSeconds(1));
        host.Calendar.Now = now.AddDays(21);
        Assert.True(SpecialMissionDI.IsMissionRunning, "It ends because the clock is right again.");
    }

    [Fact]
    public void The_special_mission_advances_one_level_at_a_time()
    {
        var changes = new List<OnMissionProgressChangedData>();
        host.Listen(SpecialMissionDI.onMissionProgressChanged, changes.Add);
        SpecialMissionDI.ResetMission();
        GameItemDI.PlusItem(SpecialMissionDI.MissionItemId, 8);
        Assert.False(SpecialMissionDI.CanReceiveReward);
        SpecialMissionDI.PlusItem(5);
        Assert.Equal([new(8, 8), new(10, 5)], changes);
        Assert.True(SpecialMissionDI.CanReceiveReward);
        SpecialMissionDI.CompleteCurrentLevelAndResetIfExpiration();
        SpecialMissionDI.CompleteCurrentLevelAndResetIfExpiration();
        SpecialMissionDI.CompleteCurrentLevelAndResetIfExpiration();
        Assert.Equal((3, true, false), (SpecialMissionDI.CurrentLevel, SpecialMissionDI.IsCompleteAllLevel, SpecialMissionDI.CanReceiveReward));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void VIP_players_get_a_new_special_mission_immediately_after_completing_one()
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 1 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.remove_wait_time_next_special_mission, BenefitValue = 1 }]);
        VipDI.PlusPoint(1);
        GameItemTable.InitTable([new() { Id = "only", Type = GameItemType.SpecialMission }]);
        SpecialMissionDI.ResetMission();
        SpecialMissionDI.CompleteCurrentLevelAndResetIfExpiration();
        Assert.Equal(2, SpecialMissionDI.CurrentLevel);
        SpecialMissionDI.CompleteCurrentLevelAndResetIfExpiration();
        Assert.Equal((1, "only"), (SpecialMissionDI.CurrentLevel, SpecialMissionDI.MissionItemId));
    }

    [Fact]
    public void An_expired_special_mission_is_replaced_at_the_next_start_unless_it_has_an_unclaimed_reward()
    {
        for (var level = 1; level <= 10; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        SpecialMissionDI.StartIfDue();
        SpecialMissionDI.PlusItem(10);
        host.Calendar.Advance(TimeSpan.FromDays(30));
        var item = SpecialMissionDI.MissionItemId;
        RestartManager();
        Assert.Equal((item, true), (SpecialMissionDI.MissionItemId, SpecialMissionDI.CanReceiveReward));

        Assert.NotEmpty(SpecialMissionDI.ClaimReward());
        Assert.Empty(SpecialMissionDI.ClaimReward());
        Assert.True(SpecialMissionDI.IsMissionRunning);
        item = SpecialMissionDI.MissionItemId;
        host.Calendar.Advance(TimeSpan.FromDays(8));
        Scenes.Load(MainMenuManager.SceneName, new SceneTemplate(() => []));
        host.Frame();
        Assert.Equal(item, SpecialMissionDI.MissionItemId);
        RestartManager();
        Assert.NotEqual(item, SpecialMissionDI.MissionItemId);

        void RestartManager()
        {
            SpecialMissionManager.Instance!.Object.DestroyNow();
            host.Add(new SceneObject("mission") { new SpecialMissionManager() });
            host.Frame();
        }
    }

    [Fact]
    public void A_special_mission_reward_shown_in_two_panels_is_paid_only_once()
    {
        Nimbrel.LocalizationSystem.LocalizationManager.SetLanguage("en");
        for (var level = 1; level <= 10; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        var tab = ViewResources.Instance.Require<ViewAnim>("missions")
            .Object.GetInChildren<Nimbrel.ViewTabSystem.ViewTab>()!.GetTab(MissionsLook.Special)!;
        Assert.False(tab.button!.Object.Active);
        SpecialMissionDI.StartIfDue();
        Assert.True(tab.button.Object.Active);
        SpecialMissionDI.PlusItem(10);
        var page = ViewResources.Instance.Require<ViewAnim>("special mission");
        page.Open();
        var (big, small) = (page.Object.GetInChildren<SpecialMissionInfoBigView>()!,
            host.Add(SpecialMissionLook.Row()).GetInChildren<SpecialMissionInfoSmallView>()!);
        host.Run(0.5);
        Assert.Equal((true, true), (big.buttonCollect.Object.Active, small.buttonCollect.Object.Active));
        big.buttonCollect.Click();
        Assert.Equal((false, false), (big.buttonCollect.Object.Active, small.buttonCollect.Object.Active));
        small.buttonCollect.Click();
        Assert.Equal((2, "0/15", "0/15"), (SpecialMissionDI.CurrentLevel, big.textProgress.Text, small.textProgress.Text));

        // The mission expires while the page is open.
        var item = SpecialMissionDI.MissionItemId;
        host.Calendar.Advance(TimeSpan.FromDays(8));
        host.Run(1.5);
        Assert.Equal((item, "0d 00:00:00"), (SpecialMissionDI.MissionItemId, page.Object.GetInChildren<ExpirationTimeDisplayer>()!.textTime.Text));
        Assert.Empty(host.Errors);
    }
}
