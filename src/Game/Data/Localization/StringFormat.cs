using System.Globalization;

namespace Nimbrel.Globalization;

/// <summary>Formats and parses dates, times and numbers, independently of the machine's culture.</summary>
public static class StringFormat
{
    public enum DateTimeFormat { OnlyDate, OnlyTime, DateAndTime }

    public static string DateTimeToString(DateTime dateTime, DateTimeFormat format) =>
        dateTime.ToString(PatternOf(format), CultureInfo.InvariantCulture);

    /// <summary>Parses a date or time. A time without a date gets today's date.</summary>
    public static DateTime StringToDateTime(string text, DateTimeFormat format)
    {
        var parsed = DateTime.ParseExact(text, PatternOf(format), CultureInfo.InvariantCulture);
        return format == DateTimeFormat.OnlyTime ? Clock.Today + parsed.TimeOfDay : parsed;
    }

    public static string Format(string format, params object?[] arguments) => string.Format(CultureInfo.InvariantCulture, format, arguments);

    /// <summary>Formats an amount without thousands separators and with at most two decimals: "1234.5".</summary>
    public static string Amount(float amount) =>
        // Converted to double, because a float would be rounded to seven digits.
        Format("{0:0.##}", (double)amount);

    /// <summary>Like <see cref="Format"/>, but if the format has invalid braces, logs an error and returns the format unchanged.</summary>
    public static string FormatOrKeep(string format, object?[] arguments, Component? context = null)
    {
        try
        {
            return Format(format, arguments);
        }
        catch (FormatException error)
        {
            Log.Exception(error, context);
            return format;
        }
    }

    /// <summary>Formats seconds as "mm:ss" or "hh:mm:ss". The first number can have more than two digits.</summary>
    public static string FormatTime(string format, long seconds) => format switch
    {
        "mm:ss" => Format("{0:00}:{1:00}", seconds / 60, seconds % 60),
        "hh:mm:ss" => Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds % 3600 / 60, seconds % 60),
        _ => throw new ArgumentException("Format không hợp lệ hoặc chưa code"),
    };

    /// <summary>Parses a number. Commas only group digits, so "1,5" is 15.</summary>
    public static float StringToFloat(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    public static bool TryStringToFloat(string text, out float value) => float.TryParse(text, CultureInfo.InvariantCulture, out value);

    private static string PatternOf(DateTimeFormat format) => format switch
    {
        DateTimeFormat.OnlyDate => DateFormats.Date,
        DateTimeFormat.OnlyTime => DateFormats.Time,
        DateTimeFormat.DateAndTime => DateFormats.DateAndTime,
        _ => throw new ArgumentException("Chưa code định dạng này"),
    };
}
