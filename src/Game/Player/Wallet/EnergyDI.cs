using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Player;

public readonly record struct EnergyAmountChangedData(int maxEnergy, int currentEnergy);

public readonly record struct EnergyInfiniteChangedData(bool infiniteEnergyForever, DateTime infiniteEnergyExpirationTime);

/// <summary>What a battle costs. It comes back with time up to a maximum; what is bought or won may exceed that.</summary>
public static class EnergyDI
{
    public const string energyId = "energy";
    public const string energy_key = "energy";
    public const string notifyIDFullEnergy = "full energy";
    public const int defaultAmount = 100;

    /// <summary>Without VIP.</summary>
    public const int BaseMaxAmount = 100;

    public static readonly Subject<EnergyAmountChangedData> onAmountChanged = new();
    public static readonly Subject<EnergyInfiniteChangedData> onInfiniteChanged = new();

    /// <summary>Setting it tells nobody.</summary>
    public static int Amount { get => Math.Max(0, Node["amount"].GetInt(defaultAmount)); set => Node["amount"].IntValue = value; }

    public static int MaxAmount => BaseMaxAmount + VipDI.GetBenefitValueInt(VipBenefitLibrary.increase_max_energy);

    /// <summary>When energy last came back, or fell below the maximum.</summary>
    public static DateTime LastTimeRecovery
    {
        get => Node["last_time_recovery"].GetDateTimeOrNever();
        set => Node["last_time_recovery"].DateTimeValue = value;
    }

    public static bool IsInfiniteEnergyForever { get => Node["infinite_forever"].BoolValue; set => Node["infinite_forever"].BoolValue = value; }

    public static DateTime InfiniteEnergyExpirationTime
    {
        get => Node["infinite_expiration_time"].GetDateTimeOrNever();
        set => Node["infinite_expiration_time"].DateTimeValue = value;
    }

    /// <summary>When the day's counters were last reset.</summary>
    public static DateTime TimeOfRecord { get => Node["time_of_record"].GetDateTimeOrNever(); set => Node["time_of_record"].DateTimeValue = value; }

    public static int BoughtWithGemToday { get => Node["bought_with_gem_today"].IntValue; set => Node["bought_with_gem_today"].IntValue = value; }

    public static bool IsInfiniteEnergy => IsInfiniteEnergyForever || GetTimeInfiniteEnergyRemaining() > TimeSpan.Zero;

    public static string fullEnergyTitle => LocalizationManager.GetText("full energy title", TextGroup.UI) ?? "";
    public static string fullEnergyBody => LocalizationManager.GetText("full energy body", TextGroup.UI) ?? "";

    private static SGNode InfiniteStart => Node["infinite_start_time"];

    /// <summary>In seconds, since that start.</summary>
    private static SGNode InfinitePlayed => Node["infinite_played"];

    private static SGNode Node => SaveGame.Default[energy_key];

    /// <summary>False when there is too little, and then nothing changes.</summary>
    public static bool MinusEnergy(int amount)
    {
        if (amount == 0 || IsInfiniteEnergy) return true;
        var max = MaxAmount;
        int left;
        lock (SaveGame.Default)
        {
            var before = Amount;
            if (amount < 0 || before < amount) return false;
            Amount = left = before - amount;
            if (before >= max && left < max) SetLastTimeRecovery();
            UEHistory.PlusAmountToday(UEHLibrary.suDungEnergy, amount);
        }
        onAmountChanged.Emit(new(max, left));
        if (left < max) ScheduleNotificationFullEnergy();
        return true;
    }

    /// <summary>Bought or won energy has no upper limit.</summary>
    public static void PlusEnergy(int amount)
    {
        if (amount == 0) return;
        lock (SaveGame.Default) Amount = (int)Math.Min((long)Amount + amount, int.MaxValue);
        var (max, current) = (MaxAmount, Amount);
        onAmountChanged.Emit(new(max, current));
        if (current >= max) IReminders.Service?.Delete(notifyIDFullEnergy);
    }

    /// <summary>What time gives back, up to the maximum.</summary>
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

    /// <summary>By the clock; but one that is set back and forth makes nobody play longer with it than he was given.</summary>
    public static TimeSpan GetTimeInfiniteEnergyRemaining()
    {
        lock (SaveGame.Default)
        {
            var byClock = FindInfiniteEnd() - Clock.Now;
            var unplayed = InfiniteEnergyExpirationTime - InfiniteStart.GetDateTimeOrNever() - TimeSpan.FromSeconds(InfinitePlayed.IntValue);
            var remaining = byClock < unplayed ? byClock : unplayed;
            return remaining > TimeSpan.Zero ? remaining : TimeSpan.Zero;
        }
    }

    /// <summary>Somebody has played so long.</summary>
    internal static void CountPlayed(int seconds)
    {
        if (GetTimeInfiniteEnergyRemaining() == TimeSpan.Zero) return;
        lock (SaveGame.Default) InfinitePlayed.IntValue += seconds;
    }

    public static void SetLastTimeRecovery() => LastTimeRecovery = Clock.Now;

    /// <summary>Tells the player when his energy will be full; not without the manager, who knows the pace.</summary>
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

    /// <summary>Nobody is woken: what falls into the night waits for seven o'clock.</summary>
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

    /// <summary>
    /// Whole seconds since the last recovery. After the clock was set back they start at 0, and what it was set back by is taken
    /// off once the clock is right again: neither way brings energy that was given before.
    /// </summary>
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
            // By the day of the game: a clock that is years behind for a while would end it when it is right again.
            if (GetTimeInfiniteEnergyRemaining() == TimeSpan.Zero)
            {
                InfiniteStart.DateTimeValue = InfiniteEnergyExpirationTime = GameDay.Now;
                // The minute that is being counted began before.
                InfinitePlayed.IntValue = -EnergyManager.SecondsBetweenCounts;
            }
            InfiniteEnergyExpirationTime += time;
        }
        onInfiniteChanged.Emit(new(IsInfiniteEnergyForever, InfiniteEnergyExpirationTime));
    }

    /// <summary>
    /// What began while the clock was ahead begins now, or it would last until then. Only <see cref="InfiniteEnergyExpirationTime"/> as
    /// it is stored knows nothing of that.
    /// </summary>
    private static DateTime FindInfiniteEnd()
    {
        lock (SaveGame.Default)
        {
            var (start, end) = (InfiniteStart.GetDateTimeOrNever(), InfiniteEnergyExpirationTime);
            var since = InfiniteStart.GetPastDateTime();
            if (InfiniteStart.GetDateTimeOrNever() != start) InfiniteEnergyExpirationTime = end - (start - since);
            return end - (start - since);
        }
    }
}
