using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Vantoria.Missions;

namespace Game.Tests.Everyday;

public sealed class OddSaveTests
{
    [Fact]
    public void Invalid_save_values_do_not_block_daily_rewards()
    {
        using var host = new Host().StartGame();
        LocalizationManager.SetLanguage("en");
        for (var level = 1; level <= SpecialMissionDI.campaignLevelRequired; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        MoneyDI.PlusGem(100f);
        DayChange.RunIfNewDay();
        SpecialMissionDI.StartIfDue();

        // Simulate an update that has removed these missions from the table.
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

    [Fact]
    public void A_reward_that_cannot_be_granted_can_be_claimed_again_later()
    {
        using var host = new Host().StartGame();
        for (var level = 1; level <= 12; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        DayChange.RunIfNewDay();
        DailyMissionDI.StartDailyMissionMotorToday();
        var missions = DailyMissionDI.GetListMissionToday();
        foreach (var mission in missions) DailyMissionDI.PlusProgressPure(mission, 1000f);
        AchievementDI.PlusProgressPure("achie_win", 30f);
        Dictionary<string, Func<bool>> claims = new()
        {
            ["mission"] = () => DailyMissionDI.ClaimMissionReward(missions[0]) > 0,
            ["achievement"] = () => AchievementDI.ClaimReward("achie_win") > 0,
            ["campaign pass"] = () => PassReward.Collect(1, 1, isPremium: false) is not null,
            ["login"] = () => LoginReward.Collect(1, "collect") is not null,
        };
        var wallet = SaveGame.Default[MoneyDI.money_key];
        foreach (var (name, claim) in claims)
        {
            // A balance node that has children cannot be read as a number, so every payment throws.
            foreach (var id in new[] { MoneyDI.coin_key, MoneyDI.gem_key }) wallet[id]["odd"].IntValue = 1;
            Assert.Throws<InvalidOperationException>(() => claim());
            wallet.DeleteAllChild();
            Assert.True(claim(), name);
        }
    }
}
