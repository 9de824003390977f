using Nimbrel.SaveGameObsSystem;

namespace Game.Tests.OldSaves.Store;

public sealed class EventTests : OlderStore
{
    private static readonly DateTime Day = new(2026, 3, 9, 23, 59, 0);

    public EventTests() => Login();

    [Fact]
    public void The_legacy_save_counts_events_per_day_and_in_total()
    {
        var changes = new List<string>();
        GlobalStream.SaveGame.onUEChanged.Subscribe(x => changes.Add($"{x.eventName}({x.eventParameter})"));
        UE.PlusAmountToday(" Kill_Enemy ", 2);
        UE.PlusAmountToday("kill_enemy", 2);
        UE.PlusAmountOfDate(Day, "kill_enemy", " Boss ", 3);
        UE.PlusAmountOfDate(Day.AddMinutes(1), "kill_enemy", 0.5f);
        UE.SetAmountOfDate(Day, "kill_enemy", "boss", 1);
        Assert.Equal("kill_enemy() kill_enemy() kill_enemy(boss) kill_enemy() kill_enemy(boss)", changes.TakeAll());
        Check();
        Relogin();
        Check();
        SaveGameObs.Logout();
        Assert.Equal(
            ["01-06-2026|kill_enemy||4|0", "09-03-2026|kill_enemy|boss|1|0", "10-03-2026|kill_enemy||0.5|0"],
            Rows("SELECT * FROM UserEventDate ORDER BY date"));
        Assert.Equal(["kill_enemy||4.5|0", "kill_enemy|boss|1|0"], Rows("SELECT * FROM UserEventTotal"));

        static void Check()
        {
            Assert.Equal(4, UE.GetAmountOfDate(Clock.Now, "KILL_ENEMY"));
            string?[] parameters = [null, "", "BOSS"];
            Assert.Equal([1f, 0f, 1f], parameters.Select(x => UE.GetAmountOfDate(Day, "kill_enemy", x)));
            Assert.Equal([1.5f, 0.5f, 1f], parameters.Select(x => UE.GetAmountInDateRange(Day, Day.AddDays(1), "kill_enemy", x)));
            Assert.Equal([1f, 0f, 1f], parameters.Select(x => UE.GetAmountInDateRange(Day, Day, "kill_enemy", x)));
            Assert.Equal([5.5f, 5.5f, 1f], parameters.Select(x => UE.GetTotalAmount("kill_enemy", x)));
        }
    }

    [Fact]
    public void The_amounts_of_all_requested_legacy_events_are_added_up()
    {
        UE.PlusAmountOfDate(Day, "a", 1);
        UE.PlusAmountOfDate(Day, "a", "p", 2);
        UE.PlusAmountOfDate(Day, "b", 4);
        string[] names = ["A", "b"];
        Assert.Equal((7, 7, 7), (UE.GetAmountOfDate(Day, names), UE.GetAmountInDateRange(Day, Day, names), UE.GetTotalAmount(names)));
        UserEventKey[] keys = [new() { name = " A ", parameter = "P" }, new() { name = " " }, new() { name = "b" }];
        Assert.Equal((6, 0, 0), (UE.GetAmountOfDate(Day, keys), UE.GetAmountInDateRange(Day, Day, keys), UE.GetTotalAmount(keys)));
        Assert.Equal(("a", "p"), (keys[0].name, keys[0].parameter));
    }

    [Theory]
    [InlineData(null, "EventName cannot null!")]
    [InlineData("  ", "EventName cannot empty!")]
    public void The_legacy_save_ignores_events_without_a_name(string? name, string error)
    {
        Host.ClearLogs();
        GlobalStream.SaveGame.onUEChanged.Subscribe(_ => Assert.Fail("Nothing changed."));
        UE.PlusAmountToday(name, 1);
        UE.SetAmountOfDate(Day, name, 1);
        Assert.Equal((0, 0, 0), (UE.GetAmountOfDate(Day, name), UE.GetAmountInDateRange(Day, Day, name), UE.GetTotalAmount(name)));
        Assert.Equal(Enumerable.Repeat(error, 5), Host.Errors);
    }

    [Fact]
    public void DeleteAllDayOutOfCapacity_keeps_only_the_newest_days()
    {
        for (var i = 0; i < 10; i++) UE.PlusAmountOfDate(Day.AddDays(i * 7 % 10), "a", $"p{i}", 1);
        Assert.Equal((0, 3, 0), (UE.DeleteAllDayOutOfCapacity(10), UE.DeleteAllDayOutOfCapacity(7), UE.DeleteAllDayOutOfCapacity(7)));
        Relogin();
        Assert.Equal((7, 0), (UE.GetAmountInDateRange(Day, Day.AddDays(99), "a"), UE.GetAmountInDateRange(Day, Day.AddDays(2), "a")));
        Assert.Equal(10, UE.GetTotalAmount("a"));
    }
}
