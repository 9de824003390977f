using System.Globalization;
using Nimbrel.Globalization;

namespace Vantoria.Framework;

/// <summary>Date helpers for the player's local calendar.</summary>
public static class DateTimeExtension
{
    extension(DateTime date)
    {
        /// <summary>Returns true if this date is today, according to the device's clock. For daily limits, use GameDay instead.</summary>
        public bool IsToday() => date.Date == Clock.Today;

        public int GetWeekOfYear()
        {
            var culture = CultureInfo.CurrentCulture.DateTimeFormat;
            return culture.Calendar.GetWeekOfYear(date, culture.CalendarWeekRule, culture.FirstDayOfWeek);
        }

        /// <summary>Returns midnight on the first day of the week that contains this date.</summary>
        public DateTime GetStartOfWeek(DayOfWeek startOfWeek) => date.Date.AddDays(-((date.DayOfWeek - startOfWeek + 7) % 7));
    }

    /// <param name="dateTimeString">Date in the format of the save game, such as "24-12-2026".</param>
    public static bool IsToday(this string dateTimeString) =>
        StringFormat.StringToDateTime(dateTimeString, StringFormat.DateTimeFormat.OnlyDate).IsToday();
}
