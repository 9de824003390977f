using System.Globalization;
using Nimbrel.Globalization;

namespace Vantoria.Framework;

/// <summary>Days and weeks of the player's own calendar.</summary>
public static class DateTimeExtension
{
    extension(DateTime date)
    {
        /// <summary>As the clock says, which may be set back. What can be done once a day asks the GameDay.</summary>
        public bool IsToday() => date.Date == Clock.Today;

        public int GetWeekOfYear()
        {
            var culture = CultureInfo.CurrentCulture.DateTimeFormat;
            return culture.Calendar.GetWeekOfYear(date, culture.CalendarWeekRule, culture.FirstDayOfWeek);
        }

        /// <summary>Midnight of the last such weekday, on the date or before it.</summary>
        public DateTime GetStartOfWeek(DayOfWeek startOfWeek) => date.Date.AddDays(-((date.DayOfWeek - startOfWeek + 7) % 7));
    }

    /// <param name="dateTimeString">A date as it is saved, such as "24-12-2026".</param>
    public static bool IsToday(this string dateTimeString) =>
        StringFormat.StringToDateTime(dateTimeString, StringFormat.DateTimeFormat.OnlyDate).IsToday();
}
