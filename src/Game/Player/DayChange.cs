using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>What begins anew with each day.</summary>
public static class DayChange
{
    static DayChange() => Statics.OnReset(() => steps = []);

    /// <summary>Done in this order, each on its own: one that fails keeps no other from its turn. See <see cref="Wiring"/>.</summary>
    public static Action[] steps { get; set; } = [];

    /// <summary>A new day has begun, and all steps are done.</summary>
    public static readonly Subject onNewDay = new();

    private static SGNode DayOfRecord => SaveGame.Default["time_online"]["day_of_record"];

    /// <summary>Does it once a day, however often it is asked, and answers whether this was the time.</summary>
    public static bool RunIfNewDay()
    {
        lock (SaveGame.Default)
        {
            if (GameDay.IsToday(DayOfRecord.GetDateOrNever())) return false;
            DayOfRecord.DateValue = GameDay.Today;
            foreach (var step in steps) SafeCall.Run(step);
        }
        onNewDay.Emit();
        return true;
    }
}
