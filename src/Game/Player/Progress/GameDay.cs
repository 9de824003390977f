using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>
/// The current day for everything that happens once a day. Normally, this is the calendar day. If the clock is set back, the game day stays the same
/// until the clock next passes midnight, so setting the clock back and forth gives no extra day. After a clock that was a year ahead has been
/// corrected, the next game day begins at midnight, not a year later.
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
                var (storedDay, lowestClockDay) = (day.GetDateOrDefault(), setBackTo.GetDateOrDefault());
                if (clock < storedDay && (lowestClockDay == default || clock <= lowestClockDay))
                {
                    if (clock != lowestClockDay) setBackTo.DateValue = clock;
                    return storedDay;
                }
                if (lowestClockDay != default) setBackTo.DateValue = default;
                if (clock != storedDay) day.DateValue = clock;
                return clock;
            }
        }
    }

    /// <summary>
    /// The game day with the current time of day. Use this for dates that are later checked with <see cref="IsToday"/>, and as the start of anything
    /// that the player has paid for or earned. A subscription that is bought while the clock is years behind and starts at <see cref="Clock.Now"/>
    /// would expire as soon as the clock is corrected. Only offers that the player has not bought yet start at <see cref="Clock.Now"/>.
    /// </summary>
    public static DateTime Now => Today + Clock.Now.TimeOfDay;

    public static bool IsToday(DateTime date) => date.Date == Today;
}

/// <summary>A counter that restarts at 0 each day.</summary>
/// <param name="Number">Save node of the number.</param>
/// <param name="Moment">Save node of the time of its last change.</param>
public readonly record struct DailyCounter(SGNode Number, SGNode Moment)
{
    public int Value => GameDay.IsToday(Moment.GetDateOrDefault()) ? Number.IntValue : 0;

    public void Plus(int amount)
    {
        lock (SaveGame.Default) (Number.IntValue, Moment.DateTimeValue) = (Value + amount, GameDay.Now);
    }
}
