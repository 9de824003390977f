using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>
/// The current day for everything that happens once a day. If the player sets the clock back, the game day stays the same until the clock next passes
/// midnight, and then follows the clock again. The player therefore gains no extra day by setting the clock back, and loses no rewards by correcting
/// a wrong clock.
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
    /// The current game day (<see cref="Today"/>) with the clock's time of day. Use this instead of <see cref="Clock.Now"/> for dates that
    /// <see cref="IsToday"/> checks, and for the start of anything that the player has bought or earned. A subscription that starts at Clock.Now
    /// while the clock is set back could be over as soon as the clock is corrected.
    /// </summary>
    public static DateTime Now => Today + Clock.Now.TimeOfDay;

    public static bool IsToday(DateTime date) => date.Date == Today;
}

/// <summary>A counter that restarts at 0 each day.</summary>
/// <param name="Number">Save node that stores the count.</param>
/// <param name="Moment">Save node that stores the time of the last change.</param>
public readonly record struct DailyCounter(SGNode Number, SGNode Moment)
{
    public int Value => GameDay.IsToday(Moment.GetDateOrDefault()) ? Number.IntValue : 0;

    public void Plus(int amount)
    {
        lock (SaveGame.Default) (Number.IntValue, Moment.DateTimeValue) = (Value + amount, GameDay.Now);
    }
}
