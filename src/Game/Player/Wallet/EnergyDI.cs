using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Player;

public readonly record struct EnergyAmountChangedData(int maxEnergy, int currentEnergy);

public readonly record struct EnergyInfiniteChangedData(bool infiniteEnergyForever, DateTime infiniteEnergyExpirationTime);

/// <summary>The energy that battles cost. It recovers over time, up to a maximum.</summary>
public static class EnergyDI
{
    public const string energyId = "energy";
    public const string energy_key = "energy";
    public const string notifyIDFullEnergy = "full energy";
    public const int defaultAmount = 100;

    /// <summary>Maximum energy without a VIP bonus.</summary>
    public const int BaseMaxAmount = 100;

    public static readonly Subject<EnergyAmountChangedData> onAmountChanged = new();
    public static readonly Subject<EnergyInfiniteChangedData> onInfiniteChanged = new();

    /// <summary>Current energy. Setting it does not emit <see cref="onAmountChanged"/>.</summary>
    public static int Amount { get => Math.Max(0, Node["amount"].GetInt(defaultAmount)); set => Node["amount"].IntValue = value; }

    public static int MaxAmount => BaseMaxAmount + VipDI.GetBenefitValueInt(VipBenefitLibrary.increase_max_energy);

    /// <summary>Time when energy last recovered or fell below the maximum.</summary>
    public static DateTime LastTimeRecovery
    {
        get => Node["last_time_recovery"].GetDateTimeOrDefault();
        set => Node["last_time_recovery"].DateTimeValue = value;
    }

    public static bool IsInfiniteEnergyForever { get => Node["infinite_forever"].BoolValue; set => Node["infinite_forever"].BoolValue = value; }

    public static DateTime InfiniteEnergyExpirationTime
    {
        get => Node["infinite_expiration_time"].GetDateTimeOrDefault();
        set => Node["infinite_expiration_time"].DateTimeValue = value;
    }

    /// <summary>Time when the daily counters were last reset.</summary>
    public static DateTime TimeOfRecord { get => Node["time_of_record"].GetDateTimeOrDefault(); set => Node["time_of_record"].DateTimeValue = value; }

    public static int BoughtWithGemToday { get => Node["bought_with_gem_today"].IntValue; set => Node["bought_with_gem_today"].IntValue = value; }

    public static bool IsInfiniteEnergy => IsInfiniteEnergyForever || GetTimeInfiniteEnergyRemaining() > TimeSpan.Zero;

    public static string fullEnergyTitle => LocalizationManager.GetText("full energy title", TextGroup.UI) ?? "";
    public static string fullEnergyBody => LocalizationManager.GetText("full energy body", TextGroup.UI) ?? "";

    private static SGNode InfiniteStart => Node["infinite_start_time"];

    /// <summary>Seconds played with infinite energy since <see cref="InfiniteStart"/>.</summary>
    private static SGNode InfinitePlayed => Node["infinite_played"];

    private static SGNode Node => SaveGame.Default[energy_key];

    /// <summary>Spends energy. Returns false and changes nothing if there is too little.</summary>
    public static bool MinusEnergy(int amount)
    {
        if (amount == 0 || IsInfiniteEnergy) return true;
        var max = MaxAmount;
        int newAmount;
        lock (SaveGame.Default)
        {
            var before = Amount;
            if (amount < 0 || before < amount) return false;
            Amount = newAmount = before - amount;
            if (before >= max && newAmount < max) SetLastTimeRecovery();
            UEHistory.PlusAmountToday(UEHLibrary.suDungEnergy, amount);
        }
        onAmountChanged.Emit(new(max, newAmount));
        if (newAmount < max) ScheduleNotificationFullEnergy();
        return true;
    }

    /// <summary>Adds bought or won energy, without an upper limit.</summary>
    public static void PlusEnergy(int amount)
    {
        if (amount == 0) return;
        lock (SaveGame.Default) Amount = (int)Math.Min((long)Amount + amount, int.MaxValue);
        var (max, current) = (MaxAmount, Amount);
        onAmountChanged.Emit(new(max, current));
        if (current >= max) IReminders.Service?.Delete(notifyIDFullEnergy);
    }

    /// <summary>Adds energy that has recovered over time. The result does not exceed the maximum.</summary>
    public static void RecoveryEnergy(int amount)
    {
        var max = MaxAmount;
        int current;
        lock (SaveGame.Default)
        {
            if (amount == 0 || Amount >= max) return;
            Amount = current = (int)Math.Min((long)Amount + amount, max);
            SetLastTimeRecovery();
        }
        onAmountChanged.Emit(new(max, current));
    }

    public static void AddInfiniteEnergyDay(int days) => AddInfiniteEnergy(TimeSpan.FromDays(days));

    public static void AddInfiniteEnergySeconds(int seconds) => AddInfiniteEnergy(TimeSpan.FromSeconds(seconds));

