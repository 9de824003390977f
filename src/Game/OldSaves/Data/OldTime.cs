using System.Globalization;

namespace Vantoria.OldSaves;

/// <summary>How the older records keep moments: as texts, in which a day long ago stands for "never".</summary>
internal static class OldTime
{
    private static readonly DateTime LongAgo = new(2000, 1, 1);

    /// <summary>Texts of which the log has told.</summary>
    private static readonly HashSet<string> unreadable = [];

    static OldTime() => Statics.OnReset(unreadable.Clear);

    /// <summary>"Never", at an hour by which the field can be told from others.</summary>
    public static string Never(int hour, int minute, int second = 0, int days = 0) => Write(LongAgo.AddDays(days) + new TimeSpan(hour, minute, second));

    public static string NeverDate => WriteDate(LongAgo);

    public static string Write(DateTime moment) => moment.ToString(DateFormats.DateAndTime, CultureInfo.InvariantCulture);

    public static string WriteDate(DateTime day) => day.ToString(DateFormats.Date, CultureInfo.InvariantCulture);

    /// <summary>The earliest moment there is for "never", and for a text that is no moment.</summary>
    public static DateTime Read(string? text)
    {
        // Some ends are "never" and a day.
        if (DateFormats.TryParse(text, out var moment)) return moment < LongAgo.AddDays(2) ? default : moment;
        if (!string.IsNullOrEmpty(text) && unreadable.Add(text)) Log.Warning($"\"{text}\" in an older record is no moment and counts as never.");
        return default;
    }
}
