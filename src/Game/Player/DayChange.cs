using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Runs everything that has to happen once a day.</summary>
public static class DayChange
{
    static DayChange() => Statics.OnReset(() => steps = []);

    /// <summary>Actions that run once a day, in this order.</summary>
    public static Action[] steps { get; set; } = [];

    /// <summary>Emits on each new day, after all <see cref="steps"/> have run.</summary>
    public static readonly Subject onNewDay = new();

    private static SGNode DayOfRecord => SaveGame.Default["time_online"]["day_of_record"];

    /// <summary>Runs all <see cref="steps"/> and returns true, unless they have already run today.</summary>
    public static bool RunIfNewDay()
    {
        lock (SaveGame.Default)
        {
            if (GameDay.IsToday(DayOfRecord.GetDateOrDefault())) return false;
            DayOfRecord.DateValue = GameDay.Today;
            foreach (var step in steps) SafeCall.Run(step);
        }
        onNewDay.Emit();
        return true;
    }
}
