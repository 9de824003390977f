using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Stores how long the game has been open today.</summary>
public static class TimeOnlineDI
{
    public static readonly Subject<TimeOnlineChangedData> onTimeOnlineChanged = new();

    /// <summary>Emits on each new day, after all <see cref="DayChange.steps"/> have run.</summary>
    public static readonly Subject onResetDay = new();

    /// <summary>Seconds that the game has been open today, as last saved. TimeOnlineManager.GetSecondsOnline adds the time since then.</summary>
    public static int SecondsOnlineInDay { get => Node["time_online_in_day"].IntValue; set => Node["time_online_in_day"].IntValue = value; }

    /// <summary>The day to which <see cref="SecondsOnlineInDay"/> belongs.</summary>
    public static DateTime DayOfRecord { get => Node["day_of_record"].GetDateOrDefault(); set => Node["day_of_record"].DateValue = value; }

    private static SGNode Node => SaveGame.Default["time_online"];

    public static void PlusTimeOnline(int seconds)
    {
        int now;
        lock (SaveGame.Default) now = SecondsOnlineInDay += seconds;
        onTimeOnlineChanged.Emit(new(now - seconds, now));
    }

    /// <summary>Starts counting the time played today from 0. Called when a new day begins.</summary>
    public static void ResetTimeOnline()
    {
        lock (SaveGame.Default) (SecondsOnlineInDay, DayOfRecord) = (0, Clock.Today);
    }
}

/// <summary>Seconds played today, before and after a change.</summary>
public readonly record struct TimeOnlineChangedData(int oldTime, int currentTime);
