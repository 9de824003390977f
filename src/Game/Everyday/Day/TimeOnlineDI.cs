using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Stores how long the game has been open today.</summary>
public static class TimeOnlineDI
{
    public static readonly Subject<TimeOnlineChangedData> onTimeOnlineChanged = new();

    /// <summary>
    /// Seconds that the game has been open today, as last saved. <see cref="TimeOnlineManager.GetSecondsOnline"/> also includes the time since then.
    /// </summary>
    public static int SecondsOnlineInDay { get => Node["time_online_in_day"].IntValue; set => Node["time_online_in_day"].IntValue = value; }

    private static SGNode Node => SaveGame.Default["time_online"];

    public static void PlusTimeOnline(int seconds)
    {
        int now;
        lock (SaveGame.Default) now = SecondsOnlineInDay += seconds;
        onTimeOnlineChanged.Emit(new(now - seconds, now));
    }

    /// <summary>Resets the time played today. Called when a new day begins.</summary>
    public static void ResetTimeOnline() => SecondsOnlineInDay = 0;
}

/// <summary>Seconds played today, before and after a change.</summary>
public readonly record struct TimeOnlineChangedData(int oldTime, int currentTime);
