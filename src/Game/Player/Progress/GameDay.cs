using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>
/// The day by which everything daily counts. It is the calendar's, except while the clock is set back: then the day stays the same
/// until the clock itself reaches its next day. So a clock that is set back and forth brings no second day, and one that was a year
/// ahead does not keep the player waiting for a year.
/// </summary>
public static class GameDay
{
    private static SGNode Node => SaveGame.Default["game_day"];

    public static DateTime Today
    {
        get
        {
            var clock = Clock.Today;
            lock (SaveGame.Default)
            {
                var (day, setBackTo) = (Node["day"], Node["clock_set_back_to"]);
                if (clock < day.DateValue && (setBackTo.DateValue == default || clock <= setBackTo.DateValue))
                {
                    if (clock != setBackTo.DateValue) setBackTo.DateValue = clock;
                    return day.DateValue;
                }
                if (setBackTo.DateValue != default) setBackTo.DateValue = default;
                if (clock != day.DateValue) day.DateValue = clock;
                return clock;
            }
        }
    }

    /// <summary>To be stored where <see cref="IsToday"/> will ask.</summary>
    public static DateTime Now => Today + Clock.Now.TimeOfDay;

    public static bool IsToday(DateTime date) => date.Date == Today;
}
