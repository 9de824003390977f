using GameDataTable;
using Nimbrel.SaveGameSystem;
using Vantoria.Missions;
using Vantoria.Player;

/// <summary>Claims rewards, spins the wheel and opens chests until a test kills the process.</summary>
public static class RewardsWriter
{
    public const int Gems = 1_000_000, Chests = 100_000, SpinPrice = 30;
    public const string Achievement = "achie_win";
    private const int Days = 20_000;

    public static void Write()
    {
        var clock = new DailyClock();
        Clock.Source = clock;
        // Use tables with fixed amounts, so that the saved totals show whether a prize is missing.
        SetTables();
        var tree = SaveGame.Login();
        if (!tree["begun"].BoolValue)
        {
            lock (tree)
            {
                MoneyDI.Gem = Gems;
                GameItemDI.PlusItem("chest_1", Chests);
                for (var level = 1; level <= 2; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
                tree["begun"].BoolValue = true;
            }
        }
        while (true)
        {
            for (var i = 0; i < 20; i++)
            {
                clock.Day = DailyRewardDI.ReceivedToDay + 1;
                LoginReward.Collect(times: 1, "collect");
                WheelTurn.TakeForGem();
                ChestOpening.OpenOwned("chest_1");
                PassReward.Collect(1, DailyRewardDI.ReceivedToDay, isPremium: false);
                ClaimMissions(tree);
            }
            tree.SaveAllChangesImmediately();
            Console.WriteLine(DailyRewardDI.ReceivedToDay);
        }
    }

    /// <summary>Claims the rewards for today's missions, and for the next achievement and special mission.</summary>
    private static void ClaimMissions(Database tree)
    {
        lock (tree)
        {
            // Delete the last missions first. Otherwise, the same two could not be picked again.
            tree[DailyMissionDI.daily_mission_key]["list_mission_id_in_day"].DeleteAllChild();
            DailyMissionDI.ResetNewDay();
            tree["mission_days"].IntValue++;
        }
        foreach (var id in DailyMissionDI.GetListMissionToday())
        {
            DailyMissionDI.PlusProgressPure(id, 1f);
            DailyMissionDI.ClaimMissionReward(id);
        }
        AchievementDI.PlusProgressPure(Achievement, 1f);
        AchievementDI.ClaimReward(Achievement);
        SpecialMissionDI.StartTime = Clock.Now;
        SpecialMissionDI.PlusItem(1);
        SpecialMissionDI.ClaimReward();
    }

    /// <summary>Fills the tables so that each source of rewards pays a different item.</summary>
    private static void SetTables()
    {
        DailyRewardTable.InitTable([.. Enumerable.Range(1, Days).Select(day => new DailyRewardRow { Day = day, GameItemId = "boom", Amount = 1 })]);
        LuckyWheelTable.InitTable([new() { Category = "default", Index = 1, Probability = 100, GameItemId = "shield_hp", Amount = 1 }]);
        GachaTable.InitTable([new() { Id = "chest_1" }]);
        GachaSlotTable.InitTable(
        [
            new() { Id = "chest_1", Slot = 1, Probability = 100, ListItemDataJson = """[{"id": "slow_time", "amount": 1, "probability": 1}]""" },
        ]);
        CampaignPassLevelTable.InitTable([.. Enumerable.Range(1, Days)
            .Select(level => new CampaignPassLevelRow { Chapter = 1, Level = level, Required = 1, NormalRewardGemAmount = 2 })]);
        DailyMissionTable.InitTable([.. DailyMissionTable.Rows.Where(row => row.Id is "daily_win_1" or "daily_win_2")
            .Select(row => new DailyMissionRow { Id = row.Id, Request = 1, RewardCoinAmount = 2 })]);
        AchievementLevelTable.InitTable([.. Enumerable.Range(1, Days)
            .Select(level => new AchievementLevelRow { Id = Achievement, Level = level, Request = 1, RewardGemAmount = 2 })]);
        SpecialMissionTable.InitTable([.. Enumerable.Range(1, Days)
            .Select(level => new SpecialMissionRow { Level = level, Required = 1, RewardDroneTicket = 1 })]);
    }

    private sealed class DailyClock : TimeProvider
    {
        public int Day { get; set; }
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
        public override DateTimeOffset GetUtcNow() => new DateTimeOffset(2026, 1, 1, 12, 0, 0, TimeSpan.Zero).AddDays(Day);
    }
}
