using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>The current day for rewards and purchases. Setting the clock back does not repeat a day.</summary>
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
                // If the clock was set back, keep the stored day until the clock reaches a new day.
                // lowestClockDay is the earliest day to which the clock was set back.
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

    /// <summary>Current time for purchases and daily rewards. Its date is <see cref="Today"/>, which never moves backwards.</summary>
    public static DateTime Now => Today + Clock.Now.TimeOfDay;

    public static bool IsToday(DateTime date) => date.Date == Today;

    /// <summary>Saves the clock's date. Called at each change of the date, so that <see cref="Today"/> can recognise a clock that was set back.</summary>
    public static void Update() => _ = Today;
}

/// <summary>A counter that restarts at 0 each day.</summary>
/// <param name="Number">Stores the count.</param>
/// <param name="Moment">Stores the time of the last change.</param>
public readonly record struct DailyCounter(SGNode Number, SGNode Moment)
{
    public int Value => GameDay.IsToday(Moment.GetDateOrDefault()) ? Number.IntValue : 0;

    public void Plus(int amount)
    {
        lock (SaveGame.Default) (Number.IntValue, Moment.DateTimeValue) = (Value + amount, GameDay.Now);
    }
}
