using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Vantoria.Missions;

namespace Game.Tests.Everyday;

public sealed class OddSaveTests
{
    [Fact]
    public void What_cannot_be_read_of_yesterday_keeps_no_reward_of_today_back()
    {
        using var host = new Host().StartGame();
        LocalizationManager.SetLanguage("en");
        for (var level = 1; level <= SpecialMissionDI.campaignLevelRequired; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        MoneyDI.PlusGem(100f);
        DayChange.RunIfNewDay();
        SpecialMissionDI.StartIfDue();

        // As if an update had taken these missions out.
        var missions = SaveGame.Default["daily_mission"]["list_mission_id_in_day"];
        foreach (var mission in missions) mission.StringValue = "gone";
        DailyMissionDI.StartDailyMissionMotorToday();
        Assert.Equal(DailyMissionDI.totalMissionPerDay, DailyMissionDI.GetListMissionToday().Count);

        foreach (var mission in missions) mission.IntValue = 7;
        SaveGame.Default["special_mission"]["start_time"].StringValue = "odd";
        SaveGame.Default["gacha"]["listChestData"]["chest_1"]["lastTimeBuy"].StringValue = "odd";
        DailyRewardDI.ReceivedToDay = -5;

        host.Calendar.Advance(TimeSpan.FromDays(1));
        DayChange.RunIfNewDay();
        SpecialMissionDI.StartIfDue();
        Assert.Equal((DailyMissionDI.totalMissionPerDay, true), (DailyMissionDI.GetListMissionToday().Count, SpecialMissionDI.IsMissionRunning));
        Assert.NotNull(ChestOpening.Buy("chest_1"));
        Assert.NotNull(LoginReward.Collect(1, "collect"));
        Assert.Empty(host.Errors);
    }
}
