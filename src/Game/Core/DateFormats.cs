using System.Globalization;

namespace Vantoria.Core;

/// <summary>Date and time formats used in the save and on the screen.</summary>
internal static class DateFormats
{
    public const string Date = "dd-MM-yyyy";
    public const string Time = "HH:mm:ss";
    public const string DateAndTime = Date + " " + Time;

    /// <summary>Parses a date, a time or both. A time alone means today.</summary>
    public static bool TryParse(string? text, out DateTime moment)
    {
        var (culture, style) = (CultureInfo.InvariantCulture, DateTimeStyles.None);
        if (DateTime.TryParseExact(text, [DateAndTime, Date], culture, style, out moment)) return true;
        if (!TimeOnly.TryParseExact(text, Time, culture, style, out var time)) return false;
        moment = Clock.Today + time.ToTimeSpan();
        return true;
    }
}
