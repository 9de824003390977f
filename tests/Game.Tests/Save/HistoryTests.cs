using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Game.Tests.Save;

public sealed class HistoryTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Events_are_counted_per_day_and_in_total()
    {
        var changes = new List<OnUEHChangedData>();
        UEHistory.onChanged.Subscribe(changes.Add);
        UEHistory.PlusAmountToday(" PLUS Coin ", 5);
        UEHistory.PlusAmountToday(UEHLibrary.plus_coin, "  ", 5);
        Assert.Equal([new("plus coin", "_empty"), new("plus coin", "_empty")], changes);
        Assert.Equal((10, 10), (UEHistory.GetAmountOfDate(Clock.Today, "plus coin"), UEHistory.GetTotalAmount("plus coin")));

        // A new day starts its own count, while the total continues.
        var yesterday = Clock.Now;
        host.Calendar.Advance(TimeSpan.FromDays(1));
        UEHistory.PlusAmountToday("plus coin", 2.9f);
        Assert.Equal(2.9f, UEHistory.GetAmountOfDate(Clock.Now, "plus coin"));
        Assert.Equal(12, UEHistory.GetTotalAmountInt("plus coin"));
        Assert.Equal(10, UEHistory.GetAmountInDateRange(yesterday, yesterday, "plus coin"));
        Assert.Equal(12.9f, UEHistory.GetAmountInDateRange(yesterday, Clock.Now, ["plus coin", "plus gem"]), 0.001f);
        Assert.Equal(0, UEHistory.GetAmountInDateRange(Clock.Now, yesterday, "plus coin"));

        UEHistory.SetAmountOfDate(yesterday, "plus coin", 8);
        Assert.Equal(10.9f, UEHistory.GetTotalAmount("plus coin"), 0.001f);
    }

    [Fact]
    public void Event_counters_ignore_events_without_a_name_and_log_each_call()
    {
        var yesterday = Clock.Today.AddDays(-1);
        UEHistory.PlusAmountOfDate(yesterday, "online", 1);
        UEHistory.PlusAmountToday("online", 1);
        UEHistory.onChanged.Subscribe(_ => Assert.Fail("Nothing changed."));
        UEHistory.PlusAmountToday(null, 1);
        UEHistory.PlusAmountToday(" ", 1);
        Assert.Equal(0, UEHistory.GetTotalAmount(" "));
        Assert.Equal(0, UEHistory.GetAmountOfDate(yesterday.AddDays(-1), " "));
        Assert.Equal(0, UEHistory.GetAmountInDateRange(yesterday, Clock.Today, " "));
        Assert.Equal(["EventName cannot null!", .. Enumerable.Repeat("EventName cannot empty!", 4)], host.Errors);
    }

    [Fact]
    public void Reading_the_event_counters_of_a_day_does_not_create_them()
    {
        UEHSearchData[] search = [new() { name = " Online " }, new() { name = "online", parameter = "X" }];
        Assert.Equal(0, UEHistory.GetAmountOfDate(Clock.Today, search));
        Assert.Equal(" Online ", search[0].name);
        Assert.Equal(0, SaveGame.Default["user_event_history"]["date"].ChildCount);

        Assert.Equal(0, UEHistory.GetTotalAmount(search));
        Assert.Equal(("online", "_empty", "x"), (search[0].name, search[0].parameter, search[1].parameter));
        Assert.Equal(2, SaveGame.Default["user_event_history"]["total"]["online"].ChildCount);
    }
}
