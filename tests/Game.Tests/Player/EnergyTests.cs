using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Game.Tests.Player;

public sealed class EnergyTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly List<EnergyAmountChangedData> changes = [];
    private readonly Reminders reminders = new();

    public EnergyTests()
    {
        LocalizationManager.SetLanguage("en");
        IReminders.Service = reminders;
        host.Listen(EnergyDI.onAmountChanged, changes.Add);
    }

    public void Dispose()
    {
        IReminders.Service = null;
        host.Dispose();
    }

    [Fact]
    public void Spent_energy_comes_back_and_the_player_is_told_when_it_is_full()
    {
        Begin();
        Assert.Empty(changes);
        Assert.True(EnergyDI.MinusEnergy(12));
        Assert.Equal(12, UEHistory.GetTotalAmount(UEHLibrary.suDungEnergy));
        Assert.Equal(Clock.Now.AddSeconds(900), reminders.Pending[EnergyDI.notifyIDFullEnergy].fireTime);
        host.Run(301);
        Assert.Equal(93, EnergyDI.Amount);
        // Spending below the maximum does not start the clock anew.
        host.Run(200);
        Assert.True(EnergyDI.MinusEnergy(5));
        host.Run(101);
        Assert.Equal(93, EnergyDI.Amount);

        Assert.False(EnergyDI.MinusEnergy(94));
        EnergyDI.PlusEnergy(30);
        Assert.Equal((123, 0), (EnergyDI.Amount, reminders.Pending.Count));
        host.Run(301);
        Assert.Equal(123, EnergyDI.Amount);
        EnergyDI.AddInfiniteEnergySeconds(60);
        Assert.True(EnergyDI.MinusEnergy(1000));
        Assert.Equal([new(100, 88), new(100, 93), new(100, 88), new(100, 93), new(100, 123)], changes);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void The_closed_game_earns_energy_but_a_clock_set_back_and_forth_does_not()
    {
        // Without a manager there is nobody to tell when it will be full.
        Assert.True(EnergyDI.MinusEnergy(80));
        Assert.Empty(reminders.Pending);
        host.Calendar.Advance(TimeSpan.FromSeconds(1000));
        Begin();
        Assert.Equal((35, 300), (EnergyDI.Amount, EnergyManager.Instance!.GetTimeRemainingToRecovery()));

        host.Calendar.Advance(TimeSpan.FromHours(-1));
        Assert.Equal(300, EnergyManager.Instance.GetTimeRemainingToRecovery());
        host.Run(301);
        Assert.Equal(40, EnergyDI.Amount);
        host.Calendar.Advance(TimeSpan.FromHours(1));
        Begin();
        Assert.Equal(40, EnergyDI.Amount);

        // A year ahead by mistake: that fills it, and afterwards time counts as ever.
        host.Calendar.Advance(TimeSpan.FromDays(365));
        Begin();
        Assert.Equal(100, EnergyDI.Amount);
        host.Calendar.Advance(TimeSpan.FromDays(-365));
        EnergyDI.MinusEnergy(50);
        host.Calendar.Advance(TimeSpan.FromSeconds(605));
        Begin();
        Assert.Equal(60, EnergyDI.Amount);
    }

    [Fact]
    public void Energy_comes_by_the_clock_also_while_no_frame_runs()
    {
        EnergyDI.MinusEnergy(60);
        Begin();
        host.Calendar.Advance(TimeSpan.FromHours(1));
        host.Run(1.1);
        Assert.Equal(100, EnergyDI.Amount);

        // A day of endless energy, taken while the clock was a year ahead, lasts a day.
        host.Calendar.Advance(TimeSpan.FromDays(365));
        EnergyDI.AddInfiniteEnergyDay(1);
        host.Calendar.Advance(TimeSpan.FromDays(-365));
        Assert.InRange(EnergyDI.GetTimeInfiniteEnergyRemaining().TotalHours, 23.9, 24);
        DayChange.RunIfNewDay();
        host.Calendar.Advance(TimeSpan.FromHours(25));
        DayChange.RunIfNewDay();
        Assert.False(EnergyDI.IsInfiniteEnergy);

        // Nor does a day of it end because the clock is years behind for a while, even when more is added meanwhile.
        EnergyDI.AddInfiniteEnergyDay(1);
        host.Calendar.Advance(TimeSpan.FromDays(-9000));
        Assert.InRange(EnergyDI.GetTimeInfiniteEnergyRemaining().TotalHours, 23.9, 24);
        EnergyDI.AddInfiniteEnergySeconds(3600);
        host.Calendar.Advance(TimeSpan.FromHours(5));
        Assert.InRange(EnergyDI.GetTimeInfiniteEnergyRemaining().TotalHours, 19.9, 20);
        host.Calendar.Advance(TimeSpan.FromDays(9000));
        Assert.InRange(EnergyDI.GetTimeInfiniteEnergyRemaining().TotalHours, 19.9, 20);
    }

    [Fact]
    public void Endless_energy_that_begins_while_the_clock_is_years_behind_lasts_as_well()
    {
        DayChange.RunIfNewDay();
        foreach (var days in (int[])[-9000, 9000])
        {
            host.Calendar.Advance(TimeSpan.FromDays(days));
            if (days < 0) EnergyDI.AddInfiniteEnergyDay(1);
            Assert.InRange(EnergyDI.GetTimeInfiniteEnergyRemaining().TotalHours, 23.9, 24);
        }
    }

    /// <summary>Days from now to which the clock is put, one after the other, and the hours that are left of a day of endless energy.</summary>
    [Theory]
    [InlineData("-9000 24, -3000 24, -9000 24, -0.01 24")] // two wrong dates, and one that is right again but for some minutes
    [InlineData("-9000 24, -3000 24, 0.5 12")]
    [InlineData("-9000 24, -8999.5 12, -3000 12, -9000 12, 0 24, 0.75 6, 2 0")]
    [InlineData("365 0, 0 24")]
    public void Endless_energy_outlasts_wrong_dates(string plan)
    {
        DayChange.RunIfNewDay();
        EnergyDI.AddInfiniteEnergyDay(1);
        var start = host.Calendar.Now;
        foreach (var step in plan.Split(", "))
        {
            var day = step.Split(' ')[0];
            host.Calendar.Now = start.AddDays(double.Parse(day));
            Assert.Equal(step, $"{day} {EnergyDI.GetTimeInfiniteEnergyRemaining().TotalHours:0}");
        }
    }

    [Fact]
    public void Endless_energy_that_begins_while_somebody_plays_runs_down_evenly()
    {
        SaveGame.Login();
        Begin();
        host.Run(25);
        EnergyDI.AddInfiniteEnergySeconds(3600);
        for (var seconds = 1; seconds < 150; seconds++)
        {
            host.Run(1);
            Assert.Equal(3600 - seconds, EnergyDI.GetTimeInfiniteEnergyRemaining().TotalSeconds, 1.0);
        }
    }

    [Fact]
    public void Nobody_plays_longer_with_endless_energy_than_he_was_given()
    {
        Begin();
        EnergyDI.AddInfiniteEnergyDay(1);
        var minutes = 0;
        for (; EnergyDI.IsInfiniteEnergy && minutes < 3000; minutes++)
        {
            host.Frame(60);
            if (minutes % 600 == 599) host.Calendar.Advance(TimeSpan.FromDays(-400));
        }
        Assert.InRange(minutes, 1430, 1450);
    }

    [Fact]
    public void A_higher_VIP_level_makes_room_for_more_which_comes_once()
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 10 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.increase_max_energy, BenefitValue = 20 }]);
        Begin();
        EnergyDI.MinusEnergy(10);
        VipDI.PlusPoint(5);
        VipDI.PlusPoint(5);
        host.Run(299);
        Assert.Equal(90, EnergyDI.Amount);
        host.Run(602);
        Assert.Equal(105, EnergyDI.Amount);
    }

    [Theory]
    [InlineData("23:40", "07:40")]
    [InlineData("05:10", "07:10")]
    [InlineData("07:00", "07:00")]
    [InlineData("22:59", "22:59")]
    public void Nobody_is_woken(string due, string told) =>
        Assert.Equal(TimeOnly.Parse(told), TimeOnly.FromDateTime(EnergyDI.FixFireTimeIgnoreNightTime(DateTime.Parse("2026-06-01 " + due))));

    /// <summary>As after a start of the game.</summary>
    private void Begin()
    {
        EnergyManager.Instance?.Object.Destroy();
        host.Frame(0.001);
        host.Add(new SceneObject("energy") { new EnergyManager() });
        host.Frame(0.001);
        host.Frame(0.001);
    }
}
