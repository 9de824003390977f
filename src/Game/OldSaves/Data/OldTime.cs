using System.Globalization;

namespace Vantoria.OldSaves;

/// <summary>Reads and writes dates of the legacy save, where 1 January 2000 means "never".</summary>
internal static class OldTime
{
    private static readonly DateTime NeverMoment = new(2000, 1, 1);

    /// <summary>Invalid strings that have been logged already.</summary>
    private static readonly HashSet<string> loggedTexts = [];

    static OldTime() => Statics.OnReset(loggedTexts.Clear);

    /// <summary>Returns the date that old saves used for "never". It differed from field to field, hence the arguments.</summary>
    public static string Never(int hour, int minute, int second = 0, int days = 0) =>
        Write(NeverMoment.AddDays(days) + new TimeSpan(hour, minute, second));

    public static string NeverDate => WriteDate(NeverMoment);

    public static string Write(DateTime moment) => moment.ToString(DateFormats.DateAndTime, CultureInfo.InvariantCulture);

    public static string WriteDate(DateTime day) => day.ToString(DateFormats.Date, CultureInfo.InvariantCulture);

    /// <summary>Parses a date. Returns <see cref="DateTime.MinValue"/> for "never" and for invalid strings.</summary>
    public static DateTime Read(string? text)
    {
        // "Never" is stored as 1 January 2000, or in some end dates as 2 January.
        if (DateFormats.TryParse(text, out var moment)) return moment < NeverMoment.AddDays(2) ? default : moment;
        if (!string.IsNullOrEmpty(text) && loggedTexts.Add(text))
            Log.Warning($"\"{text}\" in a legacy record is not a date, so it counts as never.");
        return default;
    }
}
