using Vantoria.Missions;

namespace Game.Tests.Player;

public sealed class DayTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_new_day_resets_all_daily_counters()
    {
        Assert.True(DayChange.RunIfNewDay());
        DailyRewardAdsDI.IncreaseNumberAdsWatched("1");
        DailyRewardAdsDI.IncreaseNumberAdsWatched("1");
        Assert.Equal(2, DailyRewardAdsDI.GetNumberAdsWatched("1"));
        Assert.Equal(1, DailyRewardAdsDI.IncreaseNumberSalePurchased("1"));
        Assert.Equal(0, DailyRewardAdsDI.GetNumberAdsWatched("1"));
        EnergyDI.IncreaseBoughtWithGemToday();
        Assert.False(DayChange.RunIfNewDay());
        host.Calendar.Advance(TimeSpan.FromHours(12));
        Assert.True(DayChange.RunIfNewDay());
        Assert.Equal((2, 0, 0), (OpenGameDI.NumberOfDayOpenGame, DailyRewardAdsDI.GetNumberSalePurchased("1"), EnergyDI.BoughtWithGemToday));
    }

    [Fact]
    public void Day_changes_and_play_time_are_tracked_even_while_a_battle_is_paused()
    {
        Nimbrel.SaveGameSystem.SaveGame.Login();
        host.Add(new SceneObject("time") { new TimeOnlineManager() });
        var days = 0;
        GlobalStream.TimeOnline.onResetDay.SubscribeUntilDestroy(() => days++, host.Add(new SceneObject("ear")));
        // Play time must also be counted while a battle is paused.
        Time.Scale = 0f;
        host.Run(119.5);
        Assert.Equal(
            (1, 110, 119, 1),
            (days, TimeOnlineDI.SecondsOnlineInDay, TimeOnlineManager.GetSecondsOnline, TimeOnlineManager.GetMinutesOnline));
        var missions = DailyMissionDI.GetListMissionToday();
        host.Calendar.Advance(TimeSpan.FromHours(12));
        host.Run(1.05);
        Assert.Equal((2, 0), (days, TimeOnlineManager.GetSecondsOnline));
        Assert.Empty(DailyMissionDI.GetListMissionToday().Intersect(missions));
        host.Run(5.2);
        Assert.Equal((2, 5), (days, TimeOnlineManager.GetSecondsOnline));
        // Three hours in standby must not count as play time.
        host.Frame(3 * 3600);
        host.Run(2);
        Assert.InRange(TimeOnlineManager.GetSecondsOnline, 6, 9);
    }

    /// <param name="days">Days to which the clock is set, relative to today. A plus marks those on which a reward is due.</param>
    [Theory]
    [InlineData("0+ -1 0 1+ 0 -2 1 2+")]
    [InlineData("0+ 365+ 0 1+ 2+ 3+")]
    public void Changing_the_system_clock_neither_repeats_nor_skips_a_daily_reward(string days)
    {
        var start = host.Calendar.Now;
        var seen = new List<string>();
        foreach (var day in days.Replace("+", "").Split(' '))
        {
            host.Calendar.Now = start.AddDays(int.Parse(day));
            // Any other date starts a new day, even an earlier one.
            Assert.True(DayChange.RunIfNewDay());
            seen.Add(day + (VipDI.IsReceivedDailyRewardToday() ? "" : "+"));
            VipDI.SetReceivedDailyRewardToday();
        }
        Assert.Equal(days, string.Join(" ", seen));
    }

    [Fact]
    public void VIP_points_increase_the_daily_reward_only_from_the_next_day_on()
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 100 }, new() { Level = 2, PointRequired = 300 }]);
        VipDI.PlusPoint(70);
        host.Calendar.Advance(TimeSpan.FromDays(1));
        VipDI.PlusPoint(20);
        VipDI.PlusPoint(30);
        Assert.Equal((1, 0), (VipDI.GetCurrentLevel(), VipDI.GetLevelReceiveDailyRewardToday()));
        host.Calendar.Advance(TimeSpan.FromDays(1));
        Assert.Equal(1, VipDI.GetLevelReceiveDailyRewardToday());

        Assert.True(VipDI.MarkLevelReceivedReward(1));
        Assert.False(VipDI.MarkLevelReceivedReward(1));
        Assert.Equal([1], VipDI.GetListLevelReceivedReward());
    }
}
