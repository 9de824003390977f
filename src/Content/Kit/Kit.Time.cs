namespace Vantoria.Content;

public static partial class Kit
{
    /// <summary>Returns a countdown to a point in time, such as "23:59:59".</summary>
    /// <param name="ended">Called once when the time is up, or when the countdown is next shown if it is hidden at that moment.</param>
    /// <param name="listen">Receives a callback that updates the end time. Subscribe it to events that may change that time.</param>
    /// <param name="format">Formats the time left, by default with <see cref="ExpirationTimeDisplayer.ToClock"/>.</param>
    public static SceneObject Countdown(
        Func<DateTime> end, float size = 27f, UiRect? at = null, Action? ended = null, bool hasClock = true, Func<Action, Disposable?>? listen = null,
        Func<TimeSpan, string>? format = null)
    {
        var (time, row) = Clock(
            Text("", size, color: Gold), at ?? UiRect.Center(size * 6.4f, size * 1.3f), Align.Center, size * 0.3f, format, hasClock);
        time.onExpired = ended;
        return row.With(new AutoRefresh(() =>
        {
            time.expirationTime = end();
            time.StartDisplay();
        }, listen));
    }

    /// <summary>Returns a countdown whose end time the caller sets later.</summary>
    public static (ExpirationTimeDisplayer Time, SceneObject Row) TimeLeft(UiRect at, float size, Align align = Align.Left, bool hasDays = false) =>
        Clock(Text("", size, UiRect.Center(size * (hasDays ? 6.2f : 4.7f), size * 1.4f), Gold, Align.Left), at, align, 8f,
            hasDays ? ExpirationTimeDisplayer.ToClockWithDays : null, hasClock: true);

    private static (ExpirationTimeDisplayer Time, SceneObject Row) Clock(
        SceneObject text, UiRect at, Align align, float spacing, Func<TimeSpan, string>? format, bool hasClock)
    {
        var iconSize = text.Label().Size * 1.2f;
        var time = new ExpirationTimeDisplayer { textTime = text.Label(), format = format ?? ExpirationTimeDisplayer.ToClock };
        return (time, Group("time", at, time, new HorizontalLayout { Align = align, Spacing = spacing },
            hasClock ? Picture("item/clock", UiRect.Center(iconSize, iconSize)) : null, text));
    }
}
