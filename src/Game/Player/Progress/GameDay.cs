using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>
/// The current day for everything that happens once a day. If the player sets the clock back, the game day stays the same until the clock next passes
/// midnight. Setting the clock back therefore gives no extra day, and correcting a wrong clock costs no rewards.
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
    /// <see cref="IsToday"/> checks, and for the start of anything that the player has bought or earned. If the clock was set back, a subscription
    /// from <see cref="Clock.Now"/> would start in the past, and could be over as soon as the clock is corrected. Offers that are not bought yet
    /// still start at <see cref="Clock.Now"/>.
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
