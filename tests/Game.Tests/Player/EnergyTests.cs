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
    public void A_notification_is_scheduled_for_when_energy_is_full_again()
    {
        RestartManager();
        Assert.Empty(changes);
        Assert.True(EnergyDI.MinusEnergy(12));
        Assert.Equal(12, UEHistory.GetTotalAmount(UEHLibrary.suDungEnergy));
        Assert.Equal(Clock.Now.AddSeconds(900), reminders.Pending[EnergyDI.notifyIDFullEnergy].fireTime);
        host.Run(301);
        Assert.Equal(93, EnergyDI.Amount);
        // Spending energy while it is below the maximum does not restart the recovery timer.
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
    public void Energy_recovers_while_the_game_is_closed_but_not_if_the_clock_is_set_back()
    {
        // Without an EnergyManager, no notification is scheduled.
        Assert.True(EnergyDI.MinusEnergy(80));
        Assert.Empty(reminders.Pending);
        host.Calendar.Advance(TimeSpan.FromSeconds(1000));
        RestartManager();
        Assert.Equal((35, 300), (EnergyDI.Amount, EnergyManager.Instance!.GetTimeRemainingToRecovery()));

        host.Calendar.Advance(TimeSpan.FromHours(-1));
        Assert.Equal(300, EnergyManager.Instance.GetTimeRemainingToRecovery());
        host.Run(301);
        Assert.Equal(40, EnergyDI.Amount);
        host.Calendar.Advance(TimeSpan.FromHours(1));
        RestartManager();
        Assert.Equal(40, EnergyDI.Amount);

        // While the clock is wrongly set a year ahead, energy counts as fully recovered.
        host.Calendar.Advance(TimeSpan.FromDays(365));
        RestartManager();
        Assert.Equal(100, EnergyDI.Amount);
        // Once the clock is corrected, energy recovers as usual.
        host.Calendar.Advance(TimeSpan.FromDays(-365));
        EnergyDI.MinusEnergy(50);
        host.Calendar.Advance(TimeSpan.FromSeconds(605));
        RestartManager();
        Assert.Equal(60, EnergyDI.Amount);
    }

    [Fact]
    public void Energy_recovers_while_the_game_is_suspended()
    {
        EnergyDI.MinusEnergy(60);
        RestartManager();
        host.Calendar.Advance(TimeSpan.FromHours(1));
        host.Run(1.1);
        Assert.Equal(100, EnergyDI.Amount);

        // One day of infinite energy lasts a day, even if it is granted while the clock is a year ahead.
        host.Calendar.Advance(TimeSpan.FromDays(365));
        EnergyDI.AddInfiniteEnergyDay(1);
        host.Calendar.Advance(TimeSpan.FromDays(-365));
        Assert.InRange(EnergyDI.GetTimeInfiniteEnergyRemaining().TotalHours, 23.9, 24);
        DayChange.RunIfNewDay();
        host.Calendar.Advance(TimeSpan.FromHours(25));
        DayChange.RunIfNewDay();
        Assert.False(EnergyDI.IsInfiniteEnergy);

        // Infinite energy must not end early if the clock is set back and corrected later.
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
    public void Infinite_energy_granted_while_the_system_clock_is_wrong_lasts_its_full_time()
    {
        DayChange.RunIfNewDay();
        foreach (var days in (int[])[-9000, 9000])
        {
            host.Calendar.Advance(TimeSpan.FromDays(days));
            if (days < 0) EnergyDI.AddInfiniteEnergyDay(1);
            Assert.InRange(EnergyDI.GetTimeInfiniteEnergyRemaining().TotalHours, 23.9, 24);
        }
    }

    /// <param name="plan">Steps, each with the clock's error in days and the expected hours of infinite energy.</param>
    [Theory]
    [InlineData("-9000 24, -3000 24, -9000 24, -0.01 24")] // Two wrong dates, then a clock that is only a few minutes slow.
    [InlineData("-9000 24, -3000 24, 0.5 12")]
    [InlineData("-9000 24, -8999.5 12, -3000 12, -9000 12, 0 24, 0.75 6, 2 0")]
    [InlineData("365 0, 0 24")]
    public void Infinite_energy_is_not_lost_if_the_system_clock_is_temporarily_wrong(string plan)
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
    public void The_remaining_time_of_infinite_energy_decreases_every_second()
    {
        SaveGame.Login();
        RestartManager();
        host.Run(25);
        EnergyDI.AddInfiniteEnergySeconds(3600);
        for (var seconds = 1; seconds < 150; seconds++)
        {
            host.Run(1);
            Assert.Equal(3600 - seconds, EnergyDI.GetTimeInfiniteEnergyRemaining().TotalSeconds, 1.0);
        }
    }

    [Fact]
    public void Setting_the_clock_back_does_not_extend_infinite_energy()
    {
        RestartManager();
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
    public void Energy_recovers_up_to_the_higher_maximum_after_a_VIP_level_up()
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 10 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.increase_max_energy, BenefitValue = 20 }]);
        RestartManager();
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
    public void Notifications_due_at_night_are_postponed_until_morning(string due, string expected) =>
        Assert.Equal(TimeOnly.Parse(expected), TimeOnly.FromDateTime(EnergyDI.FixFireTimeIgnoreNightTime(DateTime.Parse("2026-06-01 " + due))));

    /// <summary>Replaces the EnergyManager, as a restart of the game does.</summary>
    private void RestartManager()
    {
        EnergyManager.Instance?.Object.Destroy();
        host.Frame(0.001);
        host.Add(new SceneObject("energy") { new EnergyManager() });
        host.Frame(0.001);
        host.Frame(0.001);
    }
}
