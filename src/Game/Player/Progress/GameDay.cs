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
                var (known, lowest) = (day.GetDateOrNever(), setBackTo.GetDateOrNever());
                if (clock < known && (lowest == default || clock <= lowest))
                {
                    if (clock != lowest) setBackTo.DateValue = clock;
                    return known;
                }
                if (lowest != default) setBackTo.DateValue = default;
                if (clock != known) day.DateValue = clock;
                return clock;
            }
        }
    }

    /// <summary>
    /// To be stored where <see cref="IsToday"/> will ask. What the player has paid or plays for also begins here, so that it lasts when a clock
    /// that was years behind is right again; what is only offered to him begins at <see cref="Clock.Now"/>.
    /// </summary>
    public static DateTime Now => Today + Clock.Now.TimeOfDay;

    public static bool IsToday(DateTime date) => date.Date == Today;
}

/// <summary>A number that counts for one day: tomorrow it begins at 0.</summary>
/// <param name="Number">Where it is stored.</param>
/// <param name="Moment">Where the moment of its last change is stored.</param>
public readonly record struct CountOfToday(SGNode Number, SGNode Moment)
{
    public int Value => GameDay.IsToday(Moment.GetDateOrNever()) ? Number.IntValue : 0;

    public void Plus(int amount)
    {
        lock (SaveGame.Default) (Number.IntValue, Moment.DateTimeValue) = (Value + amount, GameDay.Now);
    }
}