    public static void SetInfiniteEnergyForever(bool status)
    {
        IsInfiniteEnergyForever = status;
        onInfiniteChanged.Emit(new(status, InfiniteEnergyExpirationTime));
    }

    /// <summary>Returns the remaining time of infinite energy, or zero if it is not active.</summary>
    public static TimeSpan GetTimeInfiniteEnergyRemaining()
    {
        lock (SaveGame.Default)
        {
            var byClock = GetInfiniteEnd() - Clock.Now;
            var unplayed = InfiniteEnergyExpirationTime - InfiniteStart.GetDateTimeOrDefault() - TimeSpan.FromSeconds(InfinitePlayed.IntValue);
            // Use the smaller value, so that setting the clock back does not prolong infinite energy.
            var remaining = byClock < unplayed ? byClock : unplayed;
            return remaining > TimeSpan.Zero ? remaining : TimeSpan.Zero;
        }
    }

    /// <summary>Adds to the time that the player has played with infinite energy.</summary>
    internal static void CountInfiniteSeconds(int seconds)
    {
        if (GetTimeInfiniteEnergyRemaining() == TimeSpan.Zero) return;
        lock (SaveGame.Default) InfinitePlayed.IntValue += seconds;
    }

    public static void SetLastTimeRecovery() => LastTimeRecovery = Clock.Now;

    /// <summary>Schedules a notification for the time when energy is full.</summary>
    public static void ScheduleNotificationFullEnergy()
    {
        if (!EnergyManager.Instance.IsAlive()) return;
        var seconds = EnergyManager.Instance.GetTimeRemainingToRecoveryFull();
        Log.Info("Full after: " + seconds);
        if (seconds <= 0)
        {
            Log.Info("sao lại nhỏ hơn ta");
            return;
        }
        IReminders.Service?.Send(new(notifyIDFullEnergy, FixFireTimeIgnoreNightTime(Clock.Now.AddSeconds(seconds)), fullEnergyTitle, fullEnergyBody));
    }

    /// <summary>Postpones times between 23:00 and 7:00 until after 7:00, so that no notification wakes the player.</summary>
    public static DateTime FixFireTimeIgnoreNightTime(DateTime fireTime) => fireTime.Hour switch
    {
        23 => fireTime.AddHours(8),
        < 7 => fireTime.AddHours(7 - fireTime.Hour),
        _ => fireTime,
    };

    public static void ResetNewDay()
    {
        TimeOfRecord = Clock.Now;
        BoughtWithGemToday = 0;
    }

    public static int GetNumberOfTimesBoughtWithGemToday() => BoughtWithGemToday;

    public static void IncreaseBoughtWithGemToday()
    {
        lock (SaveGame.Default) BoughtWithGemToday++;
    }

    /// <summary>Returns the whole seconds since the last recovery. Setting the clock back and then forward again adds no time.</summary>
    internal static long GetSecondsSinceRecovery()
    {
        lock (SaveGame.Default)
        {
            var seconds = (long)(Clock.Now - LastTimeRecovery).TotalSeconds;
            var setBackBy = Node["clock_set_back_by"];
            if (seconds < 0)
            {
                setBackBy.LongValue -= seconds;
                SetLastTimeRecovery();
                return 0;
            }
            if (setBackBy.LongValue == 0 || seconds < setBackBy.LongValue) return seconds;
            LastTimeRecovery = LastTimeRecovery.AddSeconds(setBackBy.LongValue);
            seconds -= setBackBy.LongValue;
            setBackBy.LongValue = 0;
            return seconds;
        }
    }

    private static void AddInfiniteEnergy(TimeSpan time)
    {
        lock (SaveGame.Default)
        {
            if (GetTimeInfiniteEnergyRemaining() == TimeSpan.Zero)
            {
                // Clock.Now jumps when a wrong clock is corrected, which could end infinite energy at once. Use GameDay.Now instead.
                InfiniteStart.DateTimeValue = InfiniteEnergyExpirationTime = GameDay.Now;
                // EnergyManager will count the current minute in full, although part of it is over, so start one minute below zero.
                InfinitePlayed.IntValue = -EnergyManager.SecondsBetweenCounts;
            }
            InfiniteEnergyExpirationTime += time;
        }
        onInfiniteChanged.Emit(new(IsInfiniteEnergyForever, InfiniteEnergyExpirationTime));
    }

    /// <summary>Returns the time at which infinite energy ends, corrected if the clock was ahead when it began.</summary>
    private static DateTime GetInfiniteEnd()
    {
        lock (SaveGame.Default)
        {
            var (start, end) = (InfiniteStart.GetDateTimeOrDefault(), InfiniteEnergyExpirationTime);
            var since = InfiniteStart.GetPastDateTime();
            // If GetPastDateTime has corrected a start in the future, move the stored end by the same amount.
            if (InfiniteStart.GetDateTimeOrDefault() != start) InfiniteEnergyExpirationTime = end - (start - since);
            return end - (start - since);
        }
    }
}
